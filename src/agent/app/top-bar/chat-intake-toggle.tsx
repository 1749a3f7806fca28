import { ConcurrentChats } from '../../model';
import {
  chatsActions,
  selectIsConnectionError,
  selectIsSettingConcurrentChats,
  selectNewChatsAllowed,
  useAppDispatch,
  useAppSelector,
} from '../../state';
import { leaveFocus, NoticeWithButton, offerFocus, SmallButton, useLocalizedStrings } from '../../ui';
import { chatIntakeStrings } from './chat-intake-toggle.strings';
import * as styles from './top-bar.styles';

export function ChatIntakeToggle() {
  const { strings } = useLocalizedStrings(chatIntakeStrings);
  const isAllowed = useAppSelector(selectNewChatsAllowed);
  const disabled = useAppSelector((state) => selectIsConnectionError(state) || selectIsSettingConcurrentChats(state));
  const dispatch = useAppDispatch();

  return isAllowed ? (
    <SmallButton
      ref={offerFocus}
      id="stop-chats-button"
      className={styles.chatIntake}
      secondary
      disabled={disabled}
      onMouseDown={leaveFocus}
      onClick={() => dispatch(chatsActions.setConcurrentChats(ConcurrentChats.Stopped))}
    >
      {strings.stopNewChats}
    </SmallButton>
  ) : (
    <NoticeWithButton
      id="chats-disabled-notification"
      className={styles.chatIntake}
      buttonText={strings.allowNewChat}
      disabled={disabled}
      pressButton={() => dispatch(chatsActions.setConcurrentChats(undefined))}
    >
      {strings.chatsAreDisabled}
    </NoticeWithButton>
  );
}
