/**
 * The co-branding logo as SVG text, and the path under which the API routes serve it to accounts
 * with image access.
 */
export const logoPath = '/images-storage/v1/images/halden-logo.svg';

export const logo = `<svg xmlns="http://www.w3.org/2000/svg" width="104" height="24" viewBox="0 0 104 24">
  <rect width="24" height="24" rx="6" fill="#b4532a"/>
  <path d="M4.5 17.5 10 8l3.2 5.4 1.9-3 4.4 7.1z" fill="#fff"/>
  <text x="31" y="17.5" textLength="70" font-family="Georgia, serif" font-size="16" font-weight="700" fill="#b4532a">Halden</text>
</svg>`;
