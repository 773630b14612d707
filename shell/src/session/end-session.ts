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

/** In milliseconds. */
const answerLimit = 5000;
const pause = 10_000;

/** On the server, which may refuse the first time, and take the token that it then gives. */
export async function endSession(): Promise<void> {
  const end = () => postKeepalive(`${serviceBase('tovlik.landing.remote.url')}/${LoginConstants.LANDING_SESSION_INVALIDATE}`);
  await end()
    .catch(end)
    .catch(async (failure: DataError) => {
      // It may have ended all the same: an answer that leads to another host cannot be read.
      if (failure.response?.status !== 401 && (await fetchSession())) throw failure;
    });
}

/** Whoever uses the browser next would have the session: the page says so, and goes on trying, since nobody may be there. */
export async function retryUntilSessionEnds(begun?: Promise<void>): Promise<void> {
  const tabs = inject(OtherTabs);
  const ends: (() => void)[] = [];
  await new Promise<unknown>((resolve) => {
    // A late answer counts, too.
    begun?.then(resolve, () => undefined);
    const end = () => tracked(() => withTimeout(endSession().then(resolve), answerLimit));
    const texts = [
      textOf('qel.landing.notSignedOut.title'),
      textOf('qel.landing.notSignedOut.text'),
      textOf('qel.core.label.retry'),
    ] as const;
    document.body.replaceChildren(fullPageNotice(...texts, end));
    const timer = setInterval(end, pause);
    // Whoever leaves all the same: no later page would try.
    addEventListener('pagehide', end);
    ends.push(
      () => clearInterval(timer),
      () => removeEventListener('pagehide', end),
      // Whoever signs in in another tab has one of their own, which is not ours to end.
      tabs.hear('signedIn', resolve),
    );
  });
  for (const end of ends) end();
}
