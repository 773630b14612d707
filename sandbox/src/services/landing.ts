import type { ApplicationInfo, ClientPlatformGroup } from '@vandrel/framework/global-state';
import { remoteObject, reply } from '../remote-object';
import type { Service } from '../sandbox';
import type { Company, User, World } from '../world';

/** The shell's own service: who the user is, what they may open and see, and what they prefer. */
export function landing(app: Service) {
  app.get('/htmlregistry.json', (context) =>
    context.json({
      paths: { 'vandrel.app.mineral': 'https://hr-library.example.com/', 'vandrel.app.sixFifty': 'https://hr-research.example.com/' },
      urlPrefix: { nonCdn: { 'tovlik.landing.remote.url': '', 'tovlik.landingaux.remote.url': '' } },
      listPanels: {},
      drawers: { 'vandrel.app.tasks.drawer.task': {} },
      fabContexts: {},
      headerIcons: {},
    }),
  );

  app.post('/landing_remote/do/json/applicationRemote/load', (context) =>
    context.json(reply(userRecord(context.var.world, context.var.session.user))),
  );

  app.post('/landing_remote/do/json/applicationRemote/getEntitlements', (context) => {
    const { session } = context.var;
    return context.json(reply(Object.fromEntries(session.user.caids.map((caid) => [caid, entitlements(session.user)]))));
  });

  app.get('/landingaux-rem/client/:clientId/product/bundle', (context) => {
    const runsPayroll = context.var.world.company(context.req.param('clientId'))?.products.includes('PAYROLL');
    return context.json({ content: runsPayroll ? [{ payrollBundleType: 'Payroll Plus' }] : [] });
  });

  // Nobody in the sample world has a picture yet.
  app.get('/landing_remote/v1/user-image/:guid', (context) => context.json({}));
  app.get('/landing_remote/v1/company-images', (context) => context.json({}));

  app.get('/landing_remote/v1/notifications/:username', (context) => context.json([{ key: 'PAYROLL' }, { key: 'TIME' }]));

  app.get('/landing_remote/v1/preferences', (context) => context.json(context.var.session.user.preferences));
  app.put('/landing_remote/v1/preferences/:key', async (context) => {
    const { value } = await context.req.json();
    context.var.session.user.preferences[context.req.param('key')] = value;
    return context.body(null, 204);
  });
}

const hrLibrary = '00K2YZNBHR0OVC18LK0J';
const entitlements = (user: User) => ({
  components: user.kind === 'employee' ? {} : { [hrLibrary]: { visible: true, enabled: true, enableFull: true } },
  hasAccessGroups: user.kind === 'employee',
});

/** A company as its users know it. Where payroll is run, changes need an open session on the platform "CA". */
export function platformGroup(company: Company, apps: readonly ApplicationInfo[]): ClientPlatformGroup {
  const { caid, clientId, name } = company;
  return {
    displayId: company.displayId,
    displayName: name,
    ceid: company.ceid,
    configurations: company.configurations,
    securityRoles: [],
    products: Object.fromEntries(company.products.map((code) => [code, [{ code }]])),
    clientPlatforms: [
      { platform: 'QEL-SSO', caid, clientId, applicationInfoInstances: [...apps] },
      ...(company.products.includes('PAYROLL') ? [{ platform: 'CA', caid, clientId, clientAcctDisplayName: name }] : []),
    ],
  };
}

const accountTypes: Partial<Record<User['kind'], string>> = { employee: 'EMPLOYEE', newcomer: 'NONEMPLOYEE' };

function userRecord(world: World, user: User) {
  const apps = world.applicationsOf(user).map(({ for: _for, isDown: _isDown, ...app }) => app);
  return remoteObject('com.vandrel.landing.application.dto.UserInfo', {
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
    clients: user.caids.map((caid) => platformGroup(world.company(caid)!, apps)),
    applications: apps,
  });
}
