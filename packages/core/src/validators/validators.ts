import { isPlainObject } from 'es-toolkit';
import { get, has, isEmpty } from 'es-toolkit/compat';
import { type CoreError, type ErrorData, error, rethrow } from '../errors/errors';

/**
 * Resolves if the proposed value is valid, and rejects with a `ValidationError` if not. It never
 * throws. `current` is the value that would be replaced; `source` is the record that contains the
 * proposed value.
 */
export type Validator = (proposed: any, current?: any, source?: any) => Promise<unknown>;

export type ValidationError = CoreError & {
  proposed: any;
  current: any;
  inner?: any[];
  /** The key of the invalid part, if the value is a record. */
  property?: string;
};

/** Returns undefined if the values are valid, or else the data for the error. */
type Check = (
  ...values: Parameters<Validator>
) => ErrorData | undefined | Promise<ErrorData | undefined>;

function validator(message: unknown, check: Check): Validator {
  must(typeof message === 'string', 'An error message must be provided.');
  return async (proposed, current, source) => {
    const wrong = await check(proposed, current, source);
    if (wrong)
      throw error(message as string, { name: 'ValidationError', proposed, current, ...wrong });
  };
}

const test = (message: unknown, conforms: (proposed: any) => boolean, data: ErrorData = {}) =>
  validator(message, (proposed) => (conforms(proposed) ? undefined : data));

export const string = (message: string) => test(message, (value) => typeof value === 'string');

export const number = (message: string) => test(message, (value) => typeof value === 'number');

/** Accepts a `Date`, or its JSON text. */
export const date = (message: string) =>
  test(
    message,
    (value) =>
      value instanceof Date || (typeof value === 'string' && new Date(value).toJSON() === value),
  );

/** Accepts missing and empty values. Numbers and booleans count as empty, too. */
export const empty = (message: string) => test(message, isEmpty);

/** Accepts values from `min` to `max`, including both. A missing limit isn't checked. */
export const range = <T>(min: T | null | undefined, max: T | null | undefined, message: string) =>
  test(message, (value) => (min == null || value >= min) && (max == null || value <= max), {
    min,
    max,
  });

/**
 * Accepts one of the expected values. They are passed one by one or as a list; the last argument is
 * the message.
 */
export function oneOf(...expectedAndMessage: unknown[]): Validator {
  const expected = expectedAndMessage.slice(0, -1).flat();
  const validate = test(expectedAndMessage.at(-1), (value) => expected.includes(value));
  must(expected.length > 0, 'A non-empty array of expected values must be provided.');
  return validate;
}

export function matches(pattern: RegExp, message: string): Validator {
  // Uses `search`, because `test` of a regular expression with the "g" flag continues after its
  // last match.
  const validate = test(message, (value) => String(value).search(pattern) >= 0);
  must(pattern instanceof RegExp, 'A regular expression must be provided.');
  return validate;
}

export function instanceOf(
  type: abstract new (...args: any[]) => unknown,
  message: string,
): Validator {
  const validate = test(message, (value) => value instanceof type);
  must(typeof type === 'function', 'A class type must be provided.');
  return validate;
}

export function not(inner: Validator, message: string): Validator {
  const validate = validator(message, async (...values) => {
    try {
      await inner(...values);
    } catch {
      return undefined;
    }
    return {};
  });
  must(typeof inner === 'function', 'A validator function must be provided.');
  return validate;
}

/**
 * Accepts a value that at least one validator accepts. Validators are passed one by one or as a
 * list; the last argument is the message.
 */
export const some = (...validatorsAndMessage: Combined) =>
  combine(validatorsAndMessage, (count) => ({ minimum: count, maximum: count }));

/**
 * Accepts a value that all validators accept. Takes the same arguments as `some`. It rejects with
 * the first error, without waiting for the others.
 */
export const every = (...validatorsAndMessage: Combined) =>
  combine(validatorsAndMessage, () => ({ minimum: 1, maximum: 1 }));

type Combined = (Validator | string | (Validator | string)[])[];

function combine(
  validatorsAndMessage: Combined,
  limitsFor: (count: number) => { minimum: number; maximum: number },
): Validator {
  const given = validatorsAndMessage.flat();
  const validators = given.slice(0, -1) as Validator[];
  const { minimum, maximum } = limitsFor(validators.length);
  const validate = validator(given.at(-1), (...values) => {
    const results = validators.map(async (part) => part(...values));
    return failures(results, minimum, maximum);
  });
  must(
    validators.every((part) => typeof part === 'function'),
    'A non-validator was provided.',
  );
  return validate;
}

/**
 * Accepts a list if all its items are valid. The arguments are the message and an optional
 * validator for the items, in any order.
 */
export function array(...messageAndItem: (string | Validator)[]): Validator {
  const item = messageAndItem.find((argument) => typeof argument === 'function');
  return validator(
    messageAndItem.find((argument) => typeof argument === 'string'),
    (list) => (Array.isArray(list) ? failures(list.map(async (value) => item?.(value))) : {}),
  );
}

/**
 * Accepts a plain object that has all keys of the schema with valid values. Other keys are allowed.
 */
export function object(schema: Record<string, Validator>, message: string): Validator {
  const validate = validator(message, (record, current) => {
    if (!isPlainObject(record) || !Object.keys(schema).every((key) => Object.hasOwn(record, key)))
      return {};
    return failures(
      Object.entries(record).map(async ([key, value]) => {
        const part: unknown = has(schema, key) && get(schema, key);
        try {
          if (typeof part === 'function') await part(value, get(current, key), record);
        } catch (failure) {
          rethrow({ property: key })(failure);
        }
      }),
    );
  });
  must(
    isPlainObject(schema) && Object.values(schema).every((part) => typeof part === 'function'),
    'Schema must be an object whose values are Validator functions.',
  );
  return validate;
}

const failures = (...parts: Parameters<typeof aggregatePromise>) =>
  aggregatePromise(...parts).then(
    () => undefined,
    (inner) => ({ inner }),
  );

/**
 * Rejects with the list of reasons when `maximum` promises have rejected, or when all have settled
 * and at least `minimum` have rejected.
 */
export function aggregatePromise(
  promises: Promise<unknown>[],
  minimum = 1,
  maximum = promises.length,
): Promise<void> {
  return new Promise((resolve, reject) => {
    const reasons: unknown[] = [];
    const watched = promises.map((promise) =>
      promise.catch((reason) => {
        reasons.push(reason);
        if (reasons.length >= maximum) reject([...reasons]);
      }),
    );
    Promise.all(watched).then(() => (reasons.length >= minimum ? reject(reasons) : resolve()));
  });
}

function must(condition: boolean, message: string) {
  if (!condition) throw error(message);
}
