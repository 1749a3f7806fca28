/*
 * Renders the sign-in form and the failure page in a given language, and judges the submitted
 * form. One form serves both the first visit and a retry: a rejected login adds the banner, marks
 * both fields as invalid and moves the focus from the name to the password. The input names in the
 * markup are the keys that the check reads, so they must change together.
 */
import { type AccountName, accountNames, isAccountName } from '../accounts/accounts';
import { html } from '../pages/html';
import { brand, page } from '../pages/page';
import { client } from './client';
import { type PageLanguage, texts } from './texts';

/** @param rejectedLogin The name with which signing in has just failed. */
export function signInPage(language: PageLanguage, rejectedLogin?: string): string {
  const text = texts[language];
  // A form sent without a name arrives here as '', which must still show the error, hence the
  // comparison with undefined.
  const isRejected = rejectedLogin !== undefined;
  const invalid = isRejected && html`aria-invalid="true" aria-describedby="rejected"`;
  return page(
    language,
    text.title,
    html`<main class="sign-in">
      ${brand}
      <form class="card" method="post">
        <div>
          <h1 class="strell-display">${text.title}</h1>
          <p class="strell-muted">${text.lead}</p>
        </div>
        ${isRejected && html`<p id="rejected" class="strell-banner strell-banner_dangerous" role="alert">${text.rejected}</p>`}
        <label class="strell-field">
          <span class="strell-label">${text.login}</span>
          <input class="strell-input strell-input_large" name="login" value="${rejectedLogin}" required
            autocomplete="username" autocapitalize="none" spellcheck="false" ${invalid} ${!isRejected && html`autofocus`}>
        </label>
        <label class="strell-field">
          <span class="strell-label">${text.password}</span>
          <input class="strell-input strell-input_large" name="password" type="password" required
            autocomplete="current-password" ${invalid} ${isRejected && html`autofocus`}>
        </label>
        <button class="strell-button strell-button_large" type="submit">${text.submit}</button>
      </form>
      <div class="accounts strell-caption">
        <p>${text.hintTitle} ${accountNames.map((name) => html`<code>${name}</code> `)}</p>
        <p>${text.hint}</p>
      </div>
    </main>`,
  );
}

/** Whose name and password the page's form holds. */
export function accountOf(form: URLSearchParams): AccountName | undefined {
  // Only the name is normalised; the password must equal the normalised form exactly. " User "
  // with the password "user" is accepted for the account "user", but with "User" it is not.
  const name = form.get('login')?.trim().toLowerCase() ?? '';
  return isAccountName(name) && form.get('password') === name ? name : undefined;
}

/** The login window has no way back of its own, so this page offers one. */
export function failurePage(language: PageLanguage, detail?: string): string {
  // The link below leads to the client's redirect address with an OpenID Connect error code, so
  // the application sees an ordinary failed sign-in.
  const text = texts[language];
  return page(
    language,
    text.failureTitle,
    html`<main class="sign-in">
      ${brand}
      <div class="card">
        <h1>${text.failureTitle}</h1>
        <p class="strell-muted">${text.failure}</p>
        ${detail && html`<p class="strell-banner strell-banner_neutral" lang="en">${detail}</p>`}
        <a class="strell-button strell-button_large" href="${client.redirectUri}?error=login_required" autofocus>
          ${text.back}
        </a>
      </div>
    </main>`,
  );
}
