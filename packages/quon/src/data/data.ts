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
  rest: restWith({ unwrapsByDefault: true }) as {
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
  rest: restWith({ unwrapsByDefault: false }) as <T = any>(
    request: DataRequest,
  ) => Promise<DataResponse<T>>,
};

function restWith({ unwrapsByDefault }: { unwrapsByDefault: boolean }) {
  return async (request: DataRequest): Promise<unknown> => {
    const response = await dataLayer.fetch(request);
    const isWholeResponse = request.ignore?.unwrap ?? !unwrapsByDefault;
    return isWholeResponse ? response : response.data;
  };
}
