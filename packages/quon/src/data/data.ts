import type { DataRequest, DataResponse } from '@vandrel/core/data';
import * as core from '@vandrel/core/data';
import * as wrappers from '@vandrel/core/data-wrappers';
import { dataLayer, proxy } from '@vandrel/framework/transfer';

/** The data layer of the page, and the functions to create another one. */
export const data = {
  ...core,
  ...dataLayer,
  proxy,
  utils: { tokenize: core.tokenize, ...wrappers },
  /**
   * Resolves with the body of the response, or with the whole response if the request sets
   * `ignore.unwrap`.
   */
  rest: restWith(false) as {
    <T = any>(request: DataRequest & { ignore: { unwrap: true } }): Promise<DataResponse<T>>;
    <T = any>(request: DataRequest): Promise<T>;
  },
};

/**
 * Like `data`, but `rest` resolves with the whole response (`data`, `status`, `meta`), unless the
 * request asks for the body.
 */
export const myData = {
  ...data,
  rest: restWith(true) as <T = any>(request: DataRequest) => Promise<DataResponse<T>>,
};

function restWith(unwrap: boolean) {
  return async (request: DataRequest): Promise<unknown> => {
    const answer = await dataLayer.fetch(request);
    return (request.ignore?.unwrap ?? unwrap) ? answer : answer.data;
  };
}
