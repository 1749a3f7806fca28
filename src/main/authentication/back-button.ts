/**
 * A script that gives any page of the login window a way back: closing that window only hides it, and a provider's
 * page, least of all a broken one, need not offer one. Styled through the object model, which no page's policy forbids.
 */
export function backButtonScript(label: string, language: string, address: string): string {
  return `{
    const button = document.createElement('button');
    button.type = 'button';
    button.lang = ${JSON.stringify(language)};
    button.textContent = ${JSON.stringify(label)};
    button.onclick = () => location.assign(${JSON.stringify(address)});

    const sheet = new CSSStyleSheet();
    sheet.replaceSync(${JSON.stringify(style)});
    const host = document.createElement('nav');
    const root = host.attachShadow({ mode: 'closed' });
    root.append(button);
    root.adoptedStyleSheets = [sheet];
    const show = () => (document.body ?? document.documentElement).append(host);
    if (document.documentElement) show();
    else {
      // The page has only just been reached.
      new MutationObserver((_changes, observer) => {
        observer.disconnect();
        show();
      }).observe(document, { childList: true });
    }
  }`;
}

const style = `
  :host { all: initial !important; position: fixed !important; inset: auto auto 16px 16px !important; z-index: 2147483647 !important }
  button {
    display: flex; align-items: center; gap: 8px; height: 32px; padding: 0 14px; cursor: pointer;
    border: 1px solid #b0bcc3; border-radius: 6px; background: #fff; color: #0b5d7a;
    font: 600 13px "Noto Sans", "Segoe UI", system-ui, sans-serif;
  }
  button::before { content: ""; width: 6px; height: 6px; border: solid; border-width: 0 0 1.5px 1.5px; rotate: 45deg }
  button:hover { background: #edf7fa }
  button:focus-visible { outline: 2px solid #147c9f; outline-offset: 2px }
`;
