import { dataUrlOf } from '@vandrel/core/base64';
import type { DataError } from '@vandrel/core/data';
import { NativeError, type PortalError } from '../errors/errors';
import { inject } from '../injector/injector';
import { LocaleService } from '../locale/locale';
import { VandrelMessage } from '../messages/messages';
import type { FileOnPhone } from '../native-bridge/native-bridge';
import { PluginManager } from '../plugins/plugins';
import { toast } from '../toasts/toasts';
import { dataLayer } from '../transfer/transfer';
import { type Key, phoneTexts } from './phone-texts';

/** Opens a file that the page has in memory. */
export async function openBlob(name: string, file: Blob): Promise<void> {
  const payload = {
    blobString: await dataUrlOf(file),
    name: safe(name),
    type: file.type,
    result: undefined as FileOnPhone | undefined,
  };
  try {
    await inject(PluginManager).firePluginEvent('fileOpener.base64Open', payload);
  } catch (reason) {
    throw await failure(reason, 'NativeFileOpener');
  }
  await tellPlace(payload.result);
}

const fetching = new Map<string, Promise<void>>();

/**
 * Opens a file from a service. If the phone app supports it, the phone loads the file itself.
 * Several clicks while it loads only load it once.
 */
export function openFromService(
  name: string,
  address: string,
  contents?: () => Promise<Blob>,
): Promise<void> {
  const opening =
    fetching.get(address) ??
    fetchAndOpen(name, address, contents).finally(() => fetching.delete(address));
  fetching.set(address, opening);
  return opening;
}

async function fetchAndOpen(name: string, address: string, contents = () => fetched(address)) {
  const plugins = inject(PluginManager);
  if (!plugins.isPluginRegistered('file-handler')) return openBlob(name, await contents());
  const { href: url } = new URL(address, location.href);
  const payload: { url: string; filename: string; result?: FileOnPhone; errorCode?: string } = {
    url,
    filename: safe(name),
  };
  await plugins.firePluginEvent('file-handler.openFromUrl', payload);
  // The phone's own request isn't signed in, and the phone can't ask the user to sign in. The page
  // can, so it loads the file.
  if (payload.errorCode === 'ERROR_HTTP_401') return openBlob(name, await contents());
  if (payload.errorCode) throw await failure(payload.errorCode);
  await tellPlace(payload.result);
}

/**
 * Replaces characters that aren't allowed. Slashes would save the file outside of the documents
 * folder. Android doesn't save files with any of the others in their names.
 */
const safe = (name: string) => name.replace(/[\\/:*?"<>|]/g, '-');

async function fetched(address: string): Promise<Blob> {
  const { data } = await dataLayer
    .fetch({ url: address, responseType: 'blob' })
    .catch(async (reason: DataError) => {
      throw await failure(`ERROR_HTTP_${reason.response.status}`);
    });
  return data as Blob;
}

/** Tells the user where the file was saved, unless it is already open. */
async function tellPlace({ opened, downloadedPath }: FileOnPhone = {}) {
  if (opened || !downloadedPath) return;
  const locale = inject(LocaleService);
  await locale.ready([phoneTexts]);
  await toast(locale.text('files.saved', [downloadedPath]));
}

const reasons = new Map<string, Key>([
  ['ERROR_INSUFFICIENT_SPACE', 'files.noSpace'],
  ['ERROR_PERMISSION_DENIED', 'files.notAllowed'],
  ['ERROR_HTTP_401', 'files.notSignedIn'],
  ['ERROR_NO_APP', 'files.noApp'],
  ['ERROR_UNREADABLE', 'files.noApp'],
]);

/** Turns an error code of the phone into an error with a message for the user. */
async function failure(reason: unknown, name = 'NativeError'): Promise<PortalError> {
  const code =
    typeof reason === 'string'
      ? reason
      : ((reason as NativeError | undefined)?.code ?? 'ERROR_UNKNOWN');
  await inject(LocaleService).ready([phoneTexts]);
  const text = reasons.get(code) ?? ('files.notReached' satisfies Key);
  const message = new VandrelMessage(undefined, text, 'ERROR', [], 'files.failed' satisfies Key);
  return new NativeError('failed to open file', {
    name,
    severity: 'NONE',
    code,
    messageGroup: { messages: [message] },
  });
}
