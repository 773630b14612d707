import { standardFormatName } from '@vandrel/core/person-name';
import { ApplicationConstants } from '@vandrel/framework/application-constants';
import { logAndSwallow } from '@vandrel/framework/errors';
import {
  type ClientSelectionItem,
  clientPlatform,
  GlobalStateService,
} from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { observed } from '@vandrel/framework/observed';
import { isStaff } from '@vandrel/framework/runtime-config';
import { tracked } from '@vandrel/framework/tracking';
import { UserInfoHelper, userInfo } from '@vandrel/framework/user';
import { sortBy } from 'es-toolkit';
import { clientSegmentService, helpCenter } from '../data/help-center';
import type { PayrollSpecialist } from '../records/center';
import type { Key } from '../texts/en';

/** A person or team that supports the company. */
export interface Contact {
  name: string;
  /** A text key, or the text itself. */
  title?: string;
  phone?: string;
  extension?: string;
  email?: string;
  displayOrder: number;
}

const titles = {
  salesRepresentative: 'qel.landing.contact.salesRepresentative',
  payrollSpecialist: 'qel.landing.contact.payrollSpecialist',
  accountManager: 'qel.landing.contact.accountManager',
  RETIREMENT: 'help.contact.retirement',
  HEALTH_AND_BENEFITS: 'help.contact.benefits',
} as const satisfies Record<string, Key>;

/** Branches whose contacts are account managers. They support more than payroll. */
const accountManagerBranches: readonly string[] = ['0940', '0942', '0943', '0944'];

const nameOf = ({ firstName, lastName }: { firstName?: string; lastName?: string }) =>
  standardFormatName(firstName, lastName);
const accountNumberOf = (company: ClientSelectionItem) => clientPlatform(company, 'CA')?.clientId;

const specialistContactOf = (specialist: PayrollSpecialist): Contact => ({
  name: nameOf(specialist),
  title: accountManagerBranches.includes(specialist.branchNbr ?? '')
    ? titles.accountManager
    : titles.payrollSpecialist,
  phone: specialist.phoneNbr && `${specialist.phoneAreaCode ?? ''}${specialist.phoneNbr}`,
  extension: specialist.phoneExt,
  email: specialist.email,
  displayOrder: 2,
});

/** False for staff who haven't chosen a client yet. Some company is selected nevertheless. */
const hasChosenCompany = () =>
  !isStaff() || inject(GlobalStateService).getComingState().selectedInternalClient !== undefined;

/** Returns the company's payroll specialist, if the firm wants clients to call them. */
export async function loadSupportCard(
  company: ClientSelectionItem | undefined,
): Promise<Contact | undefined> {
  const clientId = company && accountNumberOf(company);
  if (!clientId || !hasChosenCompany()) return undefined;
  const segment = await clientSegmentService
    .segmentOf({ ceid: company.getUniqueIdentifier() })
    .catch(logAndSwallow('The specialist is asked for without it.'));
  const [specialist] = await helpCenter.payrollSpecialists({ clientId, segment });
  return specialist?.showPayrollSupportInfo
    ? { ...specialistContactOf(specialist), title: specialist.title || titles.payrollSpecialist }
    : undefined;
}

/**
 * True if the user has the accountant role in this company, or advises several companies. Both see
 * the dashboard for accountants.
 */
export const isAccountant = (company: ClientSelectionItem | undefined): boolean =>
  userInfo().financialAdvisor === true ||
  (company
    ?.getClientPlatformGroup()
    .securityRoles?.some(({ securityRoleID }) => securityRoleID === 'ACCOUNTANT') ??
    false);

async function loadPayrollSpecialist(company: ClientSelectionItem): Promise<Contact | undefined> {
  const { helper } = UserInfoHelper;
  const clientId = accountNumberOf(company);
  const hasSpecialists = helper
    .getClientPlatformGroupConfigurationsForDisplayId(company.displayId)
    .includes('AM_PRS_INFO');
  if (!clientId || !hasSpecialists || !helper.getHasAdmin()) return undefined;
  const specialists = await helpCenter.payrollSpecialists({
    clientId,
    userGuid: helper.getUserInfo().guid,
  });
  const own = specialists.find(({ cltAcctNbr }) => `${cltAcctNbr}` === clientId);
  return own && specialistContactOf(own);
}

async function loadSalesRepresentative(): Promise<Contact | undefined> {
  const { guid, warId } = userInfo();
  if (!warId) return undefined;
  const representative = await helpCenter.salesRepresentative({ userGuid: guid, warId });
  const name = nameOf(representative ?? {});
  if (!representative || !name) return undefined;
  return {
    name,
    title: titles.salesRepresentative,
    phone: representative.phoneNbr,
    extension: representative.phoneExt,
    email: representative.email,
    displayOrder: 1,
  };
}

async function loadSupportContacts({ caid, displayId }: ClientSelectionItem): Promise<Contact[]> {
  const { helper } = UserInfoHelper;
  if (!helper.clientHasRetirement(displayId) && !helper.clientHasHnB(displayId)) return [];
  const found = await helpCenter.supportContacts({ caid, userGuid: helper.getUserInfo().guid });
  return found.map(({ product, name = '', ...contact }) => ({
    ...contact,
    name,
    title: product && titles[product],
    displayOrder: 3,
  }));
}

/**
 * Loads the support contacts of a company. Calls `onLoad` with all of them each time that more are
 * loaded. Contacts that fail to load are left out.
 */
export async function loadContacts(
  company: ClientSelectionItem,
  onLoad: (contacts: readonly Contact[]) => void,
): Promise<void> {
  const { app } = inject(GlobalStateService).getState();
  let contacts: readonly Contact[] = [];
  const add = (loading: Promise<Contact | readonly Contact[] | undefined>) =>
    tracked(async () => {
      const loaded = await loading;
      if (!loaded) return;
      contacts = sortBy([...contacts, ...[loaded].flat()], ['displayOrder']);
      onLoad(contacts);
    });
  await Promise.all([
    app?.id !== ApplicationConstants.DASHBOARD_CPA && add(loadPayrollSpecialist(company)),
    isAccountant(company) && add(loadSalesRepresentative()),
    add(loadSupportContacts(company)),
  ]);
}

/** The support contacts of one company. The list grows while they are loading. */
export class CompanyContacts {
  contacts: readonly Contact[] = [];

  constructor(company: ClientSelectionItem | undefined) {
    observed(this);
    if (company) void loadContacts(company, this.setContacts);
  }
  private setContacts(contacts: readonly Contact[]) {
    this.contacts = contacts;
  }
}
