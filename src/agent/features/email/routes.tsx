/*
 * Gives each e-mail route its component: the matching screen inside an EmailTabPanel with the id
 * of that route. Reading and writing screens load lazily and suspend inside the panel, which shows
 * its spinner meanwhile; the queue and classification screens are imported directly.
 */
import { lazy } from 'react';
import { AgentRoute } from '../../model';
import { EmailClassificationView } from './finishing/classification-view';
import { SendToQueueEmailView } from './finishing/send-to-queue';
import { EmailTabPanel } from './frame/email-tab-panel';

// The editor is large, and loads when the first e-mail opens.
const withEditor = () => import('./screens-with-editor');
/**
 * lazy expects a module with a default export, so the named one is wrapped. Both screens come from
 * the same import, which is loaded once: after either has been opened, the code for the other is
 * there too.
 */
const EmailView = lazy(async () => ({ default: (await withEditor()).EmailView }));
const EmailDraftScreen = lazy(async () => ({ default: (await withEditor()).EmailDraftScreen }));

export const EmailViewRoute = () => (
  <EmailTabPanel id={AgentRoute.EmailView}>
    <EmailView />
  </EmailTabPanel>
);

export const EmailReplyRoute = () => (
  <EmailTabPanel id={AgentRoute.EmailReply}>
    <EmailDraftScreen of="reply" />
  </EmailTabPanel>
);

export const EmailForwardRoute = () => (
  <EmailTabPanel id={AgentRoute.EmailForward}>
    <EmailDraftScreen of="forward" />
  </EmailTabPanel>
);

export const EmailNewRoute = () => (
  <EmailTabPanel id={AgentRoute.EmailSend}>
    <EmailDraftScreen of="new" />
  </EmailTabPanel>
);

export const EmailSendToQueueRoute = () => (
  <EmailTabPanel id={AgentRoute.EmailSendToQueue}>
    <SendToQueueEmailView />
  </EmailTabPanel>
);

export const EmailClassificationRoute = () => (
  <EmailTabPanel id={AgentRoute.EmailClassification}>
    <EmailClassificationView />
  </EmailTabPanel>
);
