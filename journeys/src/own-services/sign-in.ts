import { Hono } from 'hono';
import { deleteCookie, getCookie, setCookie } from 'hono/cookie';
import { company } from './sample-people';

const users = [
  {
    guid: 100,
    username: 'ada',
    password: 'flour',
    firstName: 'Ada',
    lastName: 'Moreno',
    accountType: 'ADMIN',
    applications: [
      ['DASHBOARD_ADM', 'Dashboard', 'COMPONENT'],
      ['PAYROLL_HTML', 'Payroll', 'PAGE_TEMPLATE'],
      ['COMPANY_DIR_ADM', 'People', 'PAGE_TEMPLATE'],
      ['COMPANY_DOCS', 'Documents', 'PAGE_TEMPLATE'],
    ],
  },
  {
    guid: 101,
    username: 'ben',
    password: 'butter',
    firstName: 'Ben',
    lastName: 'Okafor',
    accountType: 'EMPLOYEE',
    applications: [
      ['DASHBOARD_EMP', 'Dashboard', 'COMPONENT'],
      ['TAHTML_EMP', 'Time', 'PAGE_TEMPLATE'],
    ],
  },
];
const rights = [
  'PAYROLL_ADMINISTRATION',
  'PAYROLL_SUBMISSION',
  'PEOPLE_ADMINISTRATION',
  'DOCMANAGEMENT_ADMINISTRATION',
  'V1_PAYROLL',
  'V1_EARNING_DEDUCTIONS_CALC',
  'V1_PAYROLL_OVERRIDES',
  'V1_PAYRATE_SALARY_AMOUNTS',
  'V1_COMPANY_CALCULATED_AMOUNTS_TOTALS',
];

/** The sign-in service. It also returns the applications and rights of the user. */
export function signInService() {
  const sessions = new Map<string, { user: (typeof users)[number]; startedAt: number }>();
  const app = new Hono();
  const sessionOf = (context: Parameters<typeof getCookie>[0]) =>
    sessions.get(getCookie(context, 'SMSESSION') ?? '');

  // The page opens this address after the sign-out.
  app.get('/landing_remote/logout', (c) => c.redirect('/'));
  app.get('/htmlregistry.json', (c) => c.json({}));
  app.get('/landing_remote/json', (c) => {
    const jspVars = {
      isExternalUser: true,
      smCookieName: 'SMSESSION',
      smCookiePath: '/',
      smCookieLoggedOff: 'LOGGEDOFF',
      loginLogoutPath: '/landing_remote/logout',
    };
    const window = { jspVars, deviceCategoryName: 'desktop', smGuid: sessionOf(c)?.user.guid };
    return c.json({ transferObject: { window } });
  });
  app.post('/landing_remote/login', async (c) => {
    const { username, password } = await c.req.json();
    const user = users.find((one) => one.username === username && one.password === password);
    if (!user) return c.json({ reason: 'CREDENTIALS' }, 401);
    const key = crypto.randomUUID();
    sessions.set(key, { user, startedAt: Date.now() });
    setCookie(c, 'SMSESSION', key, { httpOnly: true });
    setCookie(c, '_vdxlandinglogin', 'ACTIVE');
    return c.json({ key, guid: user.guid, username, isExternalUser: true });
  });

  // All further routes need a session.
  app.use(async (c, next) => (sessionOf(c) ? next() : c.body(null, 401)));
  app.get('/landing_remote/session', (c) => {
    const { startedAt, user } = sessionOf(c)!;
    return c.json({ startedAt, age: Date.now() - startedAt, guid: user.guid });
  });
  app.post('/landing_remote/invalidateSession.do', (c) => {
    sessions.delete(deleteCookie(c, 'SMSESSION') ?? '');
    setCookie(c, 'SMSESSION', 'LOGGEDOFF');
    setCookie(c, '_vdxlandinglogin', 'LOGGEDOFF');
    return c.json({});
  });
  app.post('/landing_remote/do/json/applicationRemote/load', (c) => {
    const { password: _, applications, ...user } = sessionOf(c)!.user;
    const { caid, clientId, name } = company;
    const client = {
      displayId: clientId,
      displayName: name,
      ceid: 1,
      products: ['PAYROLL', 'TIME', 'HR'].map((productCode) => ({ productCode })),
      clientPlatforms: [
        {
          platform: 'QEL-SSO',
          caid,
          clientId,
          applicationInfoInstances: applications.map(([id]) => ({ id })),
        },
        { platform: 'CA', caid, clientId },
        { platform: 'TLR', caid: 8801, clientId },
      ],
    };
    const modes = [user.accountType === 'ADMIN' ? 'admin' : 'employee'];
    const offered = applications.map(([id, title, launchType], index) => ({
      id,
      name: title,
      launchType,
      displaySequence: index,
      modes,
    }));
    return c.json({
      data: { ...user, ldapType: 'EXTERNAL', clients: [client], applications: offered },
      messages: [],
    });
  });
  app.post('/landing_remote/do/json/applicationRemote/getEntitlements', (c) => {
    const isAdmin = sessionOf(c)!.user.accountType === 'ADMIN';
    const fullAccess = { visible: true, enabled: true, enableFull: true };
    const components = isAdmin ? rights.map((right) => [right, fullAccess]) : [];
    return c.json({
      data: { [company.caid]: { components: Object.fromEntries(components) } },
      messages: [],
    });
  });
  app.post('/landing_remote/do/json/clientAccessRemote/openClient', (c) => {
    const { username } = sessionOf(c)!.user;
    const userData = { userLoginName: username, userSessionId: 1 };
    return c.json({
      data: { QELCaid: { client: company.clientId }, userData, accessSessionOpen: true },
      messages: [],
    });
  });
  app.post('/landing_remote/do/json/clientAccessRemote/closeClient', (c) =>
    c.json({ data: null, messages: [] }),
  );
  return app;
}
