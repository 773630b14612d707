import { namedError } from '@vandrel/framework/errors';
import { mustHaveSucceeded } from '@vandrel/framework/frame-answer';
import { type ClientSelectionItem, clientPlatform } from '@vandrel/framework/global-state';
import { delay } from 'es-toolkit';
import { timeAccount } from '../account/account';

/** Which page of the classic application opens first. */
export type ClassicPage =
  'HOME' | 'TIME_CARDS' | 'SCHEDULES' | 'REPORTS' | 'PAYROLL' | 'EMPLOYEE_PROFILE' | 'CONFIGURATION' | 'AUDITTRAILS';

/** What is posted to the address that `GET_TIME_URL` tells: whom the classic application signs in, for which company, and where it opens. */
interface ClassicSignIn {
  /** As `POST /token` gives it. */
  token: string;
  clientId: string;
  userGuid: string;
  page: ClassicPage;
}

/** A page that takes longer shows as it comes. */
const patience = 30_000;

/**
 * Opens the classic application in a frame that has a name, for a company, and resolves when it is there. The token travels in
 * a form: an address would be written down on its way.
 */
export async function openClassic(
  frame: HTMLIFrameElement,
  page: ClassicPage,
  company: ClientSelectionItem | undefined,
  transaction: string,
): Promise<void> {
  const account = timeAccount(company);
  const address = await account.value('ADMIN.TIMETRACK.BLENDEDEXPEREINCE.GET_TIME_URL', {}, { transaction });
  const { href, protocol, origin } = new URL(address ?? 'about:blank', location.href);
  if (protocol !== 'https:' && origin !== location.origin)
    throw namedError('UnsafeAddressError', 'The classic time application has no safe address.', { origin });
  const token = await account.token();
  // Whoever has turned to something else does not wait for it.
  if (!frame.isConnected) return;
  const { clientId = '' } = clientPlatform(company, 'TLR') ?? {};
  const loaded = new Promise((resolve) => frame.addEventListener('load', resolve, { once: true }));
  post(href, frame.name, { token, clientId, userGuid: account.userGuid, page });
  await Promise.race([loaded, delay(patience)]);
  await mustHaveSucceeded(frame);
}

function post(action: string, target: string, fields: ClassicSignIn) {
  const form = Object.assign(document.createElement('form'), { method: 'post', action, target, hidden: true });
  for (const [name, value] of Object.entries<string>({ ...fields }))
    form.append(Object.assign(document.createElement('input'), { name, value }));
  document.body.append(form);
  form.submit();
  form.remove();
}
