import { withTimeout } from '@vandrel/framework/errors';
import { nativeBridge } from '@vandrel/framework/native-bridge';
import type { Credentials } from './fingerprint';
import { askLogin, type LoginAnswer, LoginFailure, riskPageAddress } from './login-library';

/**
 * The time limit for the risk check, in milliseconds. Without its result, the service asks for all
 * additional checks.
 */
const riskCheckTimeout = 10_000;

/**
 * A script for the identity provider's page. It sends the result, which the page stores in the
 * variable `message`.
 */
const postMessage = `if (typeof message === 'string' && message) appWindow.postMessage({ message: message });`;

/**
 * Opens the identity provider's page in a hidden window, where it checks the phone. Returns the
 * result for the service, or undefined if there is none.
 */
async function evaluateRisk(path: string): Promise<string | undefined> {
  const hiddenWindow = nativeBridge()?.inAppBrowser?.open(
    riskPageAddress(path),
    '_blank',
    'hidden=yes',
  );
  if (!hiddenWindow) return undefined;
  const result = new Promise<string>((resolve) => {
    hiddenWindow.addEventListener('loadstop', () =>
      hiddenWindow.executeScript({ code: postMessage }),
    );
    hiddenWindow.addEventListener('message', ({ data }) => {
      if (data?.message) resolve(String(data.message));
    });
  });
  const token = await withTimeout(result, riskCheckTimeout).catch(() => undefined);
  hiddenWindow.close();
  return token;
}

/** Checks the user name and password. The response says whether another check is needed. */
export async function checkCredentials({ username, password }: Credentials): Promise<LoginAnswer> {
  const { action } = await askLogin({
    type: 'createGetChallengeRequest',
    action: 'INIT_AUTH0',
    fedHint: null,
    username,
    password,
    processFedAuth: true,
    referrerUri: referrer(),
  });
  if (action !== 'RISK_EVAL_AUTH0') throw new LoginFailure();
  const { riskCheckUrl } = await askLogin({ type: 'createRiskEvalRequest', action, username });
  const tokenId = riskCheckUrl ? await evaluateRisk(riskCheckUrl) : undefined;
  return askLogin({ type: 'createRiskResultRequest', action: 'RISK_RESULT_AUTH0', tokenId });
}

function referrer(): string {
  try {
    return decodeURI(location.href);
  } catch {
    // The URL contains an invalid "%".
    return location.href;
  }
}
