import type { Context } from 'hono';
import { getCookie, setCookie } from 'hono/cookie';
import type { RequestContextVariables, SandboxApp } from '../area';
import { setXsrfCookie } from '../forgery';
import type { User, World } from '../world';
import { trackingAddress } from './tracking';

export const sessionCookie = 'SMSESSION';
const signInCookie = '_vdxlandinglogin';
const attemptsAllowed = 5;

/** Notices of the firm on the dashboards. */
const banners = [
  {
    id: 'last-payroll',
    bannerNavigatesTo: 'PAYROLL_HTML',
    i18n: {
      en: { text: 'The last payroll of the year is coming up.', action: 'Go to payroll' },
      es: { text: 'Se acerca la última nómina del año.', action: 'Ir a la nómina' },
    },
    ga: {
      onClick: { eventName: 'Banner', eventData: { category: 'Payroll', label: 'Last payroll' } },
    },
  },
];

const switchesOf = ({ areas }: World) =>
  Object.fromEntries(areas.flatMap(({ switches = [] }) => switches.map((name) => [name, true])));

/**
 * Returns why a password is refused, or `undefined` if it is right. After too many wrong ones, the
 * user is locked out, even with the right one.
 */
export function tryPassword(
  user: User | undefined,
  password: string,
): 'LOCKED' | 'CREDENTIALS' | undefined {
  if (!user) return 'CREDENTIALS';
  if (user.locked) return 'LOCKED';
  if (user.password === password) return undefined;
  user.failedAttempts += 1;
  user.locked = user.failedAttempts >= attemptsAllowed;
  return user.locked ? 'LOCKED' : 'CREDENTIALS';
}

/** Starts a session, and returns what the page needs to know about the user. */
export function openSession(context: Context<{ Variables: RequestContextVariables }>, user: User) {
  const id = crypto.randomUUID();
  context.var.world.sessions.set(id, { user, startedAt: Date.now() });
  user.failedAttempts = 0;
  user.lastLogin = user.signedInAt;
  user.signedInAt = Math.floor(Date.now() / 1000);
  setCookie(context, sessionCookie, id, { path: '/', sameSite: 'Lax', httpOnly: true });
  setCookie(context, signInCookie, 'ACTIVE', { path: '/', sameSite: 'Lax' });
  return {
    key: id.slice(0, 8),
    lastLogin: user.lastLogin,
    guid: user.guid,
    username: user.username,
    isExternalUser: user.kind !== 'staff',
  };
}

/** Signs users in and out. Also returns the data for the start of the page. */
export function addSessionRoutes(app: SandboxApp) {
  app.get('/landing_remote/json', (context) => {
    const current = context.var.session;
    const isOnPhone = context.req.header('x-vndl-native') === 'true';
    const agent = context.req.header('user-agent') ?? '';
    setXsrfCookie(context);
    return context.json({
      transferObject: {
        window: {
          jspVars: {
            photos: { workerCdnUrl: '/photos-rem/workers', userCdnUrl: '' },
            isPhoneGap: isOnPhone,
            ...(isOnPhone && {
              nativeurl: {
                'login.url': '/sandbox/outside/login',
                'signup.url': '/sandbox/outside/sign-up',
              },
            }),
            isExternalUser: current?.user.kind !== 'staff',
            domain: '',
            smCookieName: sessionCookie,
            smCookieDomain: '',
            smCookiePath: '/',
            smCookieLoggedOff: 'LOGGEDOFF',
            oidcCookieLoggedOff: 'LOGGEDOFF',
            loginLogoutPath: '/landing_remote/logout',
            deployedPhonegapRegistries: {
              'quondowntime-msg': {
                'display.downtime': 'hide',
                'downtime.title': '',
                'downtime.message': '',
              },
            },
          },
          vndlDevice: browserInfo(agent),
          deviceCategoryName: isOnPhone ? 'phone' : deviceCategory(agent),
          baseLandingStaticCdn: '',
          baseComponentsStaticCdn: '',
          htmlRegistryUrl: '',
          trackingAddress,
          webChatAdminSkill: 'ADMINISTRATORS',
          webChatEmployeeSkill: 'EMPLOYEES',
          webChatCpaSkill: 'ACCOUNTANTS',
          vandrelLmsBridgeUrl: '/sandbox/outside/learning',
          smGuid: current?.user.guid ?? '',
          vandrelDynamic: {
            landing: {
              featureSwitches: switchesOf(context.var.world),
              banners: context.var.world.now().getMonth() === 11 ? banners : [],
            },
          },
        },
      },
    });
  });

  app.post('/landing_remote/login', async (context) => {
    const { username, password } = await context.req.json();
    const user = context.var.world.users.find((one) => one.username === username);
    const reason = tryPassword(user, password);
    return reason
      ? context.json({ reason }, reason === 'LOCKED' ? 423 : 401)
      : context.json(openSession(context, user!));
  });

  /** Returns whether the caller's session is still valid. */
  app.get('/landing_remote/session', (context) => {
    const { startedAt, user } = context.var.session;
    return context.json({ startedAt, age: Date.now() - startedAt, guid: user.guid });
  });

  // The phone app uses the second address to end a session that is left from its last run.
  app.on(
    ['GET', 'POST'],
    ['/landing_remote/invalidateSession.do', '/loginLite-rem/logout.do'],
    (context) => {
      context.var.world.sessions.delete(getCookie(context, sessionCookie) ?? '');
      setCookie(context, sessionCookie, 'LOGGEDOFF', {
        path: '/',
        sameSite: 'Lax',
        httpOnly: true,
      });
      setCookie(context, signInCookie, 'LOGGEDOFF', { path: '/', sameSite: 'Lax' });
      return context.body(null, 204);
    },
  );
  app.get('/landing_remote/logout', (context) => context.redirect('/'));
  app.get('/landing_remote/internal-logout', (context) => context.redirect('/'));
  app.get('/landing_remote/token', (context) =>
    context.json({ token: `token-${context.var.session.user.guid}` }),
  );
  app.post('/landing_remote/oidc/logout', (context) => context.body(null, 204));
}

/** Returns the name and version of the browser. */
function browserInfo(agent: string) {
  const families: [string, RegExp][] = [
    ['EDGE', /Edg\/(\d+)/],
    ['FIREFOX', /Firefox\/(\d+)/],
    ['CHROME', /(?:Headless)?Chrome\/(\d+)/],
    ['SAFARI', /Version\/(\d+).*Safari/],
  ];
  const [name, pattern] = families.find(([, family]) => family.test(agent)) ?? ['OTHER', /(\d+)/];
  return { name, versionNumber: { groups: [agent.match(pattern)?.[1] ?? '0'] } };
}

function deviceCategory(agent: string): string {
  if (/iPad|Tablet/.test(agent)) return 'tablet';
  return /Mobi|Android|iPhone/.test(agent) ? 'phone' : 'desktop';
}
