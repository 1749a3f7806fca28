import { expect, test } from 'vitest';
import { createUrlObject } from './create-url-object';
import { normalizeUrl } from './normalize-url';

test.each([
  ['meet.example/a?next=http://b', 'https://meet.example/a?next=http://b'],
  ['http://meet.example/a', 'http://meet.example/a'],
  ['HTTPS://meet.example/a', 'https://meet.example/a'],
  ['no address', undefined],
  ['', undefined],
])('the link "%s" leads to %s', (link, address) => {
  expect(createUrlObject(normalizeUrl(link))?.href).toBe(address);
});
