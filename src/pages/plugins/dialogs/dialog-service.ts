/*
 * Opens the confirmation dialog and turns the way it is closed into a plain boolean.
 */
import { Injectable } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { StrellModalService } from '#pages/kit/modal-service';
import type { Question } from './confirmation';

/** Ready-made dialogs. Its `activeInstances$` lists these only, not the kit's other modals. */
@Injectable({ providedIn: 'root' })
export class DialogService extends StrellModalService {
  async confirm(question: Question): Promise<boolean> {
    // The import of Question above is type-only, so the component's code isn't loaded until a
    // question is asked.
    const { Confirmation } = await import('./confirmation');
    const dialog = await this.open<boolean>(Confirmation, { data: question, role: 'alertdialog' });
    // Only an explicit true is a yes: closing with undefined, or completing without a value,
    // counts as false.
    return (await firstValueFrom(dialog.closed, { defaultValue: false })) ?? false;
  }
}
