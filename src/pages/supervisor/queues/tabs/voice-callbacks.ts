import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import type { MonitoredQueue } from '#shared/contact-center/queue-monitoring';

@Component({
  selector: 'app-queue-interactions-voice-callbacks',
  template: 'Voice Callbacks ({{ queue()?.id }})',
  host: { class: 'strell-empty' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class QueueInteractionsVoiceCallbacksComponent {
  readonly queue = input<MonitoredQueue>();
}
