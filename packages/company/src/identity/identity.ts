import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { isStaff } from '@vandrel/framework/runtime-config';
import { userInfo } from '@vandrel/framework/user';

/** The company of the current screen and its user, as services need them. */
export interface WorkingCompany {
  caid: string;
  /** The client account number, as it is shown to users. */
  cltAcctNbr: string;
  ceid?: string;
  name: string;
  isInternalUser: boolean;
  userGuid: string;
  /** The branch that serves this client. Only set for the firm's staff. */
  branchId?: string;
}

export function workingCompanyOf(company: ClientSelectionItem): WorkingCompany {
  const { ceid, branch } = company.getClientPlatformGroup();
  const isInternalUser = isStaff();
  return {
    caid: company.caid,
    cltAcctNbr: company.displayId,
    ceid,
    name: company.displayName,
    isInternalUser,
    userGuid: userInfo().guid,
    ...(isInternalUser && { branchId: branch }),
  };
}
