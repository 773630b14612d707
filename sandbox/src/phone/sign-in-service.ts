import type { Context } from 'hono';
import { getCookie, setCookie } from 'hono/cookie';
import type { RequestVariables, SandboxApp } from '../area';
import { outsidePage } from '../outside-page';
import { openSession, tryPassword } from '../services/session';
import type { User, World } from '../world';
import { type PhoneAccount, phoneAccounts, samplePhoneNumber } from './accounts';

/** A sign-in that has begun but has no session yet. */
interface SignIn {
  user: User;
  account: Partial<PhoneAccount>;
  /** The token that the page for checking the phone returns. */
  token: string;
  code?: { text: string; until: number };
  isProved?: boolean;
}

const signInCookie = 'LOGINTX';
const codesLast = 5 * 60_000;
const postLogin = '/loginLite-rem/postLogin.do';

const wrong = { CREDENTIALS: 2000, LOCKED: 2002, answer: 4003, order: 9999 };

/**
 * The sign-ins and accounts of one phone. Each browser has its own sandbox, and so its own phone.
 */
class Directory {
  readonly signIns = new Map<string, SignIn>();
  /** Users who don't need a second factor on this phone. */
  readonly remembered = new Set<string>();
  /** The accounts that only exist on phones, each with the data of its person. */
  private readonly users = new Map<string, User>();

  constructor(private readonly world: World) {
    for (const { username, person } of phoneAccounts) {
      this.users.set(username, {
        ...world.users.find((user) => user.username === person)!,
        username,
      });
    }
  }

  userNamed = (username: string) =>
    this.users.get(username) ?? this.world.users.find((user) => user.username === username);
}
const directoryOf = (world: World) => world.sharedBook('phone sign-in', () => new Directory(world));
const signInOf = (context: Context<{ Variables: RequestVariables }>) =>
  directoryOf(context.var.world).signIns.get(getCookie(context, signInCookie) ?? '');

/**
 * The firm's sign-in for phones: password, a check of the phone, and a second factor if the check
 * requires one.
 */
export function addPhoneSignInRoutes(app: SandboxApp) {
  app.post('/loginLite-rem/login', async (context) => {
    const { world } = context.var;
    const directory = directoryOf(world);
    const request = await context.req.json();
    const refuse = (errorCode: number, status: 400 | 503 = 400) =>
      context.json({ errorCode }, status, { 'x-vndl-txid': crypto.randomUUID() });
    const isSame = (given: unknown, expected: string) =>
      String(given).trim().toLowerCase() === expected.toLowerCase();

    if (request.action === 'INIT_AUTH0') {
      const user = directory.userNamed(request.username);
      const account: Partial<PhoneAccount> =
        phoneAccounts.find(({ username }) => username === request.username) ?? {};
      const reason = tryPassword(user, request.password);
      const refusal = account.refusal ?? (reason && wrong[reason]);
      if (refusal === 9999) return refuse(refusal, 503);
      if (refusal || !user)
        return context.json({ action: request.action, errorResponse: { errorCode: refusal } });
      const id = crypto.randomUUID();
      directory.signIns.set(id, { user, account, token: crypto.randomUUID() });
      setCookie(context, signInCookie, id, { path: '/', sameSite: 'Lax', httpOnly: true });
      return context.json({ action: 'RISK_EVAL_AUTH0' });
    }

    const signIn = signInOf(context);
    if (!signIn) return refuse(wrong.order);
    const { user, account } = signIn;
    const finish = (isRemembered = false) => {
      if (isRemembered && !account.mayNotBeRemembered) directory.remembered.add(user.username);
      signIn.isProved = !account.isBeingReset;
      return context.json({
        action: 'SUCCESS',
        ...(account.isBeingReset && { userHasResetFlag: true }),
      });
    };

    switch (request.action) {
      case 'RISK_EVAL_AUTH0':
        return context.json({ action: request.action, riskCheckUrl: '/risk' });
      case 'RISK_RESULT_AUTH0': {
        const isKnown = request.tokenId === signIn.token;
        const { question, phones } = account;
        if (isKnown && (directory.remembered.has(user.username) || !(question || phones)))
          return finish();
        const remembering = account.mayNotBeRemembered ? { securityLevel: 'LEVEL_THREE' } : {};
        if (question)
          return context.json({
            action: 'VERIFY_SECQ',
            securityQuestion: question.text,
            ...remembering,
          });
        const [primaryPhone, secondaryPhone] = (phones ?? [samplePhoneNumber]).map((number) =>
          number.slice(-4),
        );
        return context.json({
          action: 'CHOOSE_DEL',
          phones: { primaryPhone, secondaryPhone },
          ...remembering,
        });
      }
      case 'VERIFY_SECQ':
        return account.question && isSame(request.answer, account.question.answer)
          ? finish(request.rememberDevice)
          : refuse(wrong.answer);
      case 'CHOOSE_DEL': {
        const { delPhone, delMechanism } = request.userPhone;
        const to = (account.phones ?? [samplePhoneNumber])[delPhone === 'SECONDARY' ? 1 : 0];
        if (!to) return refuse(wrong.order);
        const text = String(crypto.getRandomValues(new Uint32Array(1))[0]! % 1_000_000).padStart(
          6,
          '0',
        );
        signIn.code = { text, until: world.now().getTime() + codesLast };
        world.send({
          to,
          by: delMechanism === 'VOICE' ? 'call' : 'sms',
          subject: 'Your code',
          text: `Your code is ${text}.`,
        });
        return context.json({ action: 'VERIFY_OTP' });
      }
      case 'VERIFY_OTP': {
        const { code } = signIn;
        if (!code || code.until < world.now().getTime() || !isSame(request.otp, code.text))
          return refuse(wrong.answer);
        signIn.code = undefined;
        return finish(request.rememberDevice);
      }
      default:
        return refuse(wrong.order);
    }
  });

  /** The page that checks the phone. Its result is on a second page. */
  app.get('/loginLite-rem/v1/risk', (context) => {
    const signIn = signInOf(context);
    const isJudged =
      context.req.query('done') !== undefined && signIn && !signIn.account.isNeverJudged;
    const script = isJudged
      ? `var message = "${signIn.token}"`
      : signIn?.account.isNeverJudged
        ? ''
        : 'location.replace("?done")';
    return context.html(`<!doctype html><title>One moment</title><script>${script}</script>`, 200, {
      'cache-control': 'no-store',
    });
  });

  /** Sends the name and password again. The session only starts if all checks were passed. */
  app.post('/smlogin/login.fcc', async (context) => {
    const signIn = signInOf(context);
    const { user, passwd, target } = await context.req.parseBody();
    const isProved =
      signIn?.isProved && signIn.user.username === user && signIn.user.password === passwd;
    if (!isProved || new URL(String(target), context.req.url).pathname !== postLogin)
      return context.json({ errorCode: wrong.CREDENTIALS }, 401);
    directoryOf(context.var.world).signIns.delete(getCookie(context, signInCookie)!);
    return context.json(openSession(context, signIn.user));
  });

  for (const [path, title] of [
    ['login/selfhealing/index.html', 'Forgot your username or password?'],
    ['sign-up', 'Request access'],
  ] as const) {
    app.get(`/sandbox/outside/${path}`, () =>
      outsidePage(title, '<p>This is done here, in a browser.</p>'),
    );
  }

  /** Changes a password, as if in a browser: `{ username: "employee", password: "changed" }`. */
  app.post('/sandbox/password', async (context) => {
    const { username, password } = await context.req.json();
    const user = directoryOf(context.var.world).userNamed(username);
    if (!user) return new Response(null, { status: 404 });
    user.password = password;
    return new Response(null, { status: 204 });
  });
}
