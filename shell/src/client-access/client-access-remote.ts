import { BaseDTO, contract } from '@vandrel/framework/contracts';
import type { DataOperationDefinition } from '@vandrel/framework/data-operations';
import { serviceBase } from '@vandrel/framework/page';

const dto = 'com.vandrel.qel.common.client.access.dto';

interface ClientInfoId {
  client: string;
}
interface ClientAccessRequest {
  QELCaid: ClientInfoId;
  sessionStealing?: boolean;
  userId: string;
  userSessionId?: string;
  skipOpenClient: boolean;
  skipCloseClient: boolean;
}
export interface ClientAccessResponse {
  QELCaid?: ClientInfoId | null;
  userData?: { userLoginName: string; userSessionId: string } | null;
  accessSessionOpen?: boolean;
  userAccessSameClient?: boolean;
}

export const ClientInfoId = contract<ClientInfoId>(`${dto}.ClientInfoId`, BaseDTO, ['client']);
const ClientAccessRequest = contract<ClientAccessRequest>(`${dto}.ClientAccessRequest`, BaseDTO, [
  'QELCaid',
  'sessionStealing',
  'userId',
  'userSessionId',
  'skipOpenClient',
  'skipCloseClient',
]);

type Request = { clientId: string } & Pick<
  ClientAccessRequest,
  'userId' | 'sessionStealing' | 'userSessionId'
>;

const requestOf = (_params: unknown, { clientId, ...fields }: Request) =>
  Object.assign(new ClientAccessRequest(), {
    QELCaid: Object.assign(new ClientInfoId(), { client: clientId }),
    ...fields,
    skipOpenClient: false,
    skipCloseClient: false,
  });

/** The time limit in milliseconds. Changes of the client wait for this request. */
const timeout = 20_000;

const operation = (name: string) =>
  ({
    callType: 'remote',
    operation: name,
    destination: 'clientAccessRemote',
    baseUrl: `${serviceBase('tovlik.landing.remote.url')}/landing_remote/do/json/`,
    timeout,
    // The request doesn't wait for a new sign-in, because the sign-in waits until the client is
    // open again.
    isOutsideSession: true,
    generateOperationParams: requestOf,
  }) as const satisfies DataOperationDefinition;

export const openClientDod = () => ({ ...operation('openClient'), retryCount: 2 });
/** `keepalive` completes the request even if the user closes the tab. */
export const closeClientDod = () => ({ ...operation('closeClient'), keepalive: true });
