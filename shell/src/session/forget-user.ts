import { forgetAnswers } from '@vandrel/framework/data-operations';
import { IVandrelDialogService } from '@vandrel/framework/dialogs';
import { logAndSwallow } from '@vandrel/framework/errors';
import { broadcast } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import { tracked } from '@vandrel/framework/tracking';
import { brandName } from '../frame/brand';
import { forgetRequestingUser } from '../start/early-requests';

/**
 * Takes everything off the page, so that neither the screen nor the browser's back button shows what was there. Views end with
 * it, and with them their subscriptions and streams; whatever else works for the user ends on "VANDREL_USER_LEFT".
 */
export function clearPage(notice = ''): void {
  broadcast('VANDREL_USER_LEFT');
  for (const dialog of inject(IVandrelDialogService).dialogs) dialog.end({ by: 'dismissal' });
  const place = Object.assign(document.createElement('main'), { className: 'full-page-notice', textContent: notice });
  place.setAttribute('role', 'status');
  document.body.replaceChildren(...(notice ? [place] : []));
  document.title = brandName;
}

/** The next user of a shared device finds nothing. What stays in local storage is kept under the user's own key. */
export function forgetUser(): void {
  forgetAnswers();
  void tracked(() => {
    forgetRequestingUser();
    sessionStorage.clear();
  });
  void forgetDatabases().catch(logAndSwallow('What the device keeps of them stays, encrypted.'));
}

/** Some browsers don’t tell which there are. */
async function forgetDatabases() {
  for (const { name } of (await indexedDB.databases?.()) ?? []) if (name?.startsWith('vandrel')) indexedDB.deleteDatabase(name);
}
