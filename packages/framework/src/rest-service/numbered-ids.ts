import type { Replacer } from '../transfer/transfer';

/** Makes a text of an id or a code: `textOf('goalId', 7)`. The service that has numbered it gets it back as it came. */
export type IdToString = (name: string, value: string | number) => string;

/** Of a list, the name of each. */
const singular = (name: string) => name.replace(/s$/, '');

/** A bare list has no name. */
const isId = (name: string) => /^((id|pk|key)s?)?$|(Id|ID|Pk|PK|Key)s?$/.test(name);
const kindOf = (name: string) => /(id|pk|key)s?$/i.exec(name)?.[1]?.toLowerCase();

/**
 * Of what people go by, at authorities and other sites, too, such as `displayId`. Users type it, and no record has it for its id: only
 * where it came as a number itself does it go back as one.
 */
const isTyped = (name: string) => /display|linkedin|^tax(payer)?ids?$/i.test(name);

/**
 * What one service has sent as numbers, while whoever calls has texts. It may refuse these. A text that a user has written stays one,
 * also where it consists of digits.
 */
export class NumberedIds {
  /** Those that came as numbers, each with the names under which it did. */
  private readonly numbers = new Map<string, Set<string>>();
  /** Names under which texts of digits have come, such as that of an employee’s own number. */
  private readonly texts = new Set<string>();
  /** Ids that came as texts. A hold may be the number 3, where somebody goes by the text "3". */
  private readonly written = new Set<string>();

  readonly textOf: IdToString = (name, value) => {
    const text = `${value}`;
    if (typeof value === 'number') this.numbers.set(text, (this.numbers.get(text) ?? new Set()).add(name));
    else if (/^\d+$/.test(value)) {
      this.texts.add(singular(name));
      if (isId(name) && !isTyped(name)) this.written.add(value);
    }
    return text;
  };

  /** For what is sent, if there is anything to turn back. */
  get replacer(): Replacer | undefined {
    if (this.numbers.size === 0) return undefined;
    const { asItCame } = this;
    return function (key, value) {
      const name = key === 'value' ? nameOfValue(this) : key;
      // Those of a list have only its name.
      return Array.isArray(value) ? value.map((one) => asItCame(name, one)) : asItCame(name, value);
    };
  }

  /** An id often has a longer name where another record points to it: `goalId` for the `id` of a goal. */
  private readonly asItCame = (name: string, value: unknown): unknown => {
    const names = typeof value === 'string' && this.numbers.get(value);
    if (!names) return value;
    const isNumbered = () => !this.written.has(`${value}`) || [...names].some((one) => kindOf(one) === kindOf(name));
    const isOurs = isId(name) && !isTyped(name) && !this.texts.has(singular(name)) && isNumbered();
    return names.has(name) || isOurs ? Number(value) : value;
  };
}

/** Of a change as `{ op, path: '/goals/0/locationId', value }`, or an attribute as `{ name: 'locationId', value }`. */
function nameOfValue({ path, name }: { path?: unknown; name?: unknown }): string {
  if (typeof path === 'string') return path.split('/').findLast((part) => /[a-z]/i.test(part)) ?? 'value';
  return typeof name === 'string' ? name : 'value';
}

/** Of all services, by where the registry has them: what one table of calls reads, another one may change, unless it has ids of its own. */
export class NumberedIdsByService {
  private readonly all = new Map<unknown, NumberedIds>();

  of(entry: unknown): NumberedIds {
    const ids = this.all.get(entry) ?? new NumberedIds();
    this.all.set(entry, ids);
    return ids;
  }
}
