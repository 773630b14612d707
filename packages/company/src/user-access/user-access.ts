import { done, optionalRecord } from '@vandrel/framework/answers';
import { BaseDTO, contract } from '@vandrel/framework/contracts';
import { DataError, isRefusal } from '@vandrel/framework/errors';
import { remoteOperation, restService } from '@vandrel/framework/rest-service';
import { isEqual } from 'es-toolkit';
import { accessRefusalOf } from './refusals';

export { accessAnalytics } from './access-analytics';
export { type AccessRefusal, accessRefusalOf, companyIdPattern, isCompanyId, withoutBlanks } from './refusals';
export { transactionSummary } from './transaction-summary';

/** A code says why the request was refused; one that was taken has an id, unless its answer was lost at first. */
export interface AccessReply {
  responseCode?: string;
  changeRequestId?: string;
}

/** What only the firm's staff tell, who ask on behalf of a company. */
export interface OnBehalf {
  /** One of `securityRoles`. */
  requestedRoleId: string;
  /** Who there has asked for it. */
  requestingClientContactName: string;
  /** Where it is kept that they were who they said. */
  requestingVerificationFileLocation?: string;
}

interface AccessRequest extends Partial<OnBehalf> {
  companyId: string;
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

/** What each request to the newer service is. */
const Request = contract('com.vandrel.userAccess.dto.Request', BaseDTO, []);
const SessionRequest = contract<AccessSession>('com.vandrel.userAccess.dto.SessionRequest', Request, [
  'branchId',
  'clientId',
  'caid',
  'internalAdvSecVersion',
]);

const destination = '/legacyuseraccess-rem/do/json/userRemote';
const plain = {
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
      plain,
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
      plain,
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

/** Requests for access to a company, which somebody there decides on. */
export class UserAccessService {
  static readonly registeredName = 'UserAccessService';
  /** May have arrived: its answer was lost. */
  private inDoubt: AccessRequest | undefined;

  async requestAccess(
    companyId: string,
    guid: string,
    message: string,
    ldapType: string | undefined,
    onBehalf?: OnBehalf,
  ): Promise<AccessReply> {
    const request = { companyId, guid, message, ldapType, ...onBehalf };
    const isRepeated = isEqual(request, this.inDoubt);
    try {
      const reply = await calls.request({}, request);
      // A page to sign in, say, has taken no request.
      if (!reply?.responseCode && !reply?.changeRequestId) throw new DataError('The service has not said what has become of the request.');
      this.inDoubt = undefined;
      // It is this very request that is there already.
      return isRepeated && accessRefusalOf(reply.responseCode ?? '') === 'requested' ? {} : reply;
    } catch (error) {
      if (!isRefusal(error)) this.inDoubt = request;
      throw error;
    }
  }

  /** Whether the firm's own administrators may decide. It rejects for a company that nobody knows. */
  async canInternalAdminApprove(companyId: string): Promise<boolean> {
    const answer = await calls.canInternalAdminApprove({}, { companyId });
    return `${answer?.canApprove}`.toLowerCase() === 'true';
  }

  /** For whoever manages the users of a client: the service keeps which one that is. */
  async openSession(session: AccessSession): Promise<void> {
    await calls.createSession({}, session);
  }
}
