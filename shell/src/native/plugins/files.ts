import { base64In, bytesOf } from '@vandrel/core/base64';
import { DeviceProfile } from '@vandrel/framework/device';
import type { NativeError } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { Logger } from '@vandrel/framework/logger';
import { type FileOnPhone, nativeBridge } from '@vandrel/framework/native-bridge';
import { type PluginDefinition, PluginManager } from '@vandrel/framework/plugins';
import { phoneText } from '../texts';
import { pluginError, promisify } from './calls';
import { fileHandler } from './file-handler';

const logger = Logger.get('vandrel.app.landing.FileOpener');

interface FileInPage {
  blobString: string;
  name?: string;
  type?: string;
  result?: FileOnPhone;
}
interface FileOnServer {
  url: string;
  filename: string;
  result?: FileOnPhone;
  errorCode?: string;
}

/**
 * Opens a file that is already in the page. It uses an app on the phone, or else our own viewer. It
 * rejects with an error code.
 */
export const fileOpener: PluginDefinition = {
  id: 'file-opener',
  events: {
    async 'fileOpener.base64Open'(payload: FileInPage) {
      const { blobString, name = '', type = '' } = payload;
      const base64 = base64In(blobString);
      const opener = nativeBridge()?.fileOpener;
      let errorCode = 'ERROR_NO_APP';
      if (opener) {
        const opening = promisify<FileOnPhone>((done, failed) =>
          opener.open({ base64, name, type }, done, failed),
        );
        payload.result = await opening.catch((reason) => {
          errorCode = reason;
          return undefined;
        });
        if (payload.result && payload.result.opened !== false) return;
      }
      const file = new Blob([bytesOf(base64)], { type });
      const isShown = await tryPreview(name, async () => file, payload.result);
      if (isShown && payload.result) recommendReader();
      if (!isShown && !payload.result?.downloadedPath) throw errorCode;
    },
  },
};

/** Opens or saves files that the phone downloads itself. */
export const fileFetcher: PluginDefinition = {
  id: 'file-handler',
  init(bridge) {
    if (!bridge?.exec) throw pluginError('file-handler plugin did not initialize correctly');
    bridge.modules = {
      ...bridge.modules,
      'vandrel-file-handler.vandrel-file-handler': fileHandler,
    };
  },
  events: {
    async 'file-handler.openFromUrl'(payload: FileOnServer) {
      const { url, filename } = payload;
      try {
        // No token is needed, because the phone sends the session's cookies.
        payload.result = await promisify<FileOnPhone>((done, failed) =>
          fileHandler.openFromUrl(done, failed, url, filename),
        );
        if (payload.result?.opened !== false) return;
        const isShown = await tryPreview(filename, () => contentsOf(url), payload.result);
        if (isShown) recommendReader();
        else if (!payload.result.downloadedPath) payload.errorCode = 'ERROR_NO_APP';
      } catch (reason) {
        payload.errorCode = codeOf(reason);
      }
    },
  },
};

/** Plugins reject with a code, other functions with an error. */
function codeOf(reason: unknown): string {
  if (typeof reason === 'string') return reason;
  return (reason as NativeError | undefined)?.code ?? 'ERROR_UNKNOWN';
}

async function contentsOf(url: string): Promise<Blob> {
  const answer = await fetch(url, { credentials: 'include' });
  if (!answer.ok) throw `ERROR_HTTP_${answer.status}`;
  return answer.blob();
}

/**
 * Shows the file in our own viewer if no app can open it. If that fails but the phone has saved the
 * file, the user is told where it is.
 */
async function tryPreview(
  name: string,
  contents: () => Promise<Blob>,
  savedFile?: FileOnPhone,
): Promise<boolean> {
  try {
    return await showIfPdf(name, await contents());
  } catch (error) {
    if (!savedFile?.downloadedPath) throw error;
    logger.warn('The file is kept on the phone, but can’t be read here.', error);
    return false;
  }
}

/**
 * Shows a PDF in our viewer. It checks the contents, because some services send a wrong type.
 * Returns false for other files, which only apps on the phone can open.
 */
async function showIfPdf(name: string, file: Blob): Promise<boolean> {
  const fileStart = await file.slice(0, 5).text();
  if (fileStart !== '%PDF-') return false;
  const { showPdf } = await import('./viewer');
  await showPdf(name, file.slice(0, file.size, 'application/pdf'));
  return true;
}

let hasRecommended = false;

/** Recommends installing a PDF app, but only once. iPhones always have one. */
function recommendReader() {
  if (hasRecommended || DeviceProfile.isIPhone) return;
  hasRecommended = true;
  const message = phoneText('noReader');
  inject(PluginManager)
    .firePluginEvent('show-native-dialog', { message }, { quiet: true })
    .catch(() => {
      logger.error('unable to use  native dialog: not available');
      alert(message);
    });
}
