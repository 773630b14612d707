import { isPlainObject } from 'es-toolkit';
import type { SignedInUser } from '../../login/sign-in';
import { postHeaders } from '../../start/post-headers';
import { phoneRequestHeaders, phoneServerAddress } from '../phone-server';

/** What an answer asks for next, and what a request is for. */
type LoginAction = 'INIT_AUTH0' | 'RISK_EVAL_AUTH0' | 'RISK_RESULT_AUTH0' | 'VERIFY_SECQ' | 'CHOOSE_DEL' | 'VERIFY_OTP' | 'SUCCESS';

export type PhoneChoice = 'PRIMARY' | 'SECONDARY';
export type DeliveryMethod = 'SMS' | 'VOICE';

/** In what is sent, each request is one of these; the service knows whose sign-in it belongs to by a cookie of its own. */
type LoginRequest =
  | {
      type: 'createGetChallengeRequest';
      action: 'INIT_AUTH0';
      fedHint: null;
      username: string;
      password: string;
      processFedAuth: true;
      referrerUri: string;
    }
  | { type: 'createRiskEvalRequest'; action: 'RISK_EVAL_AUTH0'; username: string }
  | { type: 'createRiskResultRequest'; action: 'RISK_RESULT_AUTH0'; tokenId?: string }
  | { type: 'createRequestOTPRequest'; action: 'CHOOSE_DEL'; userPhone: { delPhone: PhoneChoice; delMechanism: DeliveryMethod } }
  | { type: 'createVerifySecQRequest'; action: 'VERIFY_SECQ'; answer: string; rememberDevice: boolean }
  | { type: 'createVerifyOTPRequest'; action: 'VERIFY_OTP'; username: string; otp: string; rememberDevice: boolean };

/** The service's answer. What the next action needs comes along; the rest may be missing. */
export interface LoginAnswer {
  action: LoginAction;
  /** A refusal that is no failure of the service. */
  errorResponse?: { errorCode: string | number };
  /** With "RISK_EVAL_AUTH0": the path of the page that evaluates the risk. */
  riskCheckUrl?: string;
  /** The account is being reset: no sign-in here until that is done. */
  userHasResetFlag?: boolean;
  securityQuestion?: string;
  /** What may be seen of the numbers, such as "0142". */
  phones?: { primaryPhone: string; secondaryPhone?: string };
  /** With "VERIFY_OTP", where the code has been sent unasked. */
  deliveryMethod?: DeliveryMethod;
  hideRememberMe?: boolean;
  securityLevel?: string;
}

/** Why a sign-in did not go on. Without a code the service could not be reached, or has not said. */
export class LoginFailure extends Error {
  override name = 'LoginFailure';
  constructor(
    readonly code?: string,
    /** For whoever looks into it. */
    readonly transactionId?: string,
  ) {
    super(`The sign-in failed with ${code ?? 'no code'}.`);
  }
}

/** In milliseconds. */
const answerLimit = 30_000;

async function post<T>(address: string, headers: Record<string, string>, body: BodyInit): Promise<T> {
  const init = { method: 'POST', headers: { ...headers, ...phoneRequestHeaders }, body, credentials: 'include' } as const;
  const answer = await fetch(`${phoneServerAddress()}${address}`, { ...init, signal: AbortSignal.timeout(answerLimit) }).catch(
    () => undefined,
  );
  const record = await answer?.json().catch(() => undefined);
  const code = codeOf(record);
  if (answer?.ok && record && code === undefined) return record;
  throw new LoginFailure(code, answer?.headers.get('x-vndl-txid') ?? undefined);
}

/** It may stand in a record of its own, or be the whole answer. */
function codeOf(answer: unknown): string | undefined {
  if (isPlainObject(answer)) return codeOf(answer['errorCode'] ?? answer['errorResponse']);
  return answer ? String(answer) : undefined;
}

export const askLogin = (request: LoginRequest) => post<LoginAnswer>('/loginLite-rem/login', postHeaders(), JSON.stringify(request));

/** The checks have been passed: the session begins. */
export async function openSession(username: string, password: string): Promise<SignedInUser> {
  const form = new URLSearchParams({ user: username, passwd: password, target: `${phoneServerAddress()}/loginLite-rem/postLogin.do` });
  const user = await post<SignedInUser>('/smlogin/login.fcc', {}, form);
  if (!user.guid) throw new LoginFailure();
  return user;
}

/** The identity provider's pages, for a window of the app. */
const identityPages = () => import.meta.env.VITE_IDENTITY_PAGES || `${phoneServerAddress()}/loginLite-rem`;
export const riskPageAddress = (path: string) => new URL(`${identityPages()}/v1${path}`, location.href).href;
