/**
 * Values as JSON can carry them. Texts, booleans, null, ordinary numbers and objects stand for themselves; every list
 * is a mark, whose first item says what it stands for. Objects are numbered as they are met, for cycles and sharing.
 */
export type Encoded = string | number | boolean | null | { [key: string]: Encoded } | Encoded[];

/** Stands in for a value that can't be copied, or gives undefined. */
type Refer = (value: object) => Encoded | undefined;
type Resolve = (reference: Encoded) => unknown;

/** A value that only just fits the stack when it is read would overflow it when it is passed on. */
const deepestNesting = 200;

const errorClasses = [EvalError, RangeError, ReferenceError, SyntaxError, TypeError, URIError];
const viewClasses: Record<string, new (buffer: ArrayBuffer) => ArrayBufferView> = {
  BigInt64Array,
  BigUint64Array,
  DataView,
  Float32Array,
  Float64Array,
  Int8Array,
  Int16Array,
  Int32Array,
  Uint8Array,
  Uint8ClampedArray,
  Uint16Array,
  Uint32Array,
};

function toBase64(bytes: Uint8Array): string {
  let text = '';
  for (let at = 0; at < bytes.length; at += 8192) {
    text += Reflect.apply(String.fromCharCode, undefined, bytes.subarray(at, at + 8192));
  }
  return btoa(text);
}

function fromBase64(base64: string): ArrayBuffer {
  const text = atob(base64);
  const bytes = new Uint8Array(text.length);
  for (let at = 0; at < text.length; at++) bytes[at] = text.charCodeAt(at);
  return bytes.buffer;
}

/** Throws for what can't be copied: functions, symbols, promises, elements. An instance loses its class. */
export function encode(root: unknown, refer?: Refer): Encoded {
  const numbers = new Map<object, number>();

  function value(item: unknown): Encoded {
    switch (typeof item) {
      case 'string':
      case 'boolean':
        return item;
      case 'number':
        if (Object.is(item, -0)) return ['number', '-0'];
        return Number.isFinite(item) ? item : ['number', String(item)];
      case 'undefined':
        return ['undefined'];
      case 'bigint':
        return ['bigint', String(item)];
      case 'symbol':
        throw new TypeError("A value of the kind Symbol can't be copied");
      default:
        return item === null ? null : object(item as object);
    }
  }

  function members(item: object): Encoded {
    const copy: Record<string, Encoded> = Object.create(null);
    for (const [key, member] of Object.entries(item)) copy[key] = value(member);
    return copy;
  }

  function object(item: object): Encoded {
    const reference = refer?.(item);
    if (reference !== undefined) return ['reference', reference];
    const number = numbers.get(item);
    if (number !== undefined) return ['again', number];
    numbers.set(item, numbers.size);

    if (Array.isArray(item)) return ['Array', Array.from(item, value)];
    const kind = Object.prototype.toString.call(item).slice(8, -1);
    if (item instanceof Error || kind === 'Error') return error(item as Error);
    if (ArrayBuffer.isView(item) && kind in viewClasses) {
      return ['view', kind, toBase64(new Uint8Array(item.buffer, item.byteOffset, item.byteLength))];
    }
    switch (kind) {
      case 'Object':
        return members(item);
      case 'Date':
        return [kind, String((item as Date).getTime())];
      case 'RegExp':
        return [kind, (item as RegExp).source, (item as RegExp).flags];
      case 'ArrayBuffer':
        return [kind, toBase64(new Uint8Array(item as ArrayBuffer))];
      case 'Set':
        return [kind, Array.from(item as Set<unknown>, value)];
      case 'Map':
        return [kind, Array.from(item as Map<unknown, unknown>, (entry) => entry.map(value))];
      default:
        throw new TypeError(`A value of the kind ${kind} can't be copied`);
    }
  }

  function error(item: Error): Encoded {
    const { name, message, stack, cause } = item;
    const hidden = members({ name, message, stack, ...(cause === undefined ? {} : { cause }) });
    const fields = Object.create(null);
    for (const [key, field] of Object.entries(item)) {
      // Errors of libraries hold on to sockets and the like; the failure must arrive all the same.
      const known = numbers.size;
      try {
        fields[key] = value(field);
      } catch {
        for (const [met, number] of numbers) if (number >= known) numbers.delete(met);
      }
    }
    return ['Error', errorClasses.findIndex((errorClass) => item instanceof errorClass), hidden, fields];
  }

  return value(root);
}

export function decode(root: Encoded, resolve?: Resolve): unknown {
  const objects: object[] = [];
  let depth = 0;

  function met<Item extends object>(item: Item): Item {
    objects.push(item);
    return item;
  }

  function fill(target: object, members: Encoded | undefined, enumerable = true): object {
    for (const [key, member] of Object.entries(members as Record<string, Encoded>)) {
      // Assigning is faster, but a member named "__proto__" must stay a member.
      if (enumerable && !(key in target)) (target as Record<string, unknown>)[key] = value(member);
      else Object.defineProperty(target, key, { value: value(member), enumerable, writable: true, configurable: true });
    }
    return target;
  }

  function value(item: Encoded): unknown {
    if (typeof item !== 'object' || item === null) return item;
    if (++depth > deepestNesting) throw new RangeError('The value is nested too deeply');
    const decoded = nested(item);
    depth--;
    return decoded;
  }

  function nested(item: Extract<Encoded, object>): unknown {
    if (!Array.isArray(item)) return fill(met({}), item);

    const [mark, first, second, third] = item;
    switch (mark) {
      case 'undefined':
        return undefined;
      case 'number':
        return Number(first);
      case 'bigint':
        return BigInt(first as string);
      case 'again':
        return objects[Number(first)];
      case 'reference':
        return resolve?.(first as Encoded);
      case 'Date':
        return met(new Date(Number(first)));
      case 'RegExp':
        return met(new RegExp(first as string, second as string));
      case 'ArrayBuffer':
        return met(fromBase64(first as string));
      case 'view':
        return met(new (viewClasses[first as string] ?? Uint8Array)(fromBase64(second as string)));
      case 'Error':
        return fill(fill(met(new (errorClasses[Number(first)] ?? Error)()), second, false), third);
      case 'Array': {
        const list = met<unknown[]>([]);
        for (const member of first as Encoded[]) list.push(value(member));
        return list;
      }
      case 'Set': {
        const set = met(new Set());
        for (const member of first as Encoded[]) set.add(value(member));
        return set;
      }
      case 'Map': {
        const map = met(new Map());
        for (const [key, member] of first as [Encoded, Encoded][]) map.set(value(key), value(member));
        return map;
      }
      default:
        throw new TypeError('Not an encoded value');
    }
  }

  return value(root);
}

/** For what another runtime has encoded, which may know more, such as newer regular expressions. */
export function tryDecode<Value extends object>(root: Encoded): Value | undefined {
  try {
    return decode(root) as Value;
  } catch {
    return undefined;
  }
}

/** How a call ended. */
export type Outcome = { value: Encoded } | { error: Encoded };

export function failure(error: unknown): Outcome {
  try {
    return { error: encode(error) };
  } catch (uncopyable) {
    return { error: encode(uncopyable) };
  }
}

/** Gives the value, or throws the error. */
export function unwrap(outcome: Outcome, resolve?: Resolve): unknown {
  if ('error' in outcome) throw decode(outcome.error);
  return decode(outcome.value, resolve);
}
