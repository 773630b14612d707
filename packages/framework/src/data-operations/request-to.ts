import type { DataDefinition, DataRequest } from '@vandrel/core/data';
import { IllegalArgumentError } from '../errors/errors';
import { dataLayer } from '../transfer/transfer';

const isAbsent = (value: unknown) => value === undefined || value === null;

/** A request to an address, with placeholders such as `/companies/:caid` where there are parameters. Absent ones are left out. */
export function requestTo(address: string, params?: Record<string, any>, definition: DataDefinition = {}): DataRequest {
  const url = params ? withoutAbsent(address, params) : address;
  const given = Object.fromEntries(Object.entries(params ?? {}).filter(([, value]) => !isAbsent(value)));
  return dataLayer.createRequest({ ...definition, ...(URL.canParse(url) ? { url } : { path: url }) }, given);
}

/** In a query the place of an absent value stays empty; a path without it would lead somewhere else. */
function withoutAbsent(address: string, params: Record<string, any>): string {
  const [path = '', ...query] = address.split(/(?=\?)/);
  const fill = (text: string, fillIn: (name: string) => string) =>
    text.replace(/:([A-Za-z_$][\w$]*)/g, (token, name: string, at: number) => {
      // A colon within a word, as in `sort=name:asc`, is text unless there is a parameter of that name.
      const isPlaceholder = Object.hasOwn(params, name) || /(^|[/=:])$/.test(text.slice(0, at));
      return isPlaceholder && isAbsent(params[name]) ? fillIn(name) : token;
    });
  const refuse = (name: string) => {
    throw new IllegalArgumentError(`The address needs a value for "${name}".`);
  };
  return fill(path, refuse) + fill(query.join(''), () => '');
}
