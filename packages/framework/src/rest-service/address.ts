/**
 * What may stand in an address. A list is one value, its elements joined by commas. Only where a query has it with a question mark,
 * `caid=:caids?`, each element is a parameter of its own.
 */
export type Value = string | number | boolean | readonly (string | number)[];

/** What an address asks for: `/payees/:payPeriodId?client=ca::clientId&page=:page?` needs two values, and takes a third. */
export type AddressParams<Address extends string> = string extends Address
  ? Record<string, Value | undefined>
  : { [Name in Needed<Address>]: Value } & { [Name in Optional<Address>]?: Value };

type Needed<Address> = Address extends `${infer Path}?${infer Query}` ? Names<Path> | NeededIn<Pairs<Query>> : Names<Address>;
type Optional<Address> = Address extends `${string}?${infer Query}` ? OptionalIn<Pairs<Query>> : never;
type Pairs<Query> = Query extends `${infer Pair}&${infer Others}` ? Pair | Pairs<Others> : Query;
type NeededIn<Pair> = Pair extends `${string}=:${string}?` ? never : Names<Pair>;
type OptionalIn<Pair> = Pair extends `${string}=:${infer Name}?` ? Name : never;

/** A colon within a word, as in `sort=name:asc`, is text, and so is the first of two. */
type Names<Text> = Text extends `${infer Before}:${infer After}`
  ? (Before extends '' | `${string}${'/' | '='}` ? Word<After> : never) | Names<After>
  : never;
type Word<Text, Read extends string = ''> = Text extends `${infer Letter}${infer Others}`
  ? IsInWord<Letter> extends true
    ? Word<Others, `${Read}${Letter}`>
    : Found<Read>
  : Found<Read>;
type IsInWord<Letter extends string> = Letter extends `${number}` | '_' | '$'
  ? true
  : Uppercase<Letter> extends Lowercase<Letter>
    ? false
    : true;
type Found<Name> = Name extends '' ? never : Name;

/** The address as the data operations know it, and the parameters of its query that may be missing, by the values they take. */
export function readAddress(address: string): { url: string; optional: Readonly<Record<string, string>> } {
  const [path = '', ...rest] = address.split('?');
  const optional: Record<string, string> = {};
  const needed = rest
    .join('?')
    .split('&')
    .filter((pair) => {
      const [, parameter, value] = /^(.+)=:([\w$]+)\?$/.exec(pair) ?? [];
      if (value) optional[value] = parameter!;
      return pair !== '' && !value;
    });
  return { url: needed.length > 0 ? `${path}?${needed.join('&')}` : path, optional };
}
