import { forgetAnswers } from '@vandrel/framework/data-operations';
import { IVandrelDialogService } from '@vandrel/framework/dialogs';
import { logAndSwallow } from '@vandrel/framework/errors';
import { broadcast } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import { tracked } from '@vandrel/framework/tracking';
import { brandName } from '../frame/brand';
import { forgetRequestingUser } from '../start/early-requests';

/**
 * Removes all content from the page, so that neither the screen nor the back button shows the
 * user's data. Views end their subscriptions when they are removed. Other code that works for the
 * user must stop at the event "VANDREL_USER_LEFT".
 */
export function clearPage(notice = ''): void {
  broadcast('VANDREL_USER_LEFT');
  for (const dialog of inject(IVandrelDialogService).dialogs) dialog.end({ by: 'dismissal' });
  const main = Object.assign(document.createElement('main'), {
    className: 'full-page-notice',
    textContent: notice,
  });
  main.setAttribute('role', 'status');
  document.body.replaceChildren(...(notice ? [main] : []));
  document.title = brandName;
}

/**
 * Deletes the user's data from the browser, because the device may be shared. Data in the local
 * storage is kept, but under the user's own key.
 */
export function forgetUser(): void {
  forgetAnswers();
  void tracked(() => {
    forgetRequestingUser();
    sessionStorage.clear();
  });
  void forgetDatabases().catch(logAndSwallow('What the device keeps of them stays, encrypted.'));
}

/** Some browsers can't list the databases. */
async function forgetDatabases() {
  const databases = (await indexedDB.databases?.()) ?? [];
  for (const { name } of databases) if (name?.startsWith('vandrel')) indexedDB.deleteDatabase(name);
}
