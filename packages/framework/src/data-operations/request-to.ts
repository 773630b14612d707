import type { DataDefinition, DataRequest } from '@vandrel/core/data';
import { isNil, isNotNil, pickBy } from 'es-toolkit';
import { IllegalArgumentError } from '../errors/errors';
import { dataLayer } from '../transfer/transfer';

/**
 * Creates a request. Placeholders in the address, such as `/companies/:caid`, are filled if there
 * are parameters. Parameters without a value are left out.
 */
export function requestTo(
  address: string,
  params?: Record<string, any>,
  definition: DataDefinition = {},
): DataRequest {
  const url = params ? withoutAbsent(address, params) : address;
  return dataLayer.createRequest(
    { ...definition, ...(URL.canParse(url) ? { url } : { path: url }) },
    pickBy(params ?? {}, isNotNil),
  );
}

/**
 * Handles placeholders without a value. In the query they become empty. In the path they throw,
 * because the address would be that of something else.
 */
function withoutAbsent(address: string, params: Record<string, any>): string {
  const [path = '', ...query] = address.split(/(?=\?)/);
  const fill = (text: string, fillIn: (name: string) => string) =>
    text.replace(/:([A-Za-z_$][\w$]*)/g, (token, name: string, at: number) => {
      // A colon within a word, as in `sort=name:asc`, is plain text unless there is a parameter
      // with that name.
      const isPlaceholder = Object.hasOwn(params, name) || /(^|[/=:])$/.test(text.slice(0, at));
      return isPlaceholder && isNil(params[name]) ? fillIn(name) : token;
    });
  const refuse = (name: string) => {
    throw new IllegalArgumentError(`The address needs a value for "${name}".`);
  };
  return fill(path, refuse) + fill(query.join(''), () => '');
}
