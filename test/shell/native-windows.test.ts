/*
 * Compares what the application believes about its windows with what the X server and the window
 * manager report. Tests open windows in a started application, run functions there, and act as the
 * user with xdotool; seen polls the desktop's view, window.state gives the application's, and
 * heard lists events as the window's id and the event's name. Nearly every check is polled, since
 * X requests, the window manager and the page each take their time. The tests share one desktop,
 * so what they change on it is put back at their end. The last group runs both with that desktop
 * and without any.
 */
import { describe, expect, onTestFinished, test, vi } from 'vitest';
import { XServer } from '../../src/shell/x11/x-server';
import { useDesktop } from '../support/desktop';
import { openScreen } from '../support/screen-pixels';
import { useRemoteShell } from './remote';

const desktop = useDesktop();
const { start } = useRemoteShell({ desktop });

/**
 * The size of the test desktop, which the numbers for maximized, centred and full screen windows
 * below rely on.
 */
const screen = { x: 0, y: 0, width: 1600, height: 1000 };
const bounds = { x: 100, y: 120, width: 500, height: 400 };
/**
 * Asks the desktop and not the application, and returns the poll, so that the matcher after it is
 * tried again until the window manager has caught up.
 */
const seen = (window: { nativeId: number }) => expect.poll(() => desktop.window(window.nativeId));

describe('on a desktop', () => {
  test('a window opens hidden, shows, takes keys, and keeps its place and state while hidden', async () => {
    const application = await start();
    const window = await application.open({ ...bounds, show: false, title: 'Grüße' });
    await seen(window).toMatchObject({ onScreen: false, focused: false });

    await window.run((window) => window.show());
    await seen(window).toMatchObject({ onScreen: true, focused: true, framed: true, bounds });
    await expect.poll(() => desktop.run('xdotool', 'getwindowname', window.nativeId)).toBe('Grüße');
    // No click comes before the typing: showing the window must give the keyboard to the page and
    // its input as well.
    await expect
      .poll(() => window.run(({ page }) => page.run('document.hasFocus() && document.activeElement.localName')))
      .toBe('input');
    await desktop.run('xdotool', 'type', 'hello');
    await expect.poll(() => window.run(({ page }) => page.run('document.activeElement.value'))).toBe('hello');

    await window.run((window) => window.maximize());
    await seen(window).toMatchObject({ bounds: { width: 1600 } });
    // In _NET_WM_DESKTOP this number stands for all workspaces. A window manager may drop that
    // property and the maximized state when a window is withdrawn, so both must be there again
    // after hide and show.
    const allWorkspaces = 0xffffffff;
    const workspace = () => desktop.run('xprop', '-id', window.nativeId, '_NET_WM_DESKTOP');
    await desktop.run('xdotool', 'set_desktop_for_window', window.nativeId, allWorkspaces);
    await expect.poll(workspace).toContain(allWorkspaces);
    await window.run((window) => window.hide());
    await seen(window).toMatchObject({ onScreen: false });
    await window.run((window) => window.show());
    await seen(window).toMatchObject({ onScreen: true, bounds: { width: 1600 } });
    expect(await workspace()).toContain(allWorkspaces);
    // The place from before maximize has to outlast the hiding too.
    await window.run((window) => window.unmaximize());
    await seen(window).toMatchObject({ bounds });

    const events = async () => (await application.heard()).filter((event) => /show|hide|imize/.test(event));
    await expect.poll(events).toEqual(['1 ready-to-show', '1 show', '1 maximize', '1 hide', '1 show', '1 unmaximize']);
  });

  test('commands answer at once, and are carried out when the window exists', async () => {
    const application = await start();
    // All of this runs in one go, before the native window can exist, so the answers come from the
    // model. The centred place is (1600 - 400) / 2 = 600 and (1000 - 200) / 2 = 400.
    const answers = await application.run(({ open }, bounds) => {
      const window = open({ width: 400, height: 200 });
      const centered = window.getPosition();
      window.setBounds(bounds);
      window.minimize();
      return [centered, window.getBounds(), window.minimized];
    }, bounds);
    expect(answers).toEqual([[600, 400], bounds, true]);

    await expect.poll(application.heard).toContain('1 minimize');
    const window = await application.get<{ nativeId: number }>('window.1');
    await seen(window).toMatchObject({ onScreen: false, states: ['HIDDEN'] });
    // The bounds were given while there was no native window and it then started minimized, so
    // restoring shows whether they were kept for it.
    await application.run(({ windows }) => windows.byId(1)?.restore());
    await seen(window).toMatchObject({ onScreen: true, focused: true, bounds });
  });

  test("the user's doings reach the model, within the minimum size", async () => {
    const application = await start();
    const window = await application.open({ ...bounds, minWidth: 300, minHeight: 250 });
    // The user asks for 50 by 50, and the minimum makes 300 by 250 of it. The check reads the
    // application's model, which has to learn the result and not the request.
    await desktop.run('xdotool', 'windowmove', window.nativeId, 200, 220, 'windowsize', window.nativeId, 50, 50);
    await expect.poll(window.state).toMatchObject({ bounds: { x: 200, y: 220, width: 300, height: 250 } });

    await desktop.run('xdotool', 'windowminimize', window.nativeId);
    await expect.poll(window.state).toMatchObject({ minimized: true, focused: false, bounds: { x: 200, y: 220 } });
    await desktop.run('xdotool', 'windowactivate', window.nativeId);
    await expect.poll(window.state).toMatchObject({ minimized: false, focused: true });
    // Order and repeats are left open, as one move or resize by the window manager may be reported
    // in several steps.
    expect(await application.heard()).toEqual(
      expect.arrayContaining(['1 move', '1 resize', '1 blur', '1 minimize', '1 restore']),
    );

    // The listener refuses a single close, and void keeps what once returns out of the function's
    // result.
    await window.run((window) => void window.once('close', (event) => event.preventDefault()));
    await desktop.run('xdotool', 'key', 'alt+F4');
    await expect.poll(application.heard).toContain('1 close');
    await seen(window).toMatchObject({ onScreen: true });
  });

  test('a page goes to full screen and back, also by its window, which then has its former place', async () => {
    const window = await (await start()).open({ ...bounds, frame: false });
    await seen(window).toMatchObject({ focused: true, bounds });
    // The page enters full screen from a real key press, because requestFullscreen needs a user's
    // gesture. Leaving gives undefined for the missing element, which is read back as null.
    await window.run(({ page }) =>
      page.run(`
        heard = [];
        document.addEventListener('fullscreenchange', () => heard.push(document.fullscreenElement?.localName));
        const act = { F2: () => document.body.requestFullscreen(), F4: () => document.exitFullscreen() };
        addEventListener('keydown', ({ key }) => act[key]?.());
      `),
    );
    const press = (key: string) => desktop.run('xdotool', 'key', key);
    const fillsScreen = () => seen(window).toMatchObject({ bounds: { width: 1600, height: 1000 } });
    const heard = () => window.run(({ page }) => page.run('heard'));

    // Escape is handled by the browser and F4 by the page's own script. Each round adds one entry
    // for going in and one for coming out, four in all.
    for (const wayOut of ['Escape', 'F4']) {
      await press('F2');
      await fillsScreen();
      await press(wayOut);
      await seen(window).toMatchObject({ bounds });
    }
    expect(await heard()).toEqual(['body', null, 'body', null]);

    await press('F2');
    await fillsScreen();
    await window.run((window) => window.fullScreen(false));
    // The window ends what the page began, and the page must hear of it: F2 made the fifth entry,
    // this is the sixth.
    await expect.poll(heard).toHaveLength(6);
    await window.run((window) => window.setBounds({ x: 700, y: 50, width: 300, height: 200 }));
    await seen(window).toMatchObject({ bounds: { x: 700, y: 50, width: 300, height: 200 } });
    // Full screen follows without waiting for this move, so the place to return to must be the one
    // just asked for, not the last one that the desktop was seen to have.
    await window.run((window) => window.setBounds({ x: 100, y: 120, width: 500, height: 400 }));
    await window.run((window) => window.fullScreen(true));
    await expect.poll(heard).toHaveLength(7);
    await fillsScreen();
    await press('Escape');
    await seen(window).toMatchObject({ bounds });
  });

  test('a page in full screen is seen again after its window was minimized', async () => {
    const window = await (await start()).open({ ...bounds, frame: false });
    await seen(window).toMatchObject({ focused: true, bounds });
    await window.run(({ page }) => page.run("addEventListener('keydown', () => document.body.requestFullscreen())"));
    // Minimizing is tried from the application and from the window manager, since the second comes
    // as news to the application. Both must end full screen, or the page would come back at the
    // wrong size or stay unseen.
    for (const minimize of [
      () => window.run((window) => window.minimize()),
      () => desktop.run('xdotool', 'windowminimize', window.nativeId),
    ]) {
      await desktop.run('xdotool', 'key', 'F2');
      await seen(window).toMatchObject({ bounds: { width: 1600, height: 1000 } });
      await minimize();
      await seen(window).toMatchObject({ onScreen: false });
      await window.run((window) => window.show());
      await seen(window).toMatchObject({ onScreen: true, focused: true, bounds });
      await expect
        .poll(() => window.run(({ page }) => page.run('[document.visibilityState, document.fullscreenElement]')))
        .toEqual(['visible', null]);
    }
  });

  test('a window whose page hangs closes all the same, unless a listener refuses', async () => {
    const application = await start();
    const window = await application.open(bounds);
    await window.run((window) => void window.once('close', (event) => event.preventDefault()));
    // The delay lets run get its answer before the endless loop starts. From then on the page can
    // answer nothing, not even whether it agrees to close.
    await window.run(({ page }) => page.run('setTimeout(() => { for (;;); }, 100)'));
    // Keys go to the active window, so xdotool waits for the activation before it presses them.
    const close = () => desktop.run('xdotool', 'windowactivate', '--sync', window.nativeId, 'key', 'alt+F4');
    await close();
    await expect.poll(application.heard).toContain('1 close');
    // The refusing listener was used up by the first close, so this one must go through without
    // the page's help.
    await close();
    // With its last window.
    await application.exited;
  });

  test('a minimized window that is closed into the background is gone, and comes back as bright as it was', async () => {
    // Within this test the name means a reader of pixels, not the rectangle above.
    const screen = await openScreen(desktop.display);
    onTestFinished(screen.close);
    const application = await start();
    const window = await application.open(bounds);
    // Closing turns into minimizing here, and the loop below does it to a window that is minimized
    // already. That must not bring it back on the screen.
    await window.run((window) => {
      window.on('close', (event) => {
        event.preventDefault();
        window.minimize();
      });
    });
    const closes = async () => (await application.heard()).filter((event) => event === '1 close').length;
    for (const times of [1, 2, 3]) {
      // The point lies inside the bounds, which reach from 100 to 600 and from 120 to 520. At the
      // start of a round this also checks the show at the end of the one before; the check after
      // the loop covers the last.
      await expect.poll(() => screen.colourAt(300, 400)).toBe('#ffffff');
      await window.run((window) => window.minimize());
      await seen(window).toMatchObject({ onScreen: false });
      // The timer lets run return before the page closes itself.
      await window.run(({ page }) => page.run('setTimeout(close)'));
      await expect.poll(closes).toBe(times);
      await seen(window).toMatchObject({ onScreen: false });
      await window.run((window) => window.show());
    }
    await expect.poll(() => screen.colourAt(300, 400)).toBe('#ffffff');
  });

  test.each(['shown', 'hidden'])(
    'a %s page that is loaded again after a crash hears the keys at once',
    async (state) => {
      const application = await start();
      const window = await application.open(bounds);
      await seen(window).toMatchObject({ focused: true });
      if (state === 'hidden') await window.run((window) => window.hide());
      await window.run(({ page }) => {
        const address = page.url;
        // The listener is in place before the kill, and the promise takes on the result of the
        // load, so run returns when the page is there again. The address is read beforehand, while
        // the page still lives.
        const again = new Promise<void>((resolve) =>
          page.once('render-process-gone', () => resolve(page.load(address))),
        );
        process.kill(page.pid);
        return again;
      });
      await window.run((window) => window.show());
      await seen(window).toMatchObject({ focused: true });
      // Typed without a click, so the new page must have got the focus from its window, also if it
      // was loaded while hidden.
      await desktop.run('xdotool', 'type', 'hello');
      await expect.poll(() => window.run(({ page }) => page.run('document.activeElement.value'))).toBe('hello');
    },
  );

  test('a page that prints goes on once the dialog is closed', async () => {
    const window = await (await start()).open(bounds);
    // The page's script stands still in print until the dialog closes, so hasPrinted tells that it
    // went on. The timer keeps run from being held up with it.
    await window.run(({ page }) => page.run('setTimeout(() => { print(); window.hasPrinted = true; })'));
    await desktop.run('xdotool', 'search', '--sync', '--onlyvisible', '--name', '^Print$', 'windowactivate', '--sync');
    await desktop.run('xdotool', 'key', 'Escape');
    await expect.poll(() => window.run(({ page }) => page.run('window.hasPrinted'))).toBe(true);
  });

  test('a frameless window is dragged by its drag region', async () => {
    const window = await (await start()).open({ ...bounds, frame: false });
    await seen(window).toMatchObject({ onScreen: true, framed: false, bounds });

    await expect
      .poll(async () => {
        // Two positions make sure that there is a movement even if the pointer was there already.
        // Without the wait for the hover, the button could go down before the page knows of the
        // pointer.
        await desktop.run('xdotool', 'mousemove', 149, 140, 'mousemove', 150, 140);
        return window.run(({ page }) => page.run('!!document.querySelector("header:hover")'));
      })
      .toBe(true);
    // The button goes down at 150, 140 and the pointer ends at 450, 340. That is 300 to the right
    // and 200 down, which takes the window from 100, 120 to 400, 320.
    await desktop.run('xdotool', 'mousedown', 1, 'mousemove', 170, 150);
    await expect
      .poll(async () => {
        // It follows from the next move on.
        await desktop.run('xdotool', 'mousemove', 449, 340, 'mousemove', 450, 340);
        return desktop.window(window.nativeId);
      })
      .toMatchObject({ bounds: { ...bounds, x: 400, y: 320 } });
    // The desktop is shared, so a button left down would disturb the tests that follow.
    await desktop.run('xdotool', 'mouseup', 1);
  });

  test('a popup is cut to its content, and never takes the focus', async () => {
    const application = await start();
    const main = await application.open(bounds);
    await seen(main).toMatchObject({ focused: true });
    const popup = await application.open({
      ...{ x: 1200, y: 900, width: 400, height: 0, frame: false, transparent: true },
      ...{ alwaysOnTop: true, skipTaskbar: true, focusable: false, hasShadow: false },
    });
    // For picom, which would darken all that is cut out.
    expect(await desktop.run('xprop', '-id', popup.nativeId, '_COMPTON_SHADOW')).toContain('= 0');

    await popup.run((window) => window.hide());
    await seen(popup).toMatchObject({ onScreen: false });
    // Showing comes before the popup has any height, as it was opened with 0. The new bounds name
    // y and height alone, so x 1200 and width 400 must stay. The shape is smaller than the window
    // because it follows the content.
    await popup.run((window) => {
      window.showInactive();
      window.setBounds({ y: 700, height: 200 });
    });
    await seen(popup).toMatchObject({
      onScreen: true,
      framed: false,
      bounds: { x: 1200, y: 700, width: 400, height: 200 },
      shape: '300x60+0+0',
    });

    // The closing 0 gives run a plain number as its result instead of the function, which can't be
    // copied.
    await popup.run(({ page }) => page.run('onclick = () => (window.clicked = true); 0'));
    await expect
      .poll(async () => {
        // The click falls 50 pixels right of and below the popup's corner, inside the 300 by 60
        // that are left of it. It is repeated until the page has taken one.
        await desktop.run('xdotool', 'mousemove', 1250, 750, 'click', 1);
        return popup.run(({ page }) => page.run('window.clicked'));
      })
      .toBe(true);
    await seen(main).toMatchObject({ focused: true });
    expect(await application.heard()).not.toContain('1 blur');
  });

  test('a popup also lies above a window in full screen that gets the focus, and is on every workspace', async () => {
    const application = await start();
    const popup = await application.open({ ...bounds, frame: false, alwaysOnTop: true, focusable: false });
    const main = await application.open({ fullScreen: true });
    await seen(main).toMatchObject({ focused: true, bounds: { width: 1600, height: 1000 } });
    await seen(popup).toMatchObject({ onScreen: true });
    // Both windows cover this point, so the window found under the pointer is the upper one. Being
    // on screen would not prove that, as a covered window counts as well.
    const underPointer = () => desktop.run('xdotool', 'mousemove', 200, 200, 'getmouselocation', '--shell');
    await expect.poll(underPointer).toContain(`WINDOW=${popup.nativeId}`);

    await desktop.run('xdotool', 'set_desktop', 1);
    await seen(main).toMatchObject({ onScreen: false });
    await seen(popup).toMatchObject({ onScreen: true });
    // Later tests expect to start on the first workspace.
    await desktop.run('xdotool', 'set_desktop', 0);
  });

  test('a popup that shows on a locked screen is seen once the lock is gone', async () => {
    const application = await start();
    const popup = await application.open({ ...bounds, frame: false, focusable: false, show: false });
    const lock = await application.open({ ...screen, frame: false, focusable: false });
    await lock.run((window) => window.setAppId('xscreensaver'));
    // Until the class has reached the X server, the window that plays the lock looks like any
    // other.
    await expect.poll(() => desktop.run('xprop', '-id', lock.nativeId, 'WM_CLASS')).toContain('xscreensaver');
    const underPointer = () => desktop.run('xdotool', 'mousemove', 200, 200, 'getmouselocation', '--shell');

    await popup.run((window) => window.showInactive());
    await seen(popup).toMatchObject({ onScreen: true });
    // The popup is on screen by now but below the lock, which covers everything. Hiding the lock
    // must be enough to uncover it, with no further call on the popup.
    expect(await underPointer()).toContain(`WINDOW=${lock.nativeId}`);
    await lock.run((window) => window.hide());
    await expect.poll(underPointer).toContain(`WINDOW=${popup.nativeId}`);
  });

  test('on a dense screen, bounds count in the pixels of the page', async () => {
    const application = await start({ env: { GDK_SCALE: '2' } });
    const window = await application.open({ x: 50, y: 60, width: 400, height: 250 });
    // The desktop counts in device pixels, two for each one of the page: 50 becomes 100 and 400
    // becomes 800. The application's own bounds stay as they were given.
    await seen(window).toMatchObject({ bounds: { x: 100, y: 120, width: 800, height: 500 } });
    await expect.poll(() => window.run(({ page }) => page.run('innerWidth'))).toBe(400);
    expect(await window.state()).toMatchObject({ bounds: { x: 50, y: 60, width: 400, height: 250 } });
  });

  test('with large text, a card with round corners has no slits', async () => {
    // Registered before the setting is made, so that it is taken back even if a later step fails.
    onTestFinished(async () => void (await desktop.run('xrdb', '-remove')));
    await desktop.run('sh', '-c', 'echo Xft.dpi: 120 | xrdb -nocpp -merge');
    const application = await start();
    const place = { x: 0, y: 0, width: 200, height: 100 };
    const card = await application.open({ ...place, frame: false, transparent: true, focusable: false });
    await card.run(({ page }) =>
      page.run(`
        document.body.replaceChildren();
        document.body.style = 'margin: 0; height: 100px; background: teal; border-radius: 12px';
      `),
    );
    // 120 dpi against the usual 96 is a scale of 1.25, so 200 by 100 becomes 250 by 125. Edges of
    // the page then fall between device pixels, where rounding could leave rows out of the shape.
    await seen(card).toMatchObject({ shape: '250x125+0+0' });

    const rows = Array.from({ length: 125 }, (_, y) => y);
    // One run of xdotool visits all 125 rows, at x 100 and so clear of the round corners. The last
    // number on each line of its output is the window found there; a slit would give another one.
    const under = await desktop.run('xdotool', ...rows.flatMap((y) => ['mousemove', 100, y, 'getmouselocation']));
    expect(under.match(/\d+$/gm)).toEqual(rows.map(() => String(card.nativeId)));
  });

  test('a window shown inactive asks for attention until it gets the focus', async () => {
    const application = await start();
    const first = await application.open(bounds);
    const second = await application.open({ show: false });
    await second.run((window) => {
      window.showInactive();
      window.flash(true);
    });
    await seen(second).toMatchObject({ onScreen: true, focused: false, states: ['DEMANDS_ATTENTION'] });
    // Asking for attention must not move the focus, in the application's model either.
    expect(await application.run(({ windows }) => windows.focused()?.id)).toBe(first.id);

    await second.run((window) => window.focus());
    await seen(second).toMatchObject({ focused: true, states: [] });
    await expect.poll(first.state).toMatchObject({ focused: false });
    await expect.poll(second.state).toMatchObject({ flashing: false });
  });

  test('a window that wants the focus tells the time, or Mutter would leave it on another workspace', async () => {
    // The connection is made without arguments, so the display has to come from the environment.
    vi.stubEnv('DISPLAY', desktop.display);
    const server = await XServer.connect();
    if (!server) throw new Error('There is no display.');
    const { client, root, atoms } = server;
    const window = await (await start()).open(bounds);
    const substructureNotify = 0x80000;
    const fromPager = 2;
    const times: number[] = [];
    // A request to activate a window carries its source first and its time second. A missing time
    // is kept as 0, which is below now and fails the check.
    server.listen(({ wid, message_type, data }) => {
      if (wid !== window.nativeId || message_type !== atoms._NET_ACTIVE_WINDOW) return;
      if (data?.[0] === fromPager) times.push(data[1] ?? 0);
    });
    // Such requests are sent to the root window for those who listen to its substructure, so
    // without this mask the test's connection would get none of them.
    client.ChangeWindowAttributes(root, { eventMask: substructureNotify });

    // Read from the X server, whose clock the request uses, and before the focus is asked for, so
    // that an older time is noticed.
    const now = await server.time();
    await window.run((window) => window.focus());
    await expect.poll(() => times[0]).toBeGreaterThanOrEqual(now);
  });

  test('a window with an id of its own keeps the application its name under GNOME', async () => {
    const application = await start();
    // The root window names a helper window of the window manager, and the manager's name stands
    // on that one. Renaming it makes Openbox pass for GNOME.
    const [manager = ''] = /0x\w+$/.exec(await desktop.run('xprop', '-root', '_NET_SUPPORTING_WM_CHECK')) ?? [];
    const rename = (name: string) =>
      desktop.run('xprop', '-id', manager, '-f', '_NET_WM_NAME', '8u', '-set', '_NET_WM_NAME', name);
    const window = await application.open(bounds);
    const names = () => desktop.run('xprop', '-id', window.nativeId, 'WM_CLASS');
    await window.run((window) => window.setAppId('meeting'));
    await expect.poll(names).toContain('"meeting", "meeting"');

    onTestFinished(() => rename('Openbox').then(() => {}));
    await rename('GNOME Shell');
    await window.run((window) => window.focus());
    // WM_CLASS holds an instance and a class. The window's own id stays in the first, while the
    // second goes back to the application's name.
    await expect.poll(names).toContain('"meeting", "Shell Fixture"');
  });

  test('a global shortcut works without the focus, and is refused while somebody holds it', async () => {
    const [first, second] = await Promise.all([start(), start()]);
    const register = (application: typeof first) =>
      application.run(({ desktop, heard }) =>
        desktop.registerShortcut('CommandOrControl+Shift+F', () => heard.push('pressed')),
      );
    // The awaits run one after the other, so the first application holds the shortcut when it asks
    // again, and still when the second one asks.
    expect([await register(first), await register(first), await register(second)]).toEqual([true, false, false]);

    // In X, Num Lock counts as a modifier, so the shortcut must be caught with it on as well.
    // Plain ctrl+f must do nothing, and the last key turns Num Lock off again.
    await desktop.run('xdotool', 'key', 'ctrl+f', 'Num_Lock', 'ctrl+shift+f', 'Num_Lock');
    await expect.poll(first.heard).toEqual(['pressed']);
    await first.run(({ desktop }) => desktop.unregisterAllShortcuts());
    // The release may reach the X server after the call has returned, so the second application
    // asks until it gets the shortcut.
    await expect.poll(() => register(second)).toBe(true);
  });
});

// The inner desktop hides the shared one; undefined starts the application headless, with the same
// sizes and events expected.
describe.each([
  ['on a desktop', desktop],
  ['headless', undefined],
])('%s', (_name, desktop) => {
  test('the page has the size of its window, and full screen also raises maximize', async () => {
    const application = await start({ desktop });
    const window = await application.open(bounds);
    const pageSize = () => window.run(({ page }) => page.run('[innerWidth, innerHeight]'));
    await expect.poll(pageSize).toEqual([500, 400]);
    await window.run((window) => window.fullScreen(true));
    await expect.poll(pageSize).toEqual([1600, 1000]);
    await window.run((window) => window.fullScreen(false));
    await expect.poll(pageSize).toEqual([500, 400]);
    // It gives the page no leave of a user's.
    expect(await window.run(({ page }) => page.run('navigator.userActivation.isActive'))).toBe(false);

    const events = async () => (await application.heard()).filter((event) => /full|imize/.test(event));
    await expect.poll(events).toEqual(['1 enter-full-screen', '1 maximize', '1 leave-full-screen', '1 unmaximize']);
  });

  test('the focus passes from window to window', async () => {
    const application = await start({ desktop });
    const first = await application.open();
    await application.open();
    await expect.poll(application.heard).toEqual(expect.arrayContaining(['1 focus', '1 blur', '2 focus']));
    // Since focus returns undefined, the right side of ?? is evaluated in the same call: the model
    // must name the new window at once, before any event.
    expect(await application.run(({ windows }) => windows.byId(1)?.focus() ?? windows.focused()?.id)).toBe(1);
    await expect.poll(application.heard).toContain('2 blur');
    await first.run((window) => window.blur());
    // The first blur came when the second window opened, the second comes from the call to blur.
    await expect.poll(async () => (await application.heard()).filter((event) => event === '1 blur')).toHaveLength(2);
  });
});
