import type { DataResponse } from '@vandrel/core/data';
import type { ChangeNames } from '../eventing/eventing';
import type { MeasureRecord } from '../measured/measured';
import type { WindowTarget } from '../open-outside/open-outside';
import type { Replacer } from '../transfer/transfer';

type Params = Record<string, any>;
type Headers = Record<string, string | undefined>;

export interface OperationSettings {
  /** While the request runs, `ProgressService` lists it as loading under this id. */
  id?: string;
  /** A header with the value undefined isn't sent, even if it has a default. */
  headers?: Headers;
  withCredentials?: boolean;
  timeout?: number;
  /**
   * The request is completed even if the user leaves the page. Only for small bodies, because
   * browsers limit their total size.
   */
  keepalive?: boolean;
  /**
   * Caches the response, and shares one request between callers at the same time. A number is the
   * time in milliseconds; `true` means as long as the page is open. `true` applies only to GET
   * requests: other requests that only read need a number.
   */
  cache?: boolean | number;
  /** The changes that make the cached responses outdated. */
  follows?: ChangeNames;
  /** Reports under this name how long the service takes. Cached responses aren't measured. */
  measure?: readonly [name: string, record: MeasureRecord<DataResponse>];
  /**
   * The change that this request makes. Everything that `follows` it reloads after each call. This
   * includes failed calls, because the service may have made the change and only its response was
   * lost.
   */
  tells?: string;
  responseType?: 'json' | 'text' | 'arraybuffer' | 'blob';
  /** Called for each request. Returns the replacer for the JSON of the body. */
  replacer?(): Replacer | undefined;
  /** How often to retry after a temporary failure: no connection, 408, 429 or 5xx. */
  retryCount?: number;
  /**
   * True if the request saves, deletes or submits something of the company. It is then only sent
   * once the company is open for the user. Never set it for reads.
   */
  changesClient?: boolean;
  /**
   * The request fails at once if the session has ended. All other requests wait until the user has
   * signed in again, and are then repeated.
   */
  isOutsideSession?: boolean;
  /**
   * `skipDecode` returns the records as they were sent instead of contracts. `undefValue` replaces
   * missing values.
   */
  objectMapperOpts?: { skipDecode?: boolean; undefValue?: null };
  transformDecodedResponse?(data: any): any;
}

/**
 * Placeholders in the address, such as `:caid`, are filled from the parameters. The other
 * parameters become the query.
 */
export interface RestDefinition extends OperationSettings {
  callType: 'rest';
  method: string;
  url: string;
  baseUrl?: string;
}

export interface RemoteDefinition extends OperationSettings {
  callType: 'remote';
  /** The address of the services, which ends in "do/json/". */
  baseUrl: string;
  destination: string;
  operation: string;
  /**
   * Returns one parameter of the operation, or an array of all parameters. Without it, the body is
   * the parameter.
   */
  generateOperationParams?(params: any, data: any): unknown;
}

export type HttpDefinition = OperationSettings & { callType: 'http'; method?: string } & (
    | {
        generateHttpOptions(
          params: any,
          data: any,
        ): { url: string; method?: string; headers?: Headers };
      }
    | { url: string }
  );

export interface FunctionDefinition extends OperationSettings {
  callType: 'function';
  invoke(params: any, data: any): unknown;
}

export interface FileOpenDefinition extends OperationSettings {
  callType: 'fileOpen';
  url: string;
  target?: WindowTarget;
  /**
   * Returns the file name with its extension. Needed if the address doesn't contain it, because
   * phones open the file under this name.
   */
  name?(params: any): string;
}

export type DataOperationDefinition =
  RestDefinition | RemoteDefinition | HttpDefinition | FunctionDefinition | FileOpenDefinition;

export interface OperationResponse<T = any> {
  status: number;
  data: T;
  /** The headers of the response, with names in lower case. */
  metadata: Record<string, string>;
}

export type DataOperation<T = any> = (
  params?: Params,
  body?: unknown,
  headers?: Headers,
) => Promise<OperationResponse<T>>;
