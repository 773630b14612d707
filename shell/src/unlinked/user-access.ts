import { dataOperationFactory } from '@vandrel/framework/data-operations';
import { serviceBase } from '@vandrel/framework/page';

/** A code says why the request was refused; one that was taken has an id. */
export interface AccessReply {
  responseCode?: string;
  changeRequestId?: string;
}

/** Requests for access to a company, which somebody there decides on. */
export class UserAccessService {
  static readonly registeredName = 'UserAccessService';
  constructor(
    private readonly save = dataOperationFactory<AccessReply | null>({
      callType: 'remote',
      baseUrl: `${serviceBase('tovlik.useraccess.remote.url')}/legacyuseraccess-rem/do/json/`,
      destination: 'userRemote',
      operation: 'saveChangeRequestForUser',
      headers: { 'Content-Type': 'application/json; charset=UTF-8' },
      objectMapperOpts: { skipDecode: true },
    }),
  ) {}

  async requestAccess(companyId: string, guid: string, message: string, ldapType: string | undefined): Promise<AccessReply> {
    const { data } = await this.save(
      {},
      {
        clientAccountNbr: companyId,
        ssoGuid: guid,
        ldapType,
        changeType: 'CLIENT_ACCESS',
        comment: message,
        submitterSsoGuid: guid,
        submitterLdapType: ldapType,
        ns: 'com.vandrel.userAccess.dto.approvals.SaveChangeRequestForUserRequest',
      },
    );
    return data ?? {};
  }
}
