import type { DataResponse } from '@vandrel/core/data';
import type { ChangeNames } from '../eventing/eventing';
import type { MeasureRecord } from '../measured/measured';
import type { WindowTarget } from '../open-outside/open-outside';
import type { Replacer } from '../transfer/transfer';

type Params = Record<string, any>;
type Headers = Record<string, string | undefined>;

export interface OperationSettings {
  /** Also the id of the loading activity. */
  id?: string;
  /** One that is set to undefined goes without its default. */
  headers?: Headers;
  withCredentials?: boolean;
  timeout?: number;
  /** Reaches the service although the page is being left. For small bodies only: browsers limit what may be on its way. */
  keepalive?: boolean;
  /**
   * The same question has the same answer, also while that is under way: for so many milliseconds or, with `true`, for the page's life.
   * Only reads are kept: what isn't a GET says by a time that it is one.
   */
  cache?: boolean | number;
  /** The changes after which what is kept has grown old. */
  follows?: ChangeNames;
  /** Reports under this name how long the service takes; what is kept takes none. */
  measure?: readonly [name: string, record: MeasureRecord<DataResponse>];
  /** The change that it makes: whoever `follows` it loads anew after each call. After a failure, too, since only the answer may be lost. */
  tells?: string;
  responseType?: 'json' | 'text' | 'arraybuffer' | 'blob';
  /** Asked for with each request. */
  replacer?(): Replacer | undefined;
  /** Further attempts after a failure that may pass: no connection, 408, 429 or 5xx. */
  retryCount?: number;
  /** Saves, deletes or submits something of the company: it goes once the company is open for the user. Never for reads. */
  changesClient?: boolean;
  /** Fails at once when the session has ended; any other request waits for the new sign-in, and is then repeated. */
  isOutsideSession?: boolean;
  /** `skipDecode` leaves the records of a reply as they came; `undefValue` stands for the values that it lacks. */
  objectMapperOpts?: { skipDecode?: boolean; undefValue?: null };
  transformDecodedResponse?(data: any): any;
}

/** Colon placeholders of an address are filled from the parameters; those that are left become its query. */
export interface RestDefinition extends OperationSettings {
  callType: 'rest';
  method: string;
  url: string;
  baseUrl?: string;
}

export interface RemoteDefinition extends OperationSettings {
  callType: 'remote';
  /** Ends in "do/json/". */
  baseUrl: string;
  destination: string;
  operation: string;
  /** One parameter of the operation, or a list of all; without it the body is the parameter. */
  generateOperationParams?(params: any, data: any): unknown;
}

export type HttpDefinition = OperationSettings & { callType: 'http'; method?: string } & (
    | { generateHttpOptions(params: any, data: any): { url: string; method?: string; headers?: Headers } }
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
  /** What the file is called, with its ending, where its address doesn't say: phones open it under that name. */
  name?(params: any): string;
}

export type DataOperationDefinition = RestDefinition | RemoteDefinition | HttpDefinition | FunctionDefinition | FileOpenDefinition;

export interface OperationResponse<T = any> {
  status: number;
  data: T;
  /** The answer's headers, names in lower case. */
  metadata: Record<string, string>;
}

export type DataOperation<T = any> = (params?: Params, body?: unknown, headers?: Headers) => Promise<OperationResponse<T>>;
