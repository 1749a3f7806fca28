import { getStore, type RootState, selectEmailEditor, selectMailId } from '../../../state';
import { type DraftKind, forward, isAnswer, newEmail, reply } from './draft-kinds';

export const writtenDraft = (kind: DraftKind, state: RootState) => ({
  draft: kind.select(state),
  caret: selectEmailEditor(state).caret,
  mailId: isAnswer(kind) ? selectMailId(state) : undefined,
});
export type WrittenDraft = ReturnType<typeof writtenDraft>;

let interrupted = new Map<DraftKind, WrittenDraft>();

/** What is being written when the session expires is taken up by the next, until the user signs out. */
export function keepInterruptedDrafts(): void {
  const store = getStore();
  const ofThisUser = interrupted;
  const keep = () => {
    if (!store) return;
    for (const kind of [reply, forward, newEmail]) {
      const written = writtenDraft(kind, store.getState());
      if (written.draft.draftId) ofThisUser.set(kind, written);
    }
  };
  keep();
  // What was typed last comes when the screen goes.
  void store?.workersEnded.then(keep);
}

export function takeInterruptedDraft(kind: DraftKind, mailId?: string): WrittenDraft | undefined {
  const written = interrupted.get(kind);
  if (written?.mailId !== mailId) return;
  interrupted.delete(kind);
  return written;
}

/** A session that ends only later still adds to the old ones. */
export function forgetInterruptedDrafts(): void {
  interrupted = new Map();
}
