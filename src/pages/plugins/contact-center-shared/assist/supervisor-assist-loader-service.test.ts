/*
 * Checks when the assist loader lets messages through to its page. The host's view service is
 * replaced by a fake that records the type of what is sent, while subjects play the page's
 * navigation and its ready message. Everything emits synchronously, so a test can expect results
 * right after calling a helper.
 */
import { TestBed } from '@angular/core/testing';
import { of, Subject } from 'rxjs';
import { afterEach, expect, it, vi } from 'vitest';
import {
  EmbeddedContentOptionsBuilder,
  type EmbeddedContentSource,
} from '#pages/host/embedded/embedded-content-options';
import { PermissionService } from '../permission-service';
import { SupervisorStage } from '../testing/supervisor-stage';
import { SupervisorAssistLoaderService } from './supervisor-assist-loader-service';

afterEach(() => void vi.useRealTimers());

function create() {
  // With created set to true the loader goes on to listen to the page and to greet it.
  const page = { created: true, message$: new Subject(), willNavigate$: new Subject() };
  const sent: string[] = [];
  const embeddedContentService = {
    createOptionsBuilder: (source: EmbeddedContentSource) => new EmbeddedContentOptionsBuilder(source),
    attachContent: () => of(page),
    send: (_id: string, type: string) => sent.push(type),
  };
  // Ready messages are measured against the origin of this address.
  const grants$ = of({ assistUrl: 'https://assist.test/page' });
  new SupervisorStage([{ provide: PermissionService, useValue: { grants$ } }], { embeddedContentService });
  const loader = TestBed.inject(SupervisorAssistLoaderService);
  const answers: unknown[] = [];
  // Grants and page are there at once, so 'hello' is already recorded when this returns.
  loader.create('content', 'call').subscribe((answer) => answers.push(answer));
  return {
    answers,
    sent,
    navigate: () => page.willNavigate$.next('https://assist.test/page/elsewhere'),
    sayReady: (origin: string) => page.message$.next({ type: 'ready', origin }),
    sendToken: () => loader.send('content', 'supervisorParams', { token: 'secret' }),
  };
}

it('refuses a page that was redirected to another origin, and tells it nothing', () => {
  const { answers, sent, sayReady, sendToken } = create();
  sendToken();
  sayReady('https://assist.test:8443');
  expect(answers).toEqual([{ created: false }]);
  expect(sent).toEqual(['hello']);
});

// The second ready message releases the token that was held back. It adds no second answer, since
// create completes after its first.
it('holds messages back from a navigation on, until the assist page is there again', () => {
  const { answers, sent, navigate, sayReady, sendToken } = create();
  sayReady('https://assist.test');
  navigate();
  sendToken();
  expect(answers).toEqual([{ created: true }]);
  expect(sent).toEqual(['hello']);
  sayReady('https://assist.test');
  expect(sent).toEqual(['hello', 'supervisorParams']);
});
