/**
 * The value of a URL parameter. A list becomes one value with commas. Only with a question mark in
 * the query, as in `caid=:caids?`, each element becomes a separate parameter.
 */
export type Value = string | number | boolean | readonly (string | number)[];

/**
 * The parameters of a URL. `/payees/:payPeriodId?client=ca::clientId&page=:page?` has two required
 * parameters and an optional one.
 */
export type AddressParams<Address extends string> = string extends Address
  ? Record<string, Value | undefined>
  : { [Name in Needed<Address>]: Value } & { [Name in Optional<Address>]?: Value };

type Needed<Address> = Address extends `${infer Path}?${infer Query}`
  ? Names<Path> | NeededIn<Pairs<Query>>
  : Names<Address>;
type Optional<Address> = Address extends `${string}?${infer Query}`
  ? OptionalIn<Pairs<Query>>
  : never;
type Pairs<Query> = Query extends `${infer Pair}&${infer Others}` ? Pair | Pairs<Others> : Query;
type NeededIn<Pair> = Pair extends `${string}=:${string}?` ? never : Names<Pair>;
type OptionalIn<Pair> = Pair extends `${string}=:${infer Name}?` ? Name : never;

/**
 * Only a colon at the start of a value marks a parameter. A colon inside a word, as in
 * `sort=name:asc`, is plain text. The same goes for the first of two colons.
 */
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

/**
 * Returns the URL in the format of the data operations. Also returns the optional query parameters,
 * by the names of their values.
 */
export function readAddress(address: string): {
  url: string;
  optional: Readonly<Record<string, string>>;
} {
  const [path = '', ...rest] = address.split('?');
  const optional: Record<string, string> = {};
  const needed: string[] = [];
  for (const pair of rest.join('?').split('&')) {
    const [, parameter, value] = /^(.+)=:([\w$]+)\?$/.exec(pair) ?? [];
    if (value) optional[value] = parameter!;
    else if (pair) needed.push(pair);
  }
  return { url: needed.length > 0 ? `${path}?${needed.join('&')}` : path, optional };
}
