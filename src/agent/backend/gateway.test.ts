/*
 * Tests the backend gateway and the APIs built on it against a scripted proxy, which records
 * requests and gives prepared answers. Apart from the check of validateParams, a test starts the
 * proxy, sets the cookies it needs, makes its call, and compares the recorded request or the
 * mapped result. Cookies are the state that tests could share, so they are set up anew before each
 * one.
 */
import { beforeEach, expect, test } from 'vitest';
import { getCookie, keepCookiesInMemory, keepCookiesOfTab, setCookie, TransferStatusMode } from '../model';
import { startScriptedProxy } from '../testing/scripted-proxy';
import {
  AgentActivityApi,
  AppConfigApi,
  AppManager,
  buildSessionHeaders,
  DispositionApi,
  DispositionSettingsApi,
  PersonalSettingsApi,
  PhonebookApi,
  PhoneSessionApi,
  QueuesApi,
} from '.';

// Tests count on starting without the cookies of earlier ones. The third phone registration
// expects no podId, although the second has set one.
beforeEach(() => {
  keepCookiesOfTab();
  keepCookiesInMemory();
});

/**
 * Gives the same data to every request, whatever its method or path.
 */
const answering = (data: unknown) => startScriptedProxy(() => ({ data }));

test('every method carries the session, and only get and post the authorization', async () => {
  const { gateway, requests } = await answering(null);
  setCookie('admin.session', 'JSESSIONID=1');
  setCookie('authorization', 'Bearer a');
  // The null option must not be sent: { a: 1, b: null } arrives as {"a":1}, and a GET has no body
  // at all.
  const request = { url: '/api/x', headers: buildSessionHeaders(), options: { a: 1, b: null } };
  await gateway.get(request);
  // isFile changes the path from /proxy to /proxy/file, while headers and body stay as for an
  // ordinary POST.
  await gateway.post({ ...request, isFile: true });
  await gateway.put(request);
  await gateway.delete(request);

  expect(
    requests.map(({ method, url, headers, body }) => [method, url, headers.session, headers.authorization, body]),
  ).toEqual([
    ['GET', '/proxy/api/x', 'JSESSIONID=1', 'Bearer a', ''],
    ['POST', '/proxy/file/api/x', 'JSESSIONID=1', 'Bearer a', '{"a":1}'],
    ['PUT', '/proxy/api/x', 'JSESSIONID=1', undefined, '{"a":1}'],
    ['DELETE', '/proxy/api/x', 'JSESSIONID=1', undefined, '{"a":1}'],
  ]);
});

test('keeps the last session cookie of an answer, but not that of a sign-in exchange', async () => {
  // Two of the three cookies belong to a session, and the later one, SESSIONX=2, is to be kept.
  // Its Path attribute is cut off, and other=3 is ignored.
  const { gateway } = await startScriptedProxy(() => ({
    headers: { 'set-cookie': ['JSESSIONID=1; Path=/', 'SESSIONX=2; Path=/', 'other=3'] },
  }));
  // The sign-in request has to come first. After the ordinary one the cookie would already be
  // there, and its absence could no longer be checked.
  await gateway.get({ url: '/api/x', isAuth: true });
  expect(getCookie('app.session')).toBeUndefined();
  await gateway.get({ url: '/api/x' });
  expect(getCookie('app.session')).toBe('SESSIONX=2');
});

// Without data the message is just the status. Otherwise it joins status text, code and details
// with blanks, and an absent part leaves its blank: hence the trailing one after UNKNOWN and the
// two after Bad Request.
test.each([
  [{ status: 404 }, { message: '404', status: 404, code: undefined }],
  [
    { status: 500, data: { code: 'UNKNOWN', message: 'Broken' } },
    { message: 'Internal Server Error UNKNOWN ', code: 'UNKNOWN', errorMessage: 'Broken' },
  ],
  [
    { status: 400, data: { id: '7', errorDetails: ['a'] } },
    { message: 'Bad Request  ["a"]', id: '7' },
  ],
])('turns %j into an error', async (answer, expected) => {
  const { gateway } = await startScriptedProxy(() => answer);
  await expect(gateway.get({ url: '/api/x' })).rejects.toMatchObject({ name: 'ErrorResponse', ...expected });
});

test('refuses only absent parameters', () => {
  // Null, 0 and an empty string count as given. Only undefined is refused.
  expect(() => AppManager.validateParams('Missing', null, 0, '')).not.toThrow();
  expect(() => AppManager.validateParams('Missing', 1, undefined)).toThrow('Missing');
});

// A podId wins over the secondary addresses, which are sent as soap and signalr only without it.
// The & in a&b must be encoded, or it would begin another query parameter.
test.each([
  [{}, ''],
  [{ podId: '7', 'secondary.session.url': 'https://soap' }, '?podId=7'],
  [{ 'secondary.session.url': 'a&b', 'secondary.session.signalRUrl': 'c' }, '?soap=a%26b&signalr=c'],
])('registers a phone with the backend that the launch named: %j', async (cookies, query) => {
  const { requests } = await answering(null);
  for (const [name, value] of Object.entries(cookies)) setCookie(name, value);
  // The number is part of the path, so its slash and question mark have to arrive encoded.
  await PhoneSessionApi.getPhoneSessionId({ phoneNumber: '+1/2?' });
  expect(requests[0]?.url).toBe(`/proxy/api/session/%2B1%2F2%3F${query}`);
});

test('reads the phonebook without blanks and nameless rows', async () => {
  // The first row has a blank first name, so its name is the trimmed last name, and its empty
  // extension yields no number. The second row lacks a name and the third an id, so both are left
  // out.
  await answering([
    { id: ' 1 ', firstName: ' ', lastName: 'Berg ', title: ' ', extension: '', did: ' 55 ', mobilePhoneNo: '66' },
    { id: '2', firstName: ' ' },
    { lastName: 'No id' },
  ]);
  expect(await PhonebookApi.get('s')).toEqual([
    {
      id: '1',
      name: 'Berg',
      destinationType: 'Contact Center',
      numbers: [
        { type: 'landline', value: '55' },
        { type: 'mobile', value: '66' },
      ],
    },
  ]);
});

test('offers the queue with the id 0 as a destination only', async () => {
  // Queue 0 appears among the destinations but not among the queues, and the row without an id in
  // neither. The text "many" is no count and becomes 0. Ids are numbers in queues and strings in
  // destinations.
  await answering([
    { queueId: 0, totalLoggedOn: 'many' },
    { queueId: 3, queueTypeId: 1, totalQueued: 0, totalLoggedOn: 2 },
    {},
  ]);
  const { queues, destinations } = await QueuesApi.get('s');
  expect(queues).toEqual([{ id: 3, type: 'Chat', totalLoggedOn: 2 }]);
  expect(destinations).toMatchObject([
    { id: '0', totalLoggedOn: 0 },
    { id: '3', queueType: 'Chat' },
  ]);
});

// An unknown transfer mode such as 9 becomes undefined. With noneProvided the other flags read as
// false even where the answer sets them, and a null answer is treated as noneProvided.
test.each([
  [
    { xferStatMode: 1, btnRecCallVisible: true },
    { transferStatusMode: TransferStatusMode.Check, isCallRecordingEnabled: true },
  ],
  [{ xferStatMode: 0 }, { transferStatusMode: TransferStatusMode.Legacy }],
  [{ xferStatMode: 9 }, { transferStatusMode: undefined }],
  [
    { noneProvided: true, btnRecCallVisible: true, showChatVisitorIpAddress: true },
    { isCallRecordingEnabled: false, showChatVisitorIpAddress: false },
  ],
  [null, { noneProvided: true, summarizationEnabled: false }],
])('reads the personal settings %j', async (data, expected) => {
  await answering(data);
  expect(await PersonalSettingsApi.get('s')).toMatchObject(expected);
});

test('takes an unknown availability of an activity as not available', async () => {
  // 1 and 2 have meanings of their own, and 3 stands for any value that is not known.
  await answering([1, 2, 3].map((availability) => ({ activityName: 'A', availability })));
  expect((await AgentActivityApi.getActivities('s')).map(({ availability }) => availability)).toEqual([
    'AVAILABLE',
    'ANSWERING_CALLS',
    'NOT_AVAILABLE',
  ]);
});

test('asks for the configuration without a session, and fills in what it lacks', async () => {
  // The null reconnect time is replaced by the default of 5000, as a missing value would be, while
  // an unknown key is passed through.
  const { requests } = await answering({ chatEnabled: true, signalrReconnectTime: null, unknown: 1 });
  // The cookie is set on purpose: without it, a missing session header would prove nothing.
  setCookie('admin.session', 'JSESSIONID=1');
  expect(await AppConfigApi.get()).toMatchObject({
    chatEnabled: true,
    emailEnabled: false,
    signalrReconnectTime: 5000,
    unknown: 1,
  });
  expect(requests[0]?.headers.session).toBeUndefined();
});

test('reads the classification settings of a queue that has only a name, by channel', async () => {
  const callerTypes = [{ description: 'Customer' }];
  // Chat resolutions are marked mandatory, but the answer lists none. They are expected as not
  // required, since an agent could not choose from an empty list.
  const { requests } = await answering({
    accountSettings: { chat: { mode: 'MANDATORY', callerTypeMandatory: true, resolutionMandatory: true } },
    callerTypes: { chat: callerTypes },
  });
  const { chat, inbound } = await DispositionSettingsApi.getMergedSettingsForQueue({
    sessionId: 's',
    queueId: 0,
    queueName: 'A/B',
  });

  // The id 0 does not identify a queue here, so the lookup goes by name, with the slash in A/B
  // encoded.
  expect(requests[0]?.url).toBe('/proxy/api/disposition/merged/queue/by-name/s/A%2FB');
  expect(chat).toMatchObject({
    mode: 'MANDATORY',
    callerTypes: { isRequired: true, show: true, data: callerTypes },
    resolutions: { isRequired: false, data: [] },
  });
  // The answer says nothing about inbound calls, yet the channel is still there, with empty lists
  // and nothing required.
  expect(inbound).toMatchObject({ mode: undefined, callerTypes: { isRequired: false, data: [] } });
});

test('an e-mail classification that can’t be saved or read fails', async () => {
  // The answer has no data, so the error's message is the bare status. Both saving and reading
  // must reject, so that a failure is not mistaken for an empty classification.
  await startScriptedProxy(() => ({ status: 500 }));
  await expect(
    DispositionApi.saveEmailDispositionData({ sessionId: 's', mailId: 'm', dispositionData: {} }),
  ).rejects.toThrow('500');
  await expect(DispositionApi.getEmailDispositionData('s', 'm')).rejects.toThrow('500');
});
