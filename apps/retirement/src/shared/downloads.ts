import { newFile } from '@vandrel/core/browser-file';
import { mustBeTold, type RemoteOperationError } from '@vandrel/framework/errors';
import { messageTextOf } from '@vandrel/framework/messages';
import { saveFile, saveFrom } from '@vandrel/framework/save-file';
import { toast } from '@vandrel/framework/toasts';
import { Tracker } from '@vandrel/framework/tracking';
import { observable } from 'mobx';
import type { Link } from './records';
import { addressOf, askForFile, methodOf } from './remote';

/** In milliseconds: a reason takes longer to read than that something has worked. */
const readingTime = 8000;

const ending = /\.\w{2,5}$/;

/** Hands over the file behind a link under this name, "Notice.pdf". A phone fetches it itself, unless something is sent for it. */
export async function downloadLinkedFile(link: Link, name: string, body?: unknown): Promise<void> {
  const method = methodOf(link) ?? (body === undefined ? 'GET' : 'POST');
  const contents = async () => {
    const call = method === 'GET' ? {} : { method, body };
    const { name: own = '', blob } = await askForFile({ links: [link] }, link.rel, call);
    // It may be of another kind.
    return newFile([blob], name.replace(ending, ending.exec(own)?.[0] ?? '$&'), { type: blob.type });
  };
  if (method === 'GET') return saveFrom(name, addressOf(link), contents);
  const file = await contents();
  await saveFile(file.name, file);
}

/** Files that are being saved: several beside one another, none twice at a time. What goes wrong is told, and the page stays. */
export class Downloads {
  private readonly running = observable.set<string>();

  constructor(private readonly onFailure: (error: unknown) => void = tell) {}

  isSaving(key: string): boolean {
    return this.running.has(key);
  }

  /** Whether it has worked. */
  async save(key: string, work: () => Promise<unknown>): Promise<boolean> {
    if (this.running.has(key)) return false;
    this.running.add(key);
    try {
      await work();
      return true;
    } catch (error) {
      if (mustBeTold(error)) {
        Tracker.errors.log(error);
        this.onFailure(error);
      }
      return false;
    } finally {
      this.running.delete(key);
    }
  }
}

function tell(error: unknown) {
  const [said] = (error as RemoteOperationError).messageGroup?.messages ?? [];
  void toast(said ? messageTextOf(said) : 'retirement.notDownloaded', readingTime);
}
