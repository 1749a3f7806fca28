import { of } from 'rxjs';
import { MonitoringFeature } from '#pages/plugins/contact-center-shared/features-service';
import type { ActiveVoiceInteractionsBusinessLogicService } from '#pages/plugins/contact-center-shared/interactions/active-voice-interactions';
import type { WaitingVoiceInteractionsBusinessLogicService } from '#pages/plugins/contact-center-shared/interactions/waiting-voice-interactions';
import type { QueueInteractionsTabSettings } from '../page/queue-service';
import { QueueInteractionsVoiceActiveComponent } from './voice-active';
import { QueueInteractionsVoiceCallbacksComponent } from './voice-callbacks';
import { QueueInteractionsVoiceWaitingComponent } from './voice-waiting';

export function createQueueInteractionsVoiceWaitingSettings(
  waiting: WaitingVoiceInteractionsBusinessLogicService,
): QueueInteractionsTabSettings {
  return {
    order: 1,
    queueType: 'Voice',
    interactionsType: 'waiting',
    component: QueueInteractionsVoiceWaitingComponent,
    featureFlag: MonitoringFeature.QueueInteractionsVoiceWaiting,
    getCounter: (queueId) => waiting.selectWaitingVoiceInteractionsCount(queueId),
    label: 'CONTACTCENTER_NEW.MONITORING.QUEUE_INTERACTIONS.WAITING',
  };
}

export function createQueueInteractionsVoiceCallbackSettings(): QueueInteractionsTabSettings {
  return {
    order: 2,
    queueType: 'Voice',
    interactionsType: 'callbacks',
    component: QueueInteractionsVoiceCallbacksComponent,
    featureFlag: MonitoringFeature.QueueInteractionsVoiceCallbacks,
    getCounter: () => of(0),
    label: 'CONTACTCENTER_NEW.MONITORING.QUEUE_INTERACTIONS.CALLBACKS',
  };
}

export function createQueueInteractionsVoiceActiveSettings(
  active: ActiveVoiceInteractionsBusinessLogicService,
): QueueInteractionsTabSettings {
  return {
    order: 3,
    queueType: 'Voice',
    interactionsType: 'active',
    component: QueueInteractionsVoiceActiveComponent,
    featureFlag: MonitoringFeature.QueueInteractionsVoiceActive,
    getCounter: (queueId) => active.selectActiveVoiceInteractionsCount(queueId),
    label: 'CONTACTCENTER_NEW.MONITORING.QUEUE_INTERACTIONS.ACTIVE',
  };
}
