import { newFile } from '@vandrel/core/browser-file';
import { type FileOnPhone, nativeBridge } from '@vandrel/framework/native-bridge';

type Answer<Given extends unknown[]> = (...given: Given) => void;

const service = 'vandrel-file-handler';
const send = (
  done: (...answer: any[]) => void,
  failed: Answer<[code: string]>,
  action: string,
  ...parameters: unknown[]
) => nativeBridge()!.exec!(done, failed, service, action, parameters);

/**
 * The app's own plugin for files. The phone downloads a URL itself, and sends the token for
 * authorization.
 */
export const fileHandler = {
  openFromUrl: (
    done: Answer<[file: FileOnPhone]>,
    failed: Answer<[code: string]>,
    url: string,
    filename: string,
    authToken?: string,
  ) => send(done, failed, 'openFromUrl', url, filename, authToken),
  downloadFromUrl: (
    done: Answer<[file: FileOnPhone]>,
    failed: Answer<[code: string]>,
    url: string,
    filename: string,
    authToken?: string,
  ) => send(done, failed, 'downloadFromUrl', url, filename, authToken),
  selectFileFromUserDevice(
    done: Answer<[files: File[]]>,
    failed: Answer<[code: string]>,
    mimeTypes: readonly string[],
    allowMultiple: boolean,
  ) {
    const read = (names: readonly string[], ...contents: ArrayBuffer[]) =>
      done(names.map((name, index) => newFile([contents[index]!], name)));
    send(read, failed, 'selectFileFromUserDevice', mimeTypes, allowMultiple);
  },
};
