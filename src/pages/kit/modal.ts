import { DialogRef } from '@angular/cdk/dialog';
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { StrellIcon } from './icon';
import { STRELL_TEXT } from './texts';

/** The frame of a modal. Children marked `strellModalAction` go to its foot, the main one last. */
@Component({
  selector: 'strell-modal',
  imports: [StrellIcon],
  templateUrl: './modal.html',
  styleUrl: './modal.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StrellModal {
  readonly heading = input.required<string>();

  protected readonly modal = inject(DialogRef);
  protected readonly text = inject(STRELL_TEXT);
}
