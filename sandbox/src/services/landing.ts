import type { ComponentPermissions, Entitlements } from '@vandrel/framework/entitlements';
import type { ApplicationInfo, ClientPlatformGroup } from '@vandrel/framework/global-state';
import { isPlainObject, omit, toMerged } from 'es-toolkit';
import type { SandboxApp } from '../area';
import { remoteObject, remoteReply } from '../remote-object';
import type { Company, User, World } from '../world';

/** The shell's service. It returns the user, their applications, permissions and preferences. */
export function addLandingRoutes(app: SandboxApp) {
  app.get('/htmlregistry.json', (context) => {
    const empty = {
      paths: {},
      urlPrefix: { nonCdn: {} },
      listPanels: {},
      drawers: {},
      fabContexts: {},
      headerIcons: {},
    };
    return context.json(
      context.var.world.areas.reduce((all, { registry = {} }) => toMerged(all, registry), empty),
    );
  });

  app.post(
    '/landing_remote/do/json/applicationRemote/load',
    ({ json, var: { world, session, keys } }) => {
      session.loadedAt = Date.now();
      const usualRecord = userRecord(world, session.user);
      const record = keys ? userRecordInOtherFormat(usualRecord) : usualRecord;
      return json(
        remoteReply(remoteObject('com.vandrel.landing.application.dto.UserInfo', record)),
      );
    },
  );

  app.post(
    '/landing_remote/do/json/applicationRemote/getEntitlements',
    ({ json, var: { world, session, keys } }) => {
      const byCompany = entitlementsByCompany(world, session.user);
      if (!keys) return json(remoteReply(byCompany));
      const list = Object.entries(byCompany).map(([caid, company]) => ({ caid, ...company }));
      return json(remoteReply(list));
    },
  );

  app.get('/landingaux-rem/client/:clientId/product/bundle', (context) => {
    const company = context.var.world.company(context.req.param('clientId'), 'clientId');
    const hasPayroll = company?.products.includes('PAYROLL');
    return context.json({ content: hasPayroll ? [{ payrollBundleType: 'Payroll Plus' }] : [] });
  });

  app.get('/landingaux-rem/client/:ceid/segment/hcm', (context) =>
    context.json({ content: { segment: 'SMALL_BUSINESS' } }),
  );

  app.get('/landing_remote/v1/notifications/:username', (context) =>
    context.json([{ key: 'PAYROLL' }, { key: 'TIME' }]),
  );

  app.get('/landing_remote/v1/preferences', (context) =>
    context.json(context.var.session.user.preferences),
  );
  app.put('/landing_remote/v1/preferences/:key', async (context) => {
    const { value } = await context.req.json();
    context.var.session.user.preferences[context.req.param('key')] = value;
    return context.body(null, 204);
  });
}

/**
 * Another format of this response. Each company contains its applications, without some members.
 * Products are a list.
 */
function userRecordInOtherFormat(record: ReturnType<typeof userRecord>) {
  const applications = record.applications.map((app) => omit(app, ['modes', 'icon']));
  return JSON.parse(JSON.stringify({ ...record, applications }), (name, value) => {
    if (name === 'applicationInfoInstances') return applications;
    return name === 'products' && isPlainObject(value) ? Object.values(value).flat() : value;
  });
}

/** Returns the user's permissions by company. Staff have access to all companies with employees. */
export function entitlementsByCompany(world: World, user: User): Entitlements {
  const hasAccess = ({ caid, headcount }: Company) =>
    user.caids.includes(caid) || (user.kind === 'staff' && headcount > 0);
  const entitlementsOf = (company: Company) => ({
    components: Object.assign(
      {},
      ...world.areas.map((area) => area.rights?.(user, company, world)),
    ),
    // These users only see their own record, or the employees of their unit.
    hasAccessGroups: user.kind === 'employee' || user.kind === 'supervisor',
  });
  const companies = [...world.companies, world.firm].filter(hasAccess);
  return Object.fromEntries(companies.map((company) => [company.caid, entitlementsOf(company)]));
}

/** True if the permission shows all of the data, not only a part. */
export const isFullyVisible = ({
  visible,
  masked,
  partialMask,
}: Partial<ComponentPermissions> = {}): boolean => visible === true && !masked && !partialMask;

/** True if the user has full access to all of these permissions in a company. */
export function canSeeAll(
  world: World,
  user: User,
  caid: string,
  codes: readonly string[],
): boolean {
  if (codes.length === 0) return true;
  const rights = entitlementsByCompany(world, user)[caid]?.components;
  return codes.every((code) => isFullyVisible(rights?.[code]));
}

/** The date on which companies have bought their products. */
const soldOn = '2024-03-04T14:00:00.000Z';

/**
 * Returns a company in the user's record. With the platform "CA", the firm runs its payroll, so a
 * user has to open the client before changing anything.
 */
export function platformGroup(
  world: World,
  company: Company,
  apps: readonly ApplicationInfo[],
): ClientPlatformGroup {
  const { caid, clientId, name } = company;
  const has = (product: string) => company.products.includes(product);
  return {
    displayId: company.displayId,
    displayName: name,
    ceid: company.ceid,
    configurations: [
      ...company.configurations,
      ...world.areas.flatMap((area) => area.configurations?.(company) ?? []),
    ],
    securityRoles: [],
    betaTypes: world.areas.flatMap((area) => area.betaTypes?.(company) ?? []),
    products: Object.fromEntries(
      company.products.map((code) => [code, [{ code, productCode: code, startTime: soldOn }]]),
    ),
    clientPlatforms: [
      {
        platform: 'QEL-SSO',
        caid,
        clientId,
        applicationInfoInstances: apps.map((app) => ({
          ...app,
          id: `${caid}-${app.id}`,
          applicationInfoId: app.id,
        })),
      },
      ...(has('PAYROLL') ? [{ platform: 'CA', caid, clientId, clientAcctDisplayName: name }] : []),
      ...(has('HR') && !has('PAYROLL') ? [{ platform: 'HRIS', caid, clientId }] : []),
      // The time service has its own id for the company.
      ...(has('TIME') ? [{ platform: 'TLR', caid: caid.replace('A', 'T'), clientId }] : []),
    ],
  };
}

const accountTypes: Partial<Record<User['kind'], string>> = {
  employee: 'EMPLOYEE',
  newcomer: 'NONEMPLOYEE',
};

export function userRecord(world: World, user: User) {
  const apps = world.applicationsOf(user);
  return {
    guid: user.guid,
    username: user.username,
    firstName: user.firstName,
    middleInitial: user.middleInitial ?? '',
    lastName: user.lastName,
    email: user.email,
    accountType: accountTypes[user.kind] ?? 'ADMIN',
    ldapType: user.kind === 'staff' ? 'INTERNAL' : 'EXTERNAL',
    lastLogin: user.lastLogin,
    financialAdvisor: user.kind === 'advisor',
    // The id by which the firm's sales staff know an advisor.
    ...(user.kind === 'advisor' && { warId: `W-${user.username}` }),
    clients: user.caids.map((caid) => {
      const company = world.company(caid)!;
      const roles = world.areas.flatMap((area) => area.roles?.(user, company) ?? []);
      return {
        ...platformGroup(world, company, apps),
        securityRoles: roles.map((securityRoleID) => ({ securityRoleID })),
      };
    }),
    applications: apps,
  };
}
