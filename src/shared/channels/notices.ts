// What the popup's cards show. Names and texts come from other people: they are text, never markup.

export interface TextNotice {
  title: string;
  text: string;
}

export interface ChatNotice {
  conversationId: string;
  messageId: string;
  displayName: string;
  text: string;
}

export interface VoicemailNotice {
  voicemailId: string;
  displayName: string;
  phoneNumber: string;
  durationSeconds: number;
  transcript: string;
}

export interface ContactCenterNoticePayload {
  /** Of the interaction: an update repeats that of its call, a message that of its chat. */
  id: string;
  displayName: string;
  phoneNumber: string;
  queue: string;
  text: string;
}
