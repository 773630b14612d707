import type { DataRequest, DataResponse } from '@vandrel/core/data';
import * as core from '@vandrel/core/data';
import * as wrappers from '@vandrel/core/data-wrappers';
import { dataLayer, proxy } from '@vandrel/framework/transfer';

/** The page's data layer, with what it takes to make one of one's own. */
export const data = {
  ...core,
  ...dataLayer,
  proxy,
  utils: { tokenize: core.tokenize, ...wrappers },
  /** Resolves with the body of the answer, or with the whole answer when the request asks for it. */
  rest: restWith(false) as {
    <T = any>(request: DataRequest & { ignore: { unwrap: true } }): Promise<DataResponse<T>>;
    <T = any>(request: DataRequest): Promise<T>;
  },
};

/** The same, for those who read `data`, `status` or `meta`: the whole answer, unless the request asks for the body. */
export const myData = { ...data, rest: restWith(true) as <T = any>(request: DataRequest) => Promise<DataResponse<T>> };

function restWith(unwrap: boolean) {
  return async (request: DataRequest): Promise<unknown> => {
    const answer = await dataLayer.fetch(request);
    return (request.ignore?.unwrap ?? unwrap) ? answer : answer.data;
  };
}
