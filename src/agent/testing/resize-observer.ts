// The test environment lays nothing out, so no size ever changes and nothing scrolls.
globalThis.ResizeObserver ??= class {
  observe() {}
  unobserve() {}
  disconnect() {}
};
globalThis.IntersectionObserver ??= class extends ResizeObserver {} as never;
Element.prototype.scrollIntoView ??= () => {};
Element.prototype.animate ??= () => ({}) as Animation;
