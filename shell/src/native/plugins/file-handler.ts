import { newFile } from '@vandrel/core/browser-file';
import { type FileOnPhone, nativeBridge } from '@vandrel/framework/native-bridge';

type Callback<Arguments extends unknown[]> = (...given: Arguments) => void;

const service = 'vandrel-file-handler';
const send = (
  done: (...answer: any[]) => void,
  failed: Callback<[code: string]>,
  action: string,
  ...parameters: unknown[]
) => nativeBridge()!.exec!(done, failed, service, action, parameters);

/**
 * The app's own plugin for files. The phone downloads a URL itself, and sends the token for
 * authorization.
 */
export const fileHandler = {
  openFromUrl: (
    done: Callback<[file: FileOnPhone]>,
    failed: Callback<[code: string]>,
    url: string,
    filename: string,
    authToken?: string,
  ) => send(done, failed, 'openFromUrl', url, filename, authToken),
  downloadFromUrl: (
    done: Callback<[file: FileOnPhone]>,
    failed: Callback<[code: string]>,
    url: string,
    filename: string,
    authToken?: string,
  ) => send(done, failed, 'downloadFromUrl', url, filename, authToken),
  selectFileFromUserDevice(
    done: Callback<[files: File[]]>,
    failed: Callback<[code: string]>,
    mimeTypes: readonly string[],
    allowMultiple: boolean,
  ) {
    const passFiles = (names: readonly string[], ...contents: ArrayBuffer[]) =>
      done(names.map((name, index) => newFile([contents[index]!], name)));
    send(passFiles, failed, 'selectFileFromUserDevice', mimeTypes, allowMultiple);
  },
};
