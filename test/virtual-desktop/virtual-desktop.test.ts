/*
 * Runs the product as if inside a Citrix or VMware desktop, with fake kits in place of the
 * vendors' own. Registry values tell the product which desktop it is in, and a fake kit is copied
 * to the place where the product loads it. The tests then call the ordinary media functions in the
 * page and compare what reached the kit. The connection to the client is played by calling `tell`
 * with the kit's events.
 */
import { copyFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { beforeAll, expect, test } from 'vitest';
import { startMeeting } from '../meetings/stage';
import { startProduct, useEmptyHostPage } from '../support/product';
import { homeWithRegistry } from '../support/registry';

const program = useEmptyHostPage();
/**
 * Never gets the kits, for the test of a window that has to do without them.
 */
const programWithoutKits = useEmptyHostPage();
// Has to be done before a product starts, as the kits are loaded from the program's own folder.
beforeAll(() => {
  for (const kit of ['citrix-kit.js', 'vmware-kit.js']) {
    copyFileSync(join(import.meta.dirname, `fake-${kit}`), join(dirname(program), 'virtual-desktop', kit));
  }
});

/**
 * Holds each kind of quotation mark, a closing bracket and a backslash at the end. Pasted into a
 * script without escaping, it would break the script.
 */
const clientId = `a'"\`);\\`;
const citrix = { 'HKCU\\Software\\Citrix\\HDXMediaStream': { MSTeamsRedirSupport: '1' } };
const vmware = {
  'HKLM\\Software\\VMware, Inc.\\VMware VDM': { AgentInstallPath: 'C:\\Agent' },
  'HKCU\\Software\\VMware, Inc.\\HTML5 Redirection Server\\3': { secureWebport: '443' },
  'HKCU\\Volatile Environment\\3': { ViewClient_Client_ID: clientId },
};

test("on Citrix the page's media wait for the client and go through the kit, also after a reload", async () => {
  // The values of both vendors are present, and the host page still gets the Citrix kit.
  const product = await startProduct({ program, home: homeWithRegistry({ ...citrix, ...vmware }) });
  const page = await product.hostPage();
  await page.waitForFunction(() => 'getCitrixWebrtcRedir' in window);
  await page.reload();
  await page.waitForFunction(() => 'getCitrixWebrtcRedir' in window);
  const run = (script: string) => page.evaluate(`(async () => { ${script} })()`);
  // Empties the list as it reads it, so each expectation sees only the calls made since the one
  // before.
  const kitCalls = () => run('return citrixClient.calls.splice(0)');

  for (const round of ['before the first connect', 'after a disconnect']) {
    // The request is kept in a global and not awaited, since it stays pending until the client
    // connects. A second disconnect must not release it either.
    await run(`citrixClient.tell('vdiClientDisconnected');
      window.capture = navigator.mediaDevices.getUserMedia({ audio: { deviceId: { exact: 'a' } }, video: false });
      citrixClient.tell('vdiClientDisconnected');`);
    expect(await kitCalls(), round).toEqual([]);
    expect(await run(`citrixClient.tell('vdiClientConnected'); return (await capture) instanceof MediaStream`)).toBe(
      true,
    );
    // `exact` is unwrapped and `video: false` is left out before the kit is called.
    expect(await kitCalls()).toEqual([['getUserMedia', { audio: { deviceId: 'a' } }]]);
  }

  // Three ways into the kit: the old function with callbacks, a screen capture in the old
  // `mandatory` form, and a loudspeaker known only to the client.
  await run(`
    const camera = { deviceId: { exact: 'cam' }, width: { min: 640, max: 1280 }, height: { min: 360, max: 720 }, frameRate: {} };
    await new Promise((success, failure) => navigator.getUserMedia({ audio: false, video: camera }, success, failure));
    await navigator.mediaDevices.getUserMedia({ video: { mandatory: { chromeMediaSource: 'desktop', maxWidth: 1920, maxHeight: 1080 } } });
    await new Audio().setSinkId('remote');`);
  const mandatory = {
    sourceId: 'cam',
    minWidth: 640,
    maxWidth: 1280,
    minHeight: 360,
    maxHeight: 720,
    maxFrameRate: 30,
  };
  // The camera's ranges become `min` and `max` pairs, and its empty frame rate becomes 30. The
  // `desktop` source turns into `getDisplayMedia` with a frame rate of 15, and the sink `remote`
  // into `local`.
  expect(await kitCalls()).toEqual([
    ['getUserMedia', { video: { mandatory } }],
    ['getDisplayMedia', { video: { frameRate: 15, width: { max: 1920 }, height: { max: 1080 } } }],
    ['setSinkId', 'local'],
  ]);

  // The same invalid answer is given twice: it is refused while the connection is new and accepted
  // without an error once the state is `checking`.
  const seen = await run(`
    const [stream, [track]] = [new MediaStream(), (await capture).getTracks()];
    track.enabled = false;
    stream.addTrack(track);

    const connection = new RTCPeerConnection({ iceServers: [] });
    await connection.setLocalDescription(await connection.createOffer({ iceRestart: true }));
    const refusal = await connection.setRemoteDescription({ type: 'answer', sdp: 'nonsense' }).catch(({ name }) => name);
    connection.iceConnectionState = 'checking';
    await connection.setRemoteDescription({ type: 'answer', sdp: 'nonsense' });

    const heard = [];
    const [first, second] = ['first', 'second'].map((name) => (event) => heard.push(name + event));
    connection.onicecandidate(1);
    connection.addEventListener('icecandidate', first);
    connection.addEventListener('icecandidate', second);
    connection.removeEventListener('icecandidate', () => {});
    connection.onicecandidate(2);
    connection.removeEventListener('icecandidate', first);
    connection.onicecandidate(3);
    const [{ dtmf }] = connection.getSenders();
    dtmf.addEventListener('tonechange', first);
    dtmf.ontonechange('#');
    connection.close();
    connection.addEventListener('icecandidate', first);
    return { stream: [stream.isRedirected, track.enabled], refusal, heard, isVdiClientConnected };`);
  // Candidate 1 comes before any listener and still reaches both. Removing an unknown listener
  // changes nothing, so 2 reaches both as well; 3 reaches only the second, as the first has been
  // removed. The listener added after `close` hears nothing.
  expect(seen).toEqual({
    stream: [true, true],
    refusal: 'OperationError',
    heard: ['first1', 'second1', 'first2', 'second2', 'second3', 'first#'],
    isVdiClientConnected: true,
  });
  // `setRemoteDescription` is listed once for two calls, so the second never reached the kit.
  expect(await kitCalls()).toEqual([
    ['connection', { iceServers: [], sdpSemantics: 'unified', enableDtlsSrtp: true }],
    ['createOffer', { iceRestart: true, video: {}, audio: {} }],
    ['setRemoteDescription'],
    ['close'],
  ]);
  await expect.poll(() => product.log()).toContain('[Citrix] [promisifyArgsFirst] Error occurred');
});

test('on VMware only a meeting page gets the kit, with the port and the client id', async () => {
  const product = await startProduct({ program, home: homeWithRegistry(vmware) });
  const meeting = await startMeeting(product);
  await meeting.waitForFunction(() => 'horizonClient' in window);

  // The port comes from `secureWebport`, and the id must arrive with its quotation marks and
  // backslash intact.
  expect(await meeting.evaluate('[horizonClient.port, horizonClient.id]')).toEqual(['443', clientId]);
  const connectedAfter = (event: string) =>
    meeting.evaluate(`horizonClient.tell({ event: '${event}' }); isVdiClientConnected`);
  // The elements are evaluated in order, so the client connects first and disconnects afterwards.
  expect([await connectedAfter('vdiClientConnected'), await connectedAfter('vdiClientDisconnected')]).toEqual([
    true,
    false,
  ]);
  expect(await (await product.hostPage()).evaluate('window.VMwareWebRtcRedirectionAPI')).toBeUndefined();
});

test('without its kit a window works unredirected', async () => {
  const product = await startProduct({ program: programWithoutKits, home: homeWithRegistry(citrix) });
  // The registry announces Citrix but there is no kit to load. Waiting for the failure in the log
  // keeps the next check from passing merely because it came too early.
  await expect.poll(() => product.log()).toContain('[Citrix] Loading main window failed');
  expect(await (await product.hostPage()).evaluate('window.getCitrixWebrtcRedir')).toBeUndefined();
});
