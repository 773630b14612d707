import { withTimeout } from '@vandrel/framework/errors';
import { nativeBridge } from '@vandrel/framework/native-bridge';
import type { Credentials } from './fingerprint';
import { askLogin, type LoginAnswer, LoginFailure, riskPageAddress } from './login-library';

/** In milliseconds. Without its word the service asks for everything that it can ask for. */
const longest = 10_000;

/** The page leaves its word in a variable of its own once it has looked at the phone. */
const postMessage = `if (typeof message === 'string' && message) appWindow.postMessage({ message: message });`;

/** Has the identity provider judge this phone, in a window that nobody sees. Gives what it hands over for the service, if it does. */
async function evaluateRisk(path: string): Promise<string | undefined> {
  const opened = nativeBridge()?.inAppBrowser?.open(riskPageAddress(path), '_blank', 'hidden=yes');
  if (!opened) return undefined;
  const word = new Promise<string>((resolve) => {
    opened.addEventListener('loadstop', () => opened.executeScript({ code: postMessage }));
    opened.addEventListener('message', ({ data }) => data?.message && resolve(String(data.message)));
  });
  const token = await withTimeout(word, longest).catch(() => undefined);
  opened.close();
  return token;
}

/** Gives what the service wants to know besides, if anything. */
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
    // A stray "%" in it.
    return location.href;
  }
}
