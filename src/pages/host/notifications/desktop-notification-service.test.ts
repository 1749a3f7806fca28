/*
 * Runs the desktop notification service on a staged host and checks what it sends over the bridge
 * and which sound it plays. Records enter through the stage's bus, and the presence, the settings
 * and do-not-disturb are set from outside. Time matters: a notice sent before the first
 * do-not-disturb poll has to wait, so some tests let a second pass first, while others send early
 * on purpose to see what happens to waiting notices.
 */
import { TestBed } from '@angular/core/testing';
import { BehaviorSubject, EMPTY, map, of, throwError, timer } from 'rxjs';
import { describe, expect, it, vi } from 'vitest';
import { presences } from '../../plugins/contacts/presence';
import { collect, HostStage } from '../../testing/host-stage';
import { HostDesktopStateService } from '../desktop-state/host-desktop-state-service';
import { ContactsGateway } from '../gateways/contacts-gateway';
import { SoundService } from '../sound/sound-service';
import { DesktopNotificationService } from './desktop-notification-service';

const channel = 'notifications:app-notification';
const chat = (payload: unknown) => ({ type: 'chat:chat-message', payload });
const call = (callID: string) => ({ type: 'voice:incoming-call-received', payload: { call: { callID } } });
const everythingOn = {
  showCallNotifications: true,
  showChatNotifications: true,
  enableChatSounds: true,
  voicemails: { enablePopupNotifications: true, enableSoundNotifications: true },
};

/** Do-not-disturb is unknown until the first poll, a second later. */
function setUp(doNotDisturb = false) {
  const contact = new BehaviorSubject<object>({ presence: { status: 'online' } });
  const sound = { stop: vi.fn(), playThrottled: vi.fn() };
  const contacts = {
    currentContact$: contact,
    // Uses the contacts plugin's real handlers. A status missing from the table throws here, which
    // the test with the odd presence relies on.
    getNotificationHandlerFor: (status: keyof typeof presences) => presences[status].handler,
  };
  const stage = new HostStage(
    { provide: ContactsGateway, useValue: contacts },
    { provide: SoundService, useValue: sound },
  );
  // The answer to the poll must be in place before the desktop state service starts, and the
  // settings before the notification service does.
  stage.bridge.handle('desktop-state:get-dnd-state', () => doNotDisturb);
  stage.applicationSettings.next(everythingOn);
  TestBed.inject(HostDesktopStateService).initialize();
  const service = TestBed.inject(DesktopNotificationService);
  service.initialize();
  stage.signIn();
  // Takes the start-up messages out of the bridge's record, so that sent() shows just what a test
  // itself causes.
  const atStart = stage.bridge.sent.splice(0);
  const sent = () => stage.bridge.sentOn(channel).map(([record]) => record);
  return { stage, service, contact, sound, sent, atStart };
}

const passSecond = () => vi.advanceTimersByTimeAsync(1000);

describe('notifications', () => {
  it('announce the start, and echo a system record of the main process once', () => {
    const { stage, service, sent, atStart } = setUp();
    const heard = collect(stage.bus);
    // Pushed from the main process, the record is published on the bus, and the service's own
    // subscription to system records sends it back. Sending does not publish again, so the echo
    // stops after one round.
    stage.bridge.push(channel, { type: 'notifications:select-call', payload: 7 });

    expect(atStart).toEqual([[channel, { type: 'ipc:initialized' }]]);
    // The subscription comes after the start, yet still gets its value, because the signal is
    // replayed.
    expect(collect(service.initialized$)).toHaveLength(1);
    expect(heard).toEqual([{ type: 'notifications:select-call', payload: 7 }]);
    expect(sent()).toEqual(heard);
  });

  it('forward a toast without its functions', () => {
    const { stage, sent } = setUp();
    stage.bus.next({ type: 'toast', payload: { id: '1', action: { label: 'Undo', run() {} }, closeAction() {} } });
    expect(sent()).toEqual([{ type: 'toast', payload: { id: '1', action: { label: 'Undo' } } }]);
  });

  // The columns are type, presence, settings, whether a popup is sent and whether the sound plays.
  // "busy" and "inMeeting" silence a chat message but still show it, and a missing presence blocks
  // both. A setting that is absent counts as off: with only enableChatSounds a chat message sounds
  // without a popup. An e-mail passes even with empty settings.
  it.each([
    ['chat:chat-message', 'online', everythingOn, true, true],
    ['chat:chat-message', 'busy', everythingOn, true, false],
    ['chat:chat-message', 'inMeeting', everythingOn, true, false],
    ['chat:chat-message', 'dnd', everythingOn, false, false],
    ['chat:chat-message', undefined, everythingOn, false, false],
    ['chat:chat-message', 'online', { enableChatSounds: true }, false, true],
    ['contactCenterAgentChat:incoming-chat', 'online', { showChatNotifications: true }, true, false],
    ['voice:incoming-call-received', 'online', everythingOn, true, false],
    ['contactCenterAgentCall:incoming-call-received', 'online', { showChatNotifications: true }, false, false],
    ['voicemail:popup-notification', 'online', everythingOn, true, false],
    ['voicemail:sound-notification', 'online', everythingOn, false, true],
    ['voicemail:popup-notification', 'online', {}, false, false],
    ['contactCenterAgentEmail:incoming-email', 'online', {}, true, true],
  ])('decide %s in presence %s with %j', async (type, status, settings, shown, sounded) => {
    const { stage, contact, sound, sent } = setUp();
    await passSecond();
    contact.next(status ? { presence: { status } } : {});
    stage.applicationSettings.next(settings);
    stage.bus.next({ type });

    expect(sent()).toEqual(shown ? [{ type }] : []);
    expect(sound.playThrottled.mock.calls).toEqual(sounded ? [['New message.wav', false]] : []);
  });

  it('pass only system records during do-not-disturb', async () => {
    const { stage, sound, sent } = setUp(true);
    await passSecond();
    // The call and the chat message are notices and are dropped; the end of a call is a system
    // record, which never passes the do-not-disturb check.
    for (const record of [call('a'), chat(1), { type: 'voice:call-ended', payload: 'a' }]) stage.bus.next(record);

    expect(sent()).toEqual([{ type: 'voice:call-ended', payload: 'a' }]);
    expect(sound.playThrottled).not.toHaveBeenCalled();
  });

  it.each([0, 1000])('lose none of a burst %i ms after the start', async (ms) => {
    const { stage, service, sent } = setUp();
    // Even payloads go through the resolver and odd ones keep their own. Both ways answer
    // synchronously, so no notice loses its race to a newer one, even when all 200 waited for the
    // poll together.
    service.registerNotificationResolver({ accept: ({ payload }) => Number(payload) % 2 === 0, resolve: (n) => of(n) });
    await vi.advanceTimersByTimeAsync(ms);
    const burst = Array.from({ length: 200 }, (_, index) => chat(index));
    for (const record of burst) stage.bus.next(record);
    await passSecond();

    expect(sent()).toEqual(burst);
  });

  it('let a slow look-up give way to a newer notice', async () => {
    const { stage, service, sent } = setUp();
    // Each look-up takes 50 ms. The second notice arrives within that time, so the first is given
    // up altogether, not shown with its plain payload.
    service.registerNotificationResolver({
      accept: () => true,
      resolve: (n) => timer(50).pipe(map(() => `named ${n}`)),
    });
    await passSecond();
    stage.bus.next(chat(1));
    stage.bus.next(chat(2));
    await passSecond();

    expect(sent()).toEqual([chat('named 2')]);
  });

  // A failed or empty look-up falls back to the notice's own payload, and of several values the
  // last counts. The older resolver would accept too, but is not asked once the newer one has
  // accepted.
  it.each([
    ['fails', throwError(() => new Error('down')), 'own'],
    ['finds nothing', EMPTY, 'own'],
    ['finds several', of('first', 'last'), 'last'],
  ])('are shown when the newest resolver %s', async (_name, resolution, payload) => {
    const { stage, service, sent } = setUp();
    service.registerNotificationResolver({ accept: () => true, resolve: () => of('older resolver') });
    service.registerNotificationResolver({ accept: () => true, resolve: () => resolution });
    stage.bus.next(chat('own'));
    await passSecond();

    expect(sent()).toEqual([chat(payload)]);
  });

  it('go on after a presence that the contacts plugin stumbles over', async () => {
    const { stage, contact, sent } = setUp();
    await passSecond();
    // The look-up of the handler throws for this status. The error costs only the notice being
    // handled, so the next one, under a known presence, is shown.
    contact.next({ presence: { status: 'on the moon' } });
    stage.bus.next(chat(1));
    contact.next({ presence: { status: 'online' } });
    stage.bus.next(chat(2));

    expect(sent()).toEqual([chat(2)]);
  });

  it.each([null, 'a', { call: null }])('go on after the malformed call %j', async (payload) => {
    const { stage, sent } = setUp();
    await passSecond();
    stage.bus.next({ type: 'voice:incoming-call-received', payload });
    stage.bus.next(call('b'));

    // Looks only for the valid call, and leaves open whether the malformed one is passed on as
    // well.
    expect(sent()).toContainEqual(call('b'));
  });

  it('do not announce a call that ended while its notice waited', async () => {
    const { stage, sent } = setUp();
    const queueCall = (id: string) => ({ type: 'contactCenterAgentCall:incoming-call-received', payload: { id } });
    const ended = (payload: string) => ({ type: 'voice:call-ended', payload });
    // All four calls wait for the poll. The ends of "a" and "c" are system records, so they are
    // sent at once and come before the calls that survive. One kind of call carries its id in
    // call.callID, the other in id, and both must be matched.
    for (const record of [call('a'), call('b'), queueCall('c'), queueCall('d')]) stage.bus.next(record);
    for (const id of ['a', 'c']) stage.bus.next(ended(id));
    await passSecond();

    expect(sent()).toEqual([ended('a'), ended('c'), call('b'), queueCall('d')]);
  });

  it("do not show the next user the former one's notices", async () => {
    const { stage, sent } = setUp();
    // The first notice is still waiting for the poll when the sign-out ends it, and the second
    // arrives while nobody is signed in. The new sign-in comes before the poll, so it must not
    // revive either of them.
    stage.bus.next(chat('waiting'));
    stage.signOut();
    stage.bus.next(chat('late'));
    stage.signIn();
    await passSecond();

    expect(sent()).toEqual([]);
  });
});
