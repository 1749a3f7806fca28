import * as v from 'valibot';

// Each message completes the sentence "<member> must be …", and never repeats the value: it may be a secret.

export const text = v.string('a text');
export const filledText = v.pipe(text, v.nonEmpty('a text that is not empty'));
export const flag = v.boolean('true or false');
export const integer = v.pipe(v.number('a whole number'), v.integer('a whole number'));
export const amount = v.pipe(integer, v.minValue(0, 'zero or more'));
export const scheme = v.pipe(text, v.regex(/^[a-z][a-z\d+.-]*$/, 'the name of a URL scheme, without the colon'));

export const group = <Entries extends v.ObjectEntries>(entries: Entries) => v.object(entries, 'an object');
export const listOf = <Item extends v.GenericSchema>(item: Item) => v.array(item, 'a list');
export const texts = listOf(text);

const loopbackHost = /(^|\.)localhost$|^127\.0\.0\.1$|^\[::1\]$/;

function addressWhere(accepts: (address: URL) => boolean, form: string) {
  return v.pipe(
    text,
    v.check((value) => URL.canParse(value) && accepts(new URL(value)), form),
  );
}

const secureAddress = (plain: string) =>
  addressWhere(
    ({ protocol, hostname }) => protocol === `${plain}s:` || (protocol === `${plain}:` && loopbackHost.test(hostname)),
    `an address that begins with ${plain}s:// (${plain}:// only on this machine)`,
  );

export const anyAddress = addressWhere(() => true, 'an absolute address');
export const webAddress = addressWhere(({ protocol }) => /^https?:$/.test(protocol), 'a web address');
export const secureWebAddress = secureAddress('http');
export const secureSocketAddress = secureAddress('ws');
