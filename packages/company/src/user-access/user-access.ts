import { done, optionalRecord } from '@vandrel/framework/answers';
import { BaseDTO, contract } from '@vandrel/framework/contracts';
import { DataError, isRefusal } from '@vandrel/framework/errors';
import { remoteOperation, restService } from '@vandrel/framework/rest-service';
import { isEqual } from 'es-toolkit';
import { accessRefusalOf } from './refusals';

export { accessAnalytics } from './access-analytics';
export {
  type AccessRefusal,
  accessRefusalOf,
  companyIdPattern,
  isCompanyId,
  withoutBlanks,
} from './refusals';
export { transactionSummary } from './transaction-summary';

/**
 * `responseCode` tells why the request was refused. An accepted request has a `changeRequestId`,
 * unless the first response was lost.
 */
export interface AccessReply {
  responseCode?: string;
  changeRequestId?: string;
}

/** Additional data if the firm's staff request access for somebody else. */
interface OnBehalf {
  /** One of `securityRoles`. */
  requestedRoleId: string;
  /** The person at the company who has asked for it. */
  requestingClientContactName: string;
  /** Where the proof of that person's identity is stored. */
  requestingVerificationFileLocation?: string;
}

interface AccessRequest extends Partial<OnBehalf> {
  companyId: string;
  /** The guid of the user. */
  guid: string;
  ldapType: string | undefined;
  message: string;
}
export interface AccessSession {
  branchId: string;
  clientId: string;
  caid: string;
  internalAdvSecVersion: string;
}

/** The base class of all requests to the newer service. */
const Request = contract('com.vandrel.userAccess.dto.Request', BaseDTO, []);
const SessionRequest = contract<AccessSession>(
  'com.vandrel.userAccess.dto.SessionRequest',
  Request,
  ['branchId', 'clientId', 'caid', 'internalAdvSecVersion'],
);

const destination = '/legacyuseraccess-rem/do/json/userRemote';
const requestOptions = {
  headers: { 'Content-Type': 'application/json; charset=UTF-8' },
  objectMapperOpts: { skipDecode: true },
};

const calls = restService('tovlik.useraccess.remote.url', {
  request: optionalRecord(
    remoteOperation<AccessReply, AccessRequest>()(
      `${destination}/saveChangeRequestForUser`,
      (_: object, { companyId, guid, ldapType, message, ...onBehalf }) => ({
        clientAccountNbr: companyId,
        ssoGuid: guid,
        ldapType,
        changeType: 'CLIENT_ACCESS',
        comment: message,
        submitterSsoGuid: guid,
        submitterLdapType: ldapType,
        ...onBehalf,
        ns: 'com.vandrel.userAccess.dto.approvals.SaveChangeRequestForUserRequest',
      }),
      requestOptions,
    ),
  ),
  canInternalAdminApprove: optionalRecord(
    remoteOperation<{ canApprove?: string | boolean }, { companyId: string }>()(
      `${destination}/canInternalAdminApprove`,
      (_: object, { companyId }) => ({
        caid: '',
        clientAccountNbr: companyId,
        ns: 'com.vandrel.landing.application.dto.CanInternalAdminApproveRequest',
      }),
      requestOptions,
    ),
  ),
  createSession: done(
    remoteOperation<unknown, AccessSession>()(
      '/useraccess-rem/do/json/userAccessBaseRemote/createSession',
      (_: object, { branchId, clientId, caid, internalAdvSecVersion }) =>
        Object.assign(new SessionRequest(), { branchId, clientId, caid, internalAdvSecVersion }),
    ),
  ),
});

/** Sends requests for access to a company. An administrator of the company decides on them. */
export class UserAccessService {
  static readonly registeredName = 'UserAccessService';
  /** A request whose response was lost. The service may have received it. */
  private unansweredRequest: AccessRequest | undefined;

  async requestAccess(request: AccessRequest): Promise<AccessReply> {
    const isRepeated = isEqual(request, this.unansweredRequest);
    try {
      const reply = await calls.request({}, request);
      // Without an id or a code, this isn't a valid response. It may be a sign-in page.
      if (!reply?.responseCode && !reply?.changeRequestId)
        throw new DataError('The service has not said what has become of the request.');
      this.unansweredRequest = undefined;
      // The service reports the user's own first request as a duplicate, so this counts as a
      // success.
      const isDuplicate = accessRefusalOf(reply.responseCode ?? '') === 'requested';
      return isRepeated && isDuplicate ? {} : reply;
    } catch (error) {
      if (!isRefusal(error)) this.unansweredRequest = request;
      throw error;
    }
  }

  /**
   * Returns whether the firm's own administrators can decide on the request. Rejects if the company
   * doesn't exist.
   */
  async canInternalAdminApprove(companyId: string): Promise<boolean> {
    const answer = await calls.canInternalAdminApprove({}, { companyId });
    return `${answer?.canApprove}`.toLowerCase() === 'true';
  }

  /**
   * Tells the service which client the user works on. Needed before managing the client's users.
   */
  async openSession(session: AccessSession): Promise<void> {
    await calls.createSession({}, session);
  }
}
