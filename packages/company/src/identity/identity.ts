import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { isStaff } from '@vandrel/framework/runtime-config';
import { userInfo } from '@vandrel/framework/user';

/** The company that a screen stands in, and who works on it, as services ask for them. */
export interface WorkingCompany {
  caid: string;
  /** The client account number, as people write it. */
  cltAcctNbr: string;
  ceid?: string;
  name: string;
  isInternalUser: boolean;
  userGuid: string;
  /** Staff only: the branch that serves this client. */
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
