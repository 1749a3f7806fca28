/*
 * Puts a yes-or-no question in a modal and closes it with the answer: true from the confirming
 * button, false from the cancelling one. The texts come in through DIALOG_DATA, so whoever opens
 * the dialog has to pass a Question as its data.
 */
import { DIALOG_DATA, DialogRef } from '@angular/cdk/dialog';
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { TranslocoPipe } from '@jsverse/transloco';
import { StrellModal } from '#pages/kit/modal';

/** Translation keys. */
export interface Question {
  heading: string;
  text: string;
  /**
   * Labels the button that answers true; the label of the cancelling button is fixed.
   */
  confirm: string;
}

@Component({
  imports: [StrellModal, TranslocoPipe],
  template: `
    <strell-modal [heading]="question.heading | transloco">
      <p>{{ question.text | transloco }}</p>
      <button strellModalAction type="button" class="strell-button strell-button_secondary" (click)="dialog.close(false)">
        {{ 'PLUGINS.CANCEL' | transloco }}
      </button>
      <button strellModalAction type="button" class="strell-button" (click)="dialog.close(true)">
        {{ question.confirm | transloco }}
      </button>
    </strell-modal>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Confirmation {
  protected readonly question = inject<Question>(DIALOG_DATA);
  /**
   * Closing without a value yields undefined, which the opener has to interpret.
   */
  protected readonly dialog = inject<DialogRef<boolean>>(DialogRef);
}
