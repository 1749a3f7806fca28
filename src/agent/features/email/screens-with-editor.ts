export { EmailDraftScreen } from './drafts/draft-screen';
export { EmailView } from './reading/email-view';
