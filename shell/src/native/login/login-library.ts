import { isPlainObject } from 'es-toolkit';
import type { SignedInUser } from '../../login/sign-in';
import { postHeaders } from '../../start/post-headers';
import { phoneRequestHeaders, phoneServerAddress } from '../phone-server';

/** In a response, the next step. In a request, its purpose. */
type LoginAction =
  | 'INIT_AUTH0'
  | 'RISK_EVAL_AUTH0'
  | 'RISK_RESULT_AUTH0'
  | 'VERIFY_SECQ'
  | 'CHOOSE_DEL'
  | 'VERIFY_OTP'
  | 'SUCCESS';

export type PhoneChoice = 'PRIMARY' | 'SECONDARY';
export type DeliveryMethod = 'SMS' | 'VOICE';

/** The requests of the sign-in. The service identifies the sign-in by a cookie. */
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
  | {
      type: 'createRequestOTPRequest';
      action: 'CHOOSE_DEL';
      userPhone: { delPhone: PhoneChoice; delMechanism: DeliveryMethod };
    }
  | {
      type: 'createVerifySecQRequest';
      action: 'VERIFY_SECQ';
      answer: string;
      rememberDevice: boolean;
    }
  | {
      type: 'createVerifyOTPRequest';
      action: 'VERIFY_OTP';
      username: string;
      otp: string;
      rememberDevice: boolean;
    };

/**
 * The response of the service. It contains what the next step needs; other members may be missing.
 */
export interface LoginAnswer {
  action: LoginAction;
  /** The reason why the service rejected the request. This isn't a technical error. */
  errorResponse?: { errorCode: string | number };
  /** Only with "RISK_EVAL_AUTH0": the path of the page that checks the risk. */
  riskCheckUrl?: string;
  /** True if the account must be reset first. Until then, the user can't sign in here. */
  userHasResetFlag?: boolean;
  securityQuestion?: string;
  /** The visible digits of the phone numbers, such as "0142". */
  phones?: { primaryPhone: string; secondaryPhone?: string };
  /** Only with "VERIFY_OTP": how the code was sent, if the user didn't choose it. */
  deliveryMethod?: DeliveryMethod;
  hideRememberMe?: boolean;
  securityLevel?: string;
}

/**
 * The reason why a sign-in failed. The code is missing if the service couldn't be reached or gave
 * no reason.
 */
export class LoginFailure extends Error {
  override name = 'LoginFailure';
  constructor(
    readonly code?: string,
    /** The id by which support can find this attempt. */
    readonly transactionId?: string,
  ) {
    super(`The sign-in failed with ${code ?? 'no code'}.`);
  }
}

/** The time limit for the response, in milliseconds. */
const requestTimeout = 30_000;

async function post<T>(
  address: string,
  headers: Record<string, string>,
  body: BodyInit,
): Promise<T> {
  const init = {
    method: 'POST',
    headers: { ...headers, ...phoneRequestHeaders },
    body,
    credentials: 'include',
  } as const;
  const response = await fetch(`${phoneServerAddress()}${address}`, {
    ...init,
    signal: AbortSignal.timeout(requestTimeout),
  }).catch(() => undefined);
  const record = await response?.json().catch(() => undefined);
  const code = codeOf(record);
  if (response?.ok && record && code === undefined) return record;
  throw new LoginFailure(code, response?.headers.get('x-vndl-txid') ?? undefined);
}

/** Finds the error code in a response. It may be in a nested object, or be the whole response. */
function codeOf(response: unknown): string | undefined {
  if (isPlainObject(response)) return codeOf(response['errorCode'] ?? response['errorResponse']);
  return response ? String(response) : undefined;
}

export const askLogin = (request: LoginRequest) =>
  post<LoginAnswer>('/loginLite-rem/login', postHeaders(), JSON.stringify(request));

/** Opens the session when all checks have succeeded. */
export async function openSession(username: string, password: string): Promise<SignedInUser> {
  const form = new URLSearchParams({
    user: username,
    passwd: password,
    target: `${phoneServerAddress()}/loginLite-rem/postLogin.do`,
  });
  const user = await post<SignedInUser>('/smlogin/login.fcc', {}, form);
  if (!user.guid) throw new LoginFailure();
  return user;
}

/** The URL of the identity provider's pages, which open in a window of the app. */
const identityPages = () =>
  import.meta.env.VITE_IDENTITY_PAGES || `${phoneServerAddress()}/loginLite-rem`;
export const riskPageAddress = (path: string) =>
  new URL(`${identityPages()}/v1${path}`, location.href).href;
