/*
 * Loads the templates and signatures offered for an e-mail and puts a chosen one into the open
 * draft. Contents are fetched when first chosen and then kept in the store by id. Because fetching
 * takes time, the open draft is compared before and after it.
 */
import { call, put, select } from 'typed-redux-saga';
import { emailService } from '../../../backend';
import { appLogger } from '../../../model';
import { emailActions, type RootState, selectIsEmailTemplatesEnabled, selectTemplateContent } from '../../../state';
import { forward, newEmail, reply } from './draft-kinds';
import { logFailure, reportEmailActionError } from './reports';

export function* loadEmailTemplates(mailId: string) {
  if (!(yield* select(selectIsEmailTemplatesEnabled))) return;
  try {
    const all = yield* call(emailService.getEmailTemplates, mailId);
    const templates = all.filter(({ templateType }) => templateType === 'Content');
    const signatures = all.filter(({ templateType }) => templateType === 'Signature');
    // Thrown before either list is stored, so one unknown type leaves both lists as they were. The
    // error is logged and not reported to the agent.
    if (templates.length + signatures.length < all.length) throw new Error('A template is of an unknown type.');
    yield* put(emailActions.setEditorTemplates(templates));
    yield* put(emailActions.setEditorSignatures(signatures));
  } catch (error) {
    logFailure(error);
  }
}

/**
 * Gives the first draft id found, in the order reply, forward, new e-mail, or undefined when no
 * draft is open.
 */
const selectOpenDraftId = (state: RootState) =>
  [reply, forward, newEmail].map((kind) => kind.select(state).draftId).find(Boolean);

export function* insertTemplate(id: string) {
  const draftId = yield* select(selectOpenDraftId);
  try {
    let content = yield* select(selectTemplateContent, id);
    if (!content) {
      content = yield* call(emailService.getEmailTemplateContent, id);
      // Stored before the draft is checked, so a content that comes too late for its draft still
      // spares the next request.
      yield* put(emailActions.setEditorTemplateContent({ id, content }));
    }
    // The agent may have discarded or sent that draft, and be writing to somebody else.
    if ((yield* select(selectOpenDraftId)) !== draftId) return;
    yield* put(emailActions.setEmailEditorInsertedContent({ entityId: id, content }));
  } catch (error) {
    logFailure(error);
    const description = 'Get email content by id failed';
    yield* reportEmailActionError({ entityId: id, actionName: 'Email template by id', description, error });
  }
}

export function* reportEditorFailure({ entityId, errorMessage }: { entityId?: string | null; errorMessage: string }) {
  yield* reportEmailActionError({
    entityId,
    actionName: 'Email editor inserted content error',
    description: 'Email editor internal error during html parsing',
  });
  appLogger.error({ logContext: 'Email', message: errorMessage, contents: entityId });
}
