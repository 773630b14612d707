import type { DataError } from '@vandrel/core/data';
import { withTimeout } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { translator } from '@vandrel/framework/locale';
import { serviceBase } from '@vandrel/framework/page';
import { tracked } from '@vandrel/framework/tracking';
import { postKeepalive } from '../stage/teardown';
import { fullPageNotice } from '../start/full-page-notice';
import type { Key } from '../texts/en';
import { fetchSession } from './fetch-session';
import { LoginConstants } from './login-constants';
import { OtherTabs } from './other-tabs';

const textOf = translator<Key>();

/** The time limit for the response, in milliseconds. */
const requestTimeout = 5000;
const retryPeriod = 10_000;

/**
 * Ends the session on the server. The first request may be rejected with a new XSRF token, so it is
 * sent twice.
 */
export async function endSession(): Promise<void> {
  const end = () =>
    postKeepalive(
      `${serviceBase('tovlik.landing.remote.url')}/${LoginConstants.LANDING_SESSION_INVALIDATE}`,
    );
  await end()
    .catch(end)
    .catch(async (failure: DataError) => {
      // The session may have ended despite the error, because a redirect to another host can't be
      // read.
      if (failure.response?.status === 401) return;
      const session = await fetchSession();
      if (session) throw failure;
    });
}

/**
 * Shows that the user isn't signed out yet, and retries until the session has ended. Otherwise the
 * next user of the browser would have this session. It retries by itself, because the user may
 * already be gone.
 */
export async function retryUntilSessionEnds(firstRequest?: Promise<void>): Promise<void> {
  const tabs = inject(OtherTabs);
  const ends: (() => void)[] = [];
  await new Promise<unknown>((resolve) => {
    // The first request may still succeed.
    firstRequest?.then(resolve, () => undefined);
    const end = () => tracked(() => withTimeout(endSession().then(resolve), requestTimeout));
    const notice = fullPageNotice({
      title: textOf('qel.landing.notSignedOut.title'),
      text: textOf('qel.landing.notSignedOut.text'),
      buttonText: textOf('qel.core.label.retry'),
      onClick: end,
    });
    document.body.replaceChildren(notice);
    const timer = setInterval(end, retryPeriod);
    // Tries once more when the page is closed, because no other page would do it.
    addEventListener('pagehide', end);
    ends.push(
      () => clearInterval(timer),
      () => removeEventListener('pagehide', end),
      // Stops when someone signs in in another tab, because that new session must not be ended.
      tabs.listen('signedIn', resolve),
    );
  });
  for (const end of ends) end();
}
