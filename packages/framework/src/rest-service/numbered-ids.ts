import type { Replacer } from '../transfer/transfer';

/**
 * Turns an id or a code into a string: `textOf('goalId', 7)`. If the service has sent a number, it
 * gets back a number.
 */
export type IdToString = (name: string, value: string | number) => string;

/** Returns the name of a single item, for the name of a list. */
const singular = (name: string) => name.replace(/s$/, '');

/**
 * Returns whether a property contains ids. The items of a list without a name have an empty name.
 */
const isId = (name: string) => /^((id|pk|key)s?)?$|(Id|ID|Pk|PK|Key)s?$/.test(name);
const kindOf = (name: string) => /(id|pk|key)s?$/i.exec(name)?.[1]?.toLowerCase();

/**
 * Returns whether users type this value, such as `displayId` or a tax number. Such a value doesn't
 * refer to a record. It is only sent as a number if the service has sent this property as a number.
 */
const isTyped = (name: string) => /display|linkedin|^tax(payer)?ids?$/i.test(name);

/**
 * Remembers which ids a service has sent as numbers, because the portal uses strings for all ids.
 * The service may refuse strings, so these ids are sent back as numbers. A text that a user has
 * entered stays a string, even if it only has digits.
 */
export class NumberedIds {
  /** The ids that were sent as numbers, with the names of the properties that contained them. */
  private readonly numbers = new Map<string, Set<string>>();
  /** The names of properties that contained strings of digits, such as an employee number. */
  private readonly texts = new Set<string>();
  /**
   * The ids that were sent as strings. The same id can be a number for one kind of record, and a
   * string for another.
   */
  private readonly sentAsText = new Set<string>();

  readonly textOf: IdToString = (name, value) => {
    const text = `${value}`;
    if (typeof value === 'number') {
      const names = this.numbers.get(text) ?? new Set<string>();
      this.numbers.set(text, names.add(name));
    } else if (/^\d+$/.test(value)) {
      this.texts.add(singular(name));
      if (isId(name) && !isTyped(name)) this.sentAsText.add(value);
    }
    return text;
  };

  /**
   * Turns ids back into numbers before a request is sent. Undefined if the service has sent no
   * numbers.
   */
  get replacer(): Replacer | undefined {
    if (this.numbers.size === 0) return undefined;
    const { inOriginalType } = this;
    return function (key, value) {
      const name = key === 'value' ? nameOfValue(this) : key;
      // The items of a list have the name of the list.
      return Array.isArray(value)
        ? value.map((one) => inOriginalType(name, one))
        : inOriginalType(name, value);
    };
  }

  /**
   * Returns the id in its original type. Other records often refer to an id by a longer name, such
   * as `goalId` for the `id` of a goal.
   */
  private readonly inOriginalType = (name: string, value: unknown): unknown => {
    const names = typeof value === 'string' && this.numbers.get(value);
    if (!names) return value;
    const isNumbered = () =>
      !this.sentAsText.has(`${value}`) || [...names].some((one) => kindOf(one) === kindOf(name));
    const isOurs = isId(name) && !isTyped(name) && !this.texts.has(singular(name)) && isNumbered();
    return names.has(name) || isOurs ? Number(value) : value;
  };
}

/**
 * Returns the name of the property that a change is about. The change looks like `{ op, path:
 * '/goals/0/locationId', value }` or `{ name: 'locationId', value }`.
 */
function nameOfValue({ path, name }: { path?: unknown; name?: unknown }): string {
  if (typeof path === 'string')
    return path.split('/').findLast((part) => /[a-z]/i.test(part)) ?? 'value';
  return typeof name === 'string' ? name : 'value';
}

/**
 * The numbered ids of all services, by their registry keys. Ids that one `restService` has read can
 * be sent by another one with the same key, unless that has `hasOwnIds`.
 */
export class NumberedIdsByService {
  private readonly all = new Map<unknown, NumberedIds>();

  of(entry: unknown): NumberedIds {
    const ids = this.all.get(entry) ?? new NumberedIds();
    this.all.set(entry, ids);
    return ids;
  }
}
