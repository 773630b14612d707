import type { ComponentPermissions, Entitlements } from '@vandrel/framework/entitlements';
import type { ApplicationInfo, ClientPlatformGroup } from '@vandrel/framework/global-state';
import { isPlainObject, omit, toMerged } from 'es-toolkit';
import type { SandboxApp } from '../area';
import { remoteObject, remoteReply } from '../remote-object';
import type { Company, User, World } from '../world';

/** The shell's own service: who the user is, what they may open and see, and what they prefer. */
export function addLandingRoutes(app: SandboxApp) {
  app.get('/htmlregistry.json', (context) => {
    const empty = { paths: {}, urlPrefix: { nonCdn: {} }, listPanels: {}, drawers: {}, fabContexts: {}, headerIcons: {} };
    return context.json(context.var.world.areas.reduce((all, { registry = {} }) => toMerged(all, registry), empty));
  });

  app.post('/landing_remote/do/json/applicationRemote/load', ({ json, var: { world, session, keys } }) => {
    session.loadedAt = Date.now();
    const record = userRecord(world, session.user);
    return json(remoteReply(remoteObject('com.vandrel.landing.application.dto.UserInfo', keys ? inOtherWords(record) : record)));
  });

  app.post('/landing_remote/do/json/applicationRemote/getEntitlements', ({ json, var: { world, session, keys } }) => {
    const all = entitlementsOf(world, session.user);
    return json(remoteReply(keys ? Object.entries(all).map(([caid, one]) => ({ caid, ...one })) : all));
  });

  app.get('/landingaux-rem/client/:clientId/product/bundle', (context) => {
    const runsPayroll = context.var.world.company(context.req.param('clientId'), 'clientId')?.products.includes('PAYROLL');
    return context.json({ content: runsPayroll ? [{ payrollBundleType: 'Payroll Plus' }] : [] });
  });

  app.get('/landingaux-rem/client/:ceid/segment/hcm', (context) => context.json({ content: { segment: 'SMALL_BUSINESS' } }));

  app.get('/landing_remote/v1/notifications/:username', (context) => context.json([{ key: 'PAYROLL' }, { key: 'TIME' }]));

  app.get('/landing_remote/v1/preferences', (context) => context.json(context.var.session.user.preferences));
  app.put('/landing_remote/v1/preferences/:key', async (context) => {
    const { value } = await context.req.json();
    context.var.session.user.preferences[context.req.param('key')] = value;
    return context.body(null, 204);
  });
}

/** A service may have the applications themselves in each company, without what the portal knows of them, and a list of what was sold. */
function inOtherWords(record: ReturnType<typeof userRecord>) {
  const applications = record.applications.map((app) => omit(app, ['modes', 'icon']));
  return JSON.parse(JSON.stringify({ ...record, applications }), (name, value) => {
    if (name === 'applicationInfoInstances') return applications;
    return name === 'products' && isPlainObject(value) ? Object.values(value).flat() : value;
  });
}

/** What a user may see and change, by company. Staff may help all that have anybody to help. */
export function entitlementsOf(world: World, user: User): Entitlements {
  const isTheirs = ({ caid, headcount }: Company) => user.caids.includes(caid) || (user.kind === 'staff' && headcount > 0);
  const ofCompany = (company: Company) => ({
    components: Object.assign({}, ...world.areas.map((area) => area.rights?.(user, company, world))),
    // They see their own records, or those of their unit.
    hasAccessGroups: user.kind === 'employee' || user.kind === 'supervisor',
  });
  return Object.fromEntries([...world.companies, world.firm].filter(isTheirs).map((company) => [company.caid, ofCompany(company)]));
}

/** Whether somebody may read all of what a right guards, not only a part. */
export const isFullyVisible = ({ visible, masked, partialMask }: Partial<ComponentPermissions> = {}): boolean =>
  visible === true && !masked && !partialMask;

/** The same of several rights, in a company. */
export function canSeeAll(world: World, user: User, caid: string, codes: readonly string[]): boolean {
  const rights = codes.length > 0 ? entitlementsOf(world, user)[caid]?.components : {};
  return codes.every((code) => isFullyVisible(rights?.[code]));
}

/** Since when companies have their products. */
const soldOn = '2024-03-04T14:00:00.000Z';

/** A company as its users know it. Where payroll is run, changes need an open session on the platform "CA". */
export function platformGroup(world: World, company: Company, apps: readonly ApplicationInfo[]): ClientPlatformGroup {
  const { caid, clientId, name } = company;
  const has = (product: string) => company.products.includes(product);
  return {
    displayId: company.displayId,
    displayName: name,
    ceid: company.ceid,
    configurations: [...company.configurations, ...world.areas.flatMap((area) => area.configurations?.(company) ?? [])],
    securityRoles: [],
    betaTypes: world.areas.flatMap((area) => area.betaTypes?.(company) ?? []),
    products: Object.fromEntries(company.products.map((code) => [code, [{ code, productCode: code, startTime: soldOn }]])),
    clientPlatforms: [
      {
        platform: 'QEL-SSO',
        caid,
        clientId,
        applicationInfoInstances: apps.map((app) => ({ ...app, id: `${caid}-${app.id}`, applicationInfoId: app.id })),
      },
      ...(has('PAYROLL') ? [{ platform: 'CA', caid, clientId, clientAcctDisplayName: name }] : []),
      ...(has('HR') && !has('PAYROLL') ? [{ platform: 'HRIS', caid, clientId }] : []),
      // Time knows the company by an id of its own.
      ...(has('TIME') ? [{ platform: 'TLR', caid: caid.replace('A', 'T'), clientId }] : []),
    ],
  };
}

const accountTypes: Partial<Record<User['kind'], string>> = { employee: 'EMPLOYEE', newcomer: 'NONEMPLOYEE' };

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
    // By which the firm's sales people know them.
    ...(user.kind === 'advisor' && { warId: `W-${user.username}` }),
    clients: user.caids.map((caid) => {
      const company = world.company(caid)!;
      const roles = world.areas.flatMap((area) => area.roles?.(user, company) ?? []);
      return { ...platformGroup(world, company, apps), securityRoles: roles.map((securityRoleID) => ({ securityRoleID })) };
    }),
    applications: apps,
  };
}
