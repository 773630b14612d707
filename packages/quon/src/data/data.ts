import { createDataLayer, createProxy, type DataRequest, type DataResponse, tokenize } from '@vandrel/core/data';
import * as wrappers from '@vandrel/core/data-wrappers';
import { dataLayer, proxy } from '@vandrel/framework/transfer';

/** The page's data layer, with what it takes to make one of one's own. */
export const data = {
  ...dataLayer,
  proxy,
  createProxy,
  createDataLayer,
  utils: { tokenize, ...wrappers },
  rest,
};

/** Resolves with the body of the answer, or with the whole answer when the request asks for it. */
function rest<T = any>(request: DataRequest & { ignore: { unwrap: true } }): Promise<DataResponse<T>>;
function rest<T = any>(request: DataRequest): Promise<T>;
async function rest(request: DataRequest): Promise<unknown> {
  const answer = await dataLayer.fetch(request);
  return request.ignore?.unwrap ? answer : answer.data;
}

/** The same, for those who read `data`, `status` or `meta` of every answer. */
export const myData = { ...data, rest: <T = any>(request: DataRequest): Promise<DataResponse<T>> => dataLayer.fetch(request) };
