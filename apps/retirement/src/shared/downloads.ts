import { newFile } from '@vandrel/core/browser-file';
import { mustBeShown, type RemoteOperationError } from '@vandrel/framework/errors';
import { messageTextOf } from '@vandrel/framework/messages';
import { saveFile, saveFrom } from '@vandrel/framework/save-file';
import { toast } from '@vandrel/framework/toasts';
import { Tracker } from '@vandrel/framework/tracking';
import { observable } from 'mobx';
import type { Link } from './records';
import { addressOf, askForFile, methodOf } from './remote';

/**
 * How long an error is shown, in milliseconds. Users need more time to read it than a success
 * message.
 */
const readingTime = 8000;

const extension = /\.\w{2,5}$/;

/**
 * Downloads the file behind a link. `name` is for example "Notice.pdf". The mobile app downloads it
 * by its address, unless the request isn't a GET.
 */
export async function downloadLinkedFile(link: Link, name: string, body?: unknown): Promise<void> {
  const method = methodOf(link) ?? (body === undefined ? 'GET' : 'POST');
  const contents = async () => {
    const call = method === 'GET' ? {} : { method, body };
    const { name: serviceName = '', blob } = await askForFile({ links: [link] }, link.rel, call);
    // The file can have another type than expected, so its own extension is used.
    const ownExtension = extension.exec(serviceName)?.[0];
    const fileName = ownExtension ? name.replace(extension, ownExtension) : name;
    return newFile([blob], fileName, { type: blob.type });
  };
  if (method === 'GET') return saveFrom(name, addressOf(link), contents);
  const file = await contents();
  await saveFile(file.name, file);
}

/**
 * Downloads files, several at a time, but each only once at a time. Errors are shown in a message.
 */
export class Downloads {
  private readonly running = observable.set<string>();

  constructor(private readonly onFailure: (error: unknown) => void = showError) {}

  isSaving(key: string): boolean {
    return this.running.has(key);
  }

  /** Returns true if the download was successful. */
  async save(key: string, work: () => Promise<unknown>): Promise<boolean> {
    if (this.running.has(key)) return false;
    this.running.add(key);
    try {
      await work();
      return true;
    } catch (error) {
      if (mustBeShown(error)) {
        Tracker.errors.log(error);
        this.onFailure(error);
      }
      return false;
    } finally {
      this.running.delete(key);
    }
  }
}

function showError(error: unknown) {
  const [message] = (error as RemoteOperationError).messageGroup?.messages ?? [];
  void toast(message ? messageTextOf(message) : 'retirement.notDownloaded', readingTime);
}
