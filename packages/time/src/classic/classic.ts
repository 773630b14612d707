import { namedError } from '@vandrel/framework/errors';
import { mustHaveSucceeded } from '@vandrel/framework/frame-answer';
import { type ClientSelectionItem, clientPlatform } from '@vandrel/framework/global-state';
import { delay } from 'es-toolkit';
import { timeAccount } from '../account/account';

export type ClassicPage =
  | 'HOME'
  | 'TIME_CARDS'
  | 'SCHEDULES'
  | 'REPORTS'
  | 'PAYROLL'
  | 'EMPLOYEE_PROFILE'
  | 'CONFIGURATION'
  | 'AUDITTRAILS';

/**
 * The form that is posted to the address from `GET_TIME_URL`. It signs the user in to the classic
 * application.
 */
interface ClassicSignIn {
  /** The token that `POST /token` returns. */
  token: string;
  clientId: string;
  userGuid: string;
  page: ClassicPage;
}

/** After this time, the page is shown even if it is still loading. In milliseconds. */
const longestWait = 30_000;

/**
 * Opens the classic application in a named frame, and resolves once it has loaded. The token is
 * posted in a form, as addresses may be logged on the way.
 */
export async function openClassic(
  frame: HTMLIFrameElement,
  page: ClassicPage,
  company: ClientSelectionItem | undefined,
  transaction: string,
): Promise<void> {
  const account = timeAccount(company);
  const address = await account.value(
    'ADMIN.TIMETRACK.BLENDEDEXPEREINCE.GET_TIME_URL',
    {},
    { transaction },
  );
  const { href, protocol, origin } = new URL(address ?? 'about:blank', location.href);
  const isSafe = protocol === 'https:' || origin === location.origin;
  if (!isSafe)
    throw namedError('UnsafeAddressError', 'The classic time application has no safe address.', {
      origin,
    });
  const token = await account.token();
  // The user has left the screen.
  if (!frame.isConnected) return;
  const { clientId = '' } = clientPlatform(company, 'TLR') ?? {};
  const loaded = new Promise((resolve) => frame.addEventListener('load', resolve, { once: true }));
  postForm(href, frame.name, { token, clientId, userGuid: account.userGuid, page });
  await Promise.race([loaded, delay(longestWait)]);
  await mustHaveSucceeded(frame);
}

function postForm(action: string, target: string, fields: ClassicSignIn) {
  const form = Object.assign(document.createElement('form'), {
    method: 'post',
    action,
    target,
    hidden: true,
  });
  for (const [name, value] of Object.entries<string>({ ...fields }))
    form.append(Object.assign(document.createElement('input'), { name, value }));
  document.body.append(form);
  form.submit();
  form.remove();
}
