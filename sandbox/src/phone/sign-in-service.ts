import type { Context } from 'hono';
import { getCookie, setCookie } from 'hono/cookie';
import type { RequestContextVariables, SandboxApp } from '../area';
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
  /** True if the user has passed all checks. */
  isVerified?: boolean;
}

const signInCookie = 'LOGINTX';
const codeLifetime = 5 * 60_000;
const postLogin = '/loginLite-rem/postLogin.do';

const errorCodes = { CREDENTIALS: 2000, LOCKED: 2002, wrongAnswer: 4003, serviceFailed: 9999 };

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
const signInOf = (context: Context<{ Variables: RequestContextVariables }>) =>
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
    const isSame = (entered: unknown, expected: string) =>
      String(entered).trim().toLowerCase() === expected.toLowerCase();

    if (request.action === 'INIT_AUTH0') {
      const user = directory.userNamed(request.username);
      const account: Partial<PhoneAccount> =
        phoneAccounts.find(({ username }) => username === request.username) ?? {};
      const reason = tryPassword(user, request.password);
      const errorCode = account.refusal ?? (reason && errorCodes[reason]);
      if (errorCode === errorCodes.serviceFailed) return refuse(errorCode, 503);
      if (errorCode || !user)
        return context.json({ action: request.action, errorResponse: { errorCode } });
      const id = crypto.randomUUID();
      directory.signIns.set(id, { user, account, token: crypto.randomUUID() });
      setCookie(context, signInCookie, id, { path: '/', sameSite: 'Lax', httpOnly: true });
      return context.json({ action: 'RISK_EVAL_AUTH0' });
    }

    const signIn = signInOf(context);
    if (!signIn) return refuse(errorCodes.serviceFailed);
    const { user, account } = signIn;
    const finish = (isRemembered = false) => {
      if (isRemembered && !account.mayNotBeRemembered) directory.remembered.add(user.username);
      signIn.isVerified = !account.isBeingReset;
      return context.json({
        action: 'SUCCESS',
        ...(account.isBeingReset && { userHasResetFlag: true }),
      });
    };

    switch (request.action) {
      case 'RISK_EVAL_AUTH0':
        return context.json({ action: request.action, riskCheckUrl: '/risk' });
      case 'RISK_RESULT_AUTH0': {
        const isPhoneChecked = request.tokenId === signIn.token;
        const { question, phones } = account;
        const needsSecondFactor =
          !directory.remembered.has(user.username) && (question || phones) !== undefined;
        if (isPhoneChecked && !needsSecondFactor) return finish();
        const securityLevel = account.mayNotBeRemembered ? 'LEVEL_THREE' : undefined;
        if (question)
          return context.json({
            action: 'VERIFY_SECQ',
            securityQuestion: question.text,
            securityLevel,
          });
        const lastDigits = (phones ?? [samplePhoneNumber]).map((number) => number.slice(-4));
        const [primaryPhone, secondaryPhone] = lastDigits;
        return context.json({
          action: 'CHOOSE_DEL',
          phones: { primaryPhone, secondaryPhone },
          securityLevel,
        });
      }
      case 'VERIFY_SECQ':
        return account.question && isSame(request.answer, account.question.answer)
          ? finish(request.rememberDevice)
          : refuse(errorCodes.wrongAnswer);
      case 'CHOOSE_DEL': {
        const { delPhone, delMechanism } = request.userPhone;
        const [primaryPhone, secondaryPhone] = account.phones ?? [samplePhoneNumber];
        const to = delPhone === 'SECONDARY' ? secondaryPhone : primaryPhone;
        if (!to) return refuse(errorCodes.serviceFailed);
        const [randomNumber] = crypto.getRandomValues(new Uint32Array(1));
        const code = `${randomNumber! % 1_000_000}`.padStart(6, '0');
        signIn.code = { text: code, until: world.now().getTime() + codeLifetime };
        world.send({
          to,
          by: delMechanism === 'VOICE' ? 'call' : 'sms',
          subject: 'Your code',
          text: `Your code is ${code}.`,
        });
        return context.json({ action: 'VERIFY_OTP' });
      }
      case 'VERIFY_OTP': {
        const { code } = signIn;
        if (!code || code.until < world.now().getTime() || !isSame(request.otp, code.text))
          return refuse(errorCodes.wrongAnswer);
        signIn.code = undefined;
        return finish(request.rememberDevice);
      }
      default:
        return refuse(errorCodes.serviceFailed);
    }
  });

  /** The page that checks the phone. Its result is on a second page. */
  app.get('/loginLite-rem/v1/risk', (context) => {
    const signIn = signInOf(context);
    const isResultPage = context.req.query('done') !== undefined;
    let script = 'location.replace("?done")';
    if (signIn?.account.isNeverJudged) script = '';
    else if (signIn && isResultPage) script = `var message = "${signIn.token}"`;
    return context.html(`<!doctype html><title>One moment</title><script>${script}</script>`, 200, {
      'cache-control': 'no-store',
    });
  });

  /** Sends the name and password again. The session only starts if all checks were passed. */
  app.post('/smlogin/login.fcc', async (context) => {
    const signIn = signInOf(context);
    const { user, passwd, target } = await context.req.parseBody();
    const isVerified =
      signIn?.isVerified && signIn.user.username === user && signIn.user.password === passwd;
    const targetPath = new URL(String(target), context.req.url).pathname;
    if (!isVerified || targetPath !== postLogin)
      return context.json({ errorCode: errorCodes.CREDENTIALS }, 401);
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
