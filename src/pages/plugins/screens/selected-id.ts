import { inject, type Signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { map } from 'rxjs';

/** The id of the item that the address names. */
export function injectSelectedId(): Signal<string | null> {
  return toSignal(inject(ActivatedRoute).paramMap.pipe(map((parameters) => parameters.get('id'))), {
    requireSync: true,
  });
}
