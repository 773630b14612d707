import { Action } from '@vandrel/framework/action';
import { objection } from '@vandrel/framework/errors';
import { VandrelMessage } from '@vandrel/framework/messages';
import { saveFrom } from '@vandrel/framework/save-file';
import { Tracker } from '@vandrel/framework/tracking';
import { isOurs } from '@vandrel/framework/transfer';
import { quon } from '@vandrel/quon/quon';
import { historyService } from './history-service';
import type { Key } from './texts/en';

/** Downloads example files. The link to each file is requested once and then reused. */
export class Examples {
  readonly downloading = new Action((fileKey: string) =>
    this.save(fileKey).catch((error) => {
      Tracker.errors.log(error);
      throw objection(
        new VandrelMessage(
          undefined,
          'qel.core.error.text',
          'ERROR',
          [],
          'setup.files.notSaved' satisfies Key,
        ),
      );
    }),
  );
  private readonly links = new Map<string, Promise<string>>();

  constructor(private readonly caid: string) {}

  private async save(fileKey: string): Promise<void> {
    const isKnown = this.links.has(fileKey);
    try {
      await downloadLinkedFile(await this.linkOf(fileKey));
    } catch (error) {
      this.links.delete(fileKey);
      if (!isKnown) throw error;
      // The link has expired, so this requests a new one.
      await this.save(fileKey);
    }
  }

  private linkOf(fileKey: string): Promise<string> {
    const link =
      this.links.get(fileKey) ?? historyService.exampleFileLink({ caid: this.caid, fileKey });
    this.links.set(fileKey, link);
    return link;
  }
}

function downloadLinkedFile(link: string): Promise<void> {
  const { href: url, pathname } = new URL(link, location.href);
  // File stores on other hosts allow requests from any page, but only without cookies.
  const request = quon.data.createRequest({
    url,
    responseType: 'blob',
    withCredentials: isOurs(url),
  });
  return saveFrom(decodeURIComponent(pathname.split('/').at(-1)!), url, () =>
    quon.data.rest<Blob>(request),
  );
}
