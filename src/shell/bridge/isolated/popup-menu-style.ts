/**
 * Looks of the popup menu, which apply only within its shadow root. The `!important` reset of the
 * host wins over the page's own rules for that element. `inset: auto` and `margin: 0` undo the
 * browser's centering of popovers, so that the `left` and `top` set on opening place the menu.
 * Forced colors replace the backgrounds, hence the outline there to show which entry has focus.
 */
export const popupMenuStyle = `
  :host { all: initial !important; }
  [role='menu'] {
    app-region: no-drag;
    color-scheme: light dark;
    position: fixed;
    inset: auto;
    box-sizing: border-box;
    min-width: 200px;
    max-width: 100vw;
    max-height: 100vh;
    margin: 0;
    padding: 4px;
    border: 1px solid light-dark(#d5d8dc, #4a4d52);
    border-radius: 8px;
    outline: none;
    background: light-dark(#fff, #2b2d31);
    box-shadow: 0 6px 20px rgb(0 0 0 / 18%);
    color: light-dark(#1b1d21, #f2f3f5);
    font: 13px / 20px system-ui, sans-serif;
    cursor: default;
    user-select: none;
  }
  [role='menuitem'] {
    display: flex;
    justify-content: space-between;
    gap: 32px;
    padding: 4px 12px;
    border-radius: 4px;
    outline: none;
    white-space: nowrap;
  }
  [role='menuitem']:focus { background: light-dark(#e6eaf0, #43464d); }
  [role='menuitem']:focus-visible { outline: 2px solid light-dark(#1f5fd1, #8ab4ff); outline-offset: -2px; }
  [role='separator'] { margin: 4px 8px; border-top: 1px solid light-dark(#e3e5e8, #43464d); }
  kbd { color: light-dark(#5a6069, #b9bdc4); font: inherit; }
  [aria-disabled='true'], [aria-disabled='true'] kbd { color: light-dark(#989da5, #7c8088); }
  @media (forced-colors: active) {
    [role='menuitem']:focus { outline: 2px solid Highlight; }
    [aria-disabled='true'], [aria-disabled='true'] kbd { color: GrayText; }
  }
`;
