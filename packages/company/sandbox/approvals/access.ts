import { forUser, type Routes, refuse } from '@vandrel/sandbox/area';
import { isBeingSetUp } from '@vandrel/sandbox/companies';
import { type Company, type User, type World, worksFor } from '@vandrel/sandbox/world';
import { changeTypes, type NamedPerson } from '../../src/approvals/approvals';
import { securityRoles } from '../../src/codes/codes';
import { namedPersonOf, type ProposedChange } from './change';
import { roleNames } from './texts';

const digitsOf = (companyId: unknown) => String(companyId ?? '').replace(/\D/g, '');
const findCompany = ({ companies }: World, companyId: unknown) =>
  companies.find(({ displayId }) => digitsOf(displayId) === digitsOf(companyId));

/**
 * Companies that only this sample service knows. Each is refused for a reason that doesn't occur
 * with the other companies.
 */
const refusalCodes: Readonly<Record<string, string>> = {
  '00930011': 'USR_REM_107',
  '00930028': 'USR_REM_104',
  '00930035': 'USR_REM_120',
};

/**
 * Returns whether the firm's staff decide on requests, because the company has no administrator in
 * the portal yet.
 */
const isLeftToStaff = ({ caid }: Company, { users }: World) =>
  !users.some(({ kind, caids }) => kind === 'admin' && caids.includes(caid));

/**
 * Adds the company to those of the user. A user who had no company before becomes its bookkeeper.
 */
function giveAccess(user: User, { caid }: Company): void {
  if (user.kind === 'newcomer') user.kind = 'bookkeeper';
  if (!user.caids.includes(caid)) user.caids.push(caid);
}

/** Sent by the firm's staff when they request access for somebody else. */
interface OnBehalf {
  requestedRoleId?: string;
  requestingClientContactName?: string;
}

/** `requester` is a user of the portal, or only a name. */
export function accessRequest(
  company: Company,
  world: World,
  requester: User | NamedPerson,
  comment = '',
  onBehalf: OnBehalf = {},
): ProposedChange {
  const contact = onBehalf.requestingClientContactName?.trim();
  const user = 'username' in requester ? requester : undefined;
  const usualRole = user?.kind === 'newcomer' ? securityRoles.payrollAdministrator : '';
  const role = roleNames[onBehalf.requestedRoleId || usualRole];
  return {
    id: `CR-${crypto.randomUUID().slice(0, 8)}`,
    changeType: changeTypes.clientAccess,
    requestedBy: user ? namedPersonOf(user) : requester,
    requestedAt: world.now().toISOString(),
    ...(comment && { comment }),
    changes: [
      { name: 'access', after: `${company.name} (${company.displayId})` },
      ...(role ? [{ name: 'role', after: role } as const] : []),
      ...(contact ? [{ name: 'contact', after: contact } as const] : []),
    ],
    mayDecide: ({ kind }) => kind === (isLeftToStaff(company, world) ? 'staff' : 'admin'),
    carryOut: () => user && giveAccess(user, company),
  };
}

const remote = '/legacyuseraccess-rem/do/json/userRemote';

/** Requests for access to a company. Users without any company can send them, too. */
export const accessRoutes: Routes<'approvals'> = {
  [`POST ${remote}/saveChangeRequestForUser`]: forUser(({ world, user, body }) => {
    // Users can request access only for themselves.
    if (body?.ssoGuid !== user.guid) return refuse(403);
    const refusalCode = refusalCodes[digitsOf(body.clientAccountNbr)];
    if (refusalCode) return { responseCode: refusalCode };
    const company = findCompany(world, body.clientAccountNbr);
    if (!company) return { responseCode: 'USR_REM_102' };
    if (user.caids.includes(company.caid)) return { responseCode: 'USR_REM_104' };
    if (isBeingSetUp(company)) return { responseCode: 'USR_REM_107' };
    const approvals = world.book('approvals', company);
    const isWaiting = approvals.changes.some(
      ({ changeType, status, requestedBy }) =>
        changeType === changeTypes.clientAccess &&
        status === 'PENDING' &&
        requestedBy.guid === user.guid,
    );
    if (isWaiting) return { responseCode: 'USR_REM_106' };
    const comment = `${body.comment ?? ''}`.trim();
    const request = approvals.hold(accessRequest(company, world, user, comment, body));
    return { changeRequestId: request.id };
  }),
  [`POST ${remote}/canInternalAdminApprove`]: forUser(({ world, user, body }) => {
    if (user.kind !== 'staff') return refuse(403);
    const company = findCompany(world, body?.clientAccountNbr) ?? refuse(404);
    return { content: { canApprove: `${isLeftToStaff(company, world)}` } };
  }),
  'POST /useraccess-rem/do/json/userAccessBaseRemote/createSession': forUser(
    ({ world, user, body }) =>
      world.company(body?.caid) && worksFor(user, body.caid) ? {} : refuse(403),
  ),
};
