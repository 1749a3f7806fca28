import { TestBed } from '@angular/core/testing';
import { BehaviorSubject, Subject } from 'rxjs';
import { expect, it } from 'vitest';
import { type StrellModalEntry, StrellModalService } from '../../kit/modal-service';
import { DialogService } from '../../plugins/dialogs/dialog-service';
import { FakeBridge } from '../../testing/fake-bridge';
import { LocationService } from '../navigation/location-service';
import { ModalService } from './modal-service';

class Kit {
  readonly activeInstances$ = new BehaviorSubject<StrellModalEntry[]>([]);

  get open() {
    return this.activeInstances$.value.map(({ componentInstance }) => componentInstance);
  }

  show(componentInstance: object): void {
    const list = this.activeInstances$;
    const entry = { componentInstance, dismiss: () => list.next(list.value.filter((other) => other !== entry)) };
    list.next([...list.value, entry]);
  }
}

it('closes the modals of both kits at each navigation, but for the persistent ones', () => {
  const [dialogs, strell] = [new Kit(), new Kit()];
  const navigations = new Subject<boolean>();
  TestBed.configureTestingModule({
    providers: [
      new FakeBridge().providers,
      { provide: DialogService, useValue: dialogs },
      { provide: StrellModalService, useValue: strell },
      { provide: LocationService, useValue: { listenNavigation$: () => navigations } },
    ],
  });
  TestBed.inject(ModalService).initialize();
  strell.show({ isPersistentModal: true });

  for (const _round of [1, 2]) {
    dialogs.show({});
    strell.show({});
    expect(dialogs.open).toHaveLength(1);
    navigations.next(true);
    expect([dialogs.open, strell.open]).toEqual([[], [{ isPersistentModal: true }]]);
  }
});
