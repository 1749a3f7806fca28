import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslocoPipe } from '@jsverse/transloco';
import { StrellAvatar } from '#pages/kit/avatar';
import { StrellIcon } from '#pages/kit/icon';
import { EmptyState } from '../screens/empty-state';
import { injectSelectedId } from '../screens/selected-id';
import { ContactCenterApi } from './contact-center-api';

const call = { icon: 'phone', textKey: 'PLUGINS.CONTACT_CENTER.CALL' } as const;
const chat = { icon: 'chat', textKey: 'PLUGINS.CONTACT_CENTER.CHAT' } as const;
const email = { icon: 'mail', textKey: 'PLUGINS.CONTACT_CENTER.EMAIL' } as const;

@Component({
  selector: 'app-contact-center-screen',
  imports: [EmptyState, StrellAvatar, StrellIcon, TranslocoPipe],
  templateUrl: './contact-center-screen.html',
  styleUrl: '../screens/screen.css',
  styles: '.strell-banner { max-width: 776px; margin: 0 var(--space-3) var(--space-3); }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ContactCenterScreen {
  protected readonly interactions = toSignal(inject(ContactCenterApi).interactions$, { requireSync: true });
  protected readonly selectedId = injectSelectedId();
  protected readonly channels = { call, 'call-updated': call, chat, 'chat-message': chat, email };
}
