import type { Day } from '@vandrel/core/day';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import type { PlaceInCompany } from '@vandrel/framework/place';
import { Tracker } from '@vandrel/framework/tracking';
import { canonicalizeUrl } from '../actions/links';
import { isAllowedName, longestName } from '../data/name';
import { loadRecipients } from '../data/sharing-service';
import { type Distribution, distributionMetadataOf, isReady } from '../sharing/distribution';
import { isSameSharing, type Sharing, sharedWithNobody } from '../sharing/sharing';
import type { Key } from '../texts/en';
import { AddingController, type Upload } from './adding-controller';

export const longestAddress = 2000;

export class NewLink {
  readonly uploadId = Tracker.generateUUID();
  address = '';
  title = '';

  constructor() {
    observed(this);
  }

  get name(): string {
    return this.title.trim() || this.address.trim();
  }
  get isBlank(): boolean {
    return this.name === '';
  }
  get addressFault(): Key | undefined {
    const address = this.address.trim();
    return address && canonicalizeUrl(address) ? undefined : 'documents.link.wrong';
  }
  get titleFault(): Key | undefined {
    return isAllowedName(this.title) && this.title.length <= longestName
      ? undefined
      : 'documents.fileName.wrong';
  }
  change(link: Partial<Pick<NewLink, 'address' | 'title'>>): void {
    Object.assign(this, link);
  }
}

interface Settings {
  sharing: Sharing;
  start?: Day;
  end?: Day;
}

export class AddLinksController {
  settings: Settings = { sharing: sharedWithNobody };
  readonly adding = new AddingController<NewLink>({
    uploadOf: (link) => this.uploadOf(link),
    isBlank: ({ isBlank }) => isBlank && !this.hasSettings,
    onBegin: ({ view, caid }) => {
      if (view !== 'LIBRARY') void this.recipients.clearAndLoad(caid);
    },
    onEmpty: () => this.reset(),
    doneTexts: { one: 'documents.link.done', many: 'documents.link.doneMany' },
  });
  readonly recipients = new Load(loadRecipients);

  constructor() {
    observed(this);
    this.add();
  }

  connect(place: PlaceInCompany) {
    return [...this.adding.connect(place), this.recipients.end];
  }

  get isForCompany(): boolean {
    return this.adding.shelf?.view !== 'LIBRARY';
  }
  /**
   * True if the user has chosen a category, readers or dates. They may do so before they enter a
   * link.
   */
  private get hasSettings(): boolean {
    const { sharing, start, end } = this.settings;
    return (
      this.adding.category !== '' ||
      !isSameSharing(sharing, sharedWithNobody) ||
      Boolean(start ?? end)
    );
  }
  get distribution(): Distribution {
    return { ...this.settings, caids: [], category: this.adding.category };
  }
  get canSend(): boolean {
    const { waitingItems, batch } = this.adding;
    return (
      waitingItems.length > 0 &&
      !batch.isRunning &&
      waitingItems.every(({ addressFault, titleFault }) => !addressFault && !titleFault) &&
      isReady(this.distribution)
    );
  }

  add(): void {
    this.adding.batch.add([new NewLink()]);
  }
  change(settings: Partial<Settings>): void {
    this.settings = { ...this.settings, ...settings };
  }
  async send(): Promise<void> {
    if (this.canSend) await this.adding.send();
  }

  private reset() {
    this.settings = { sharing: sharedWithNobody };
    this.adding.chooseCategory('');
  }
  private uploadOf({ name, address }: NewLink): Upload {
    const { sharedGroups, sharedWorkers, ...settings } = distributionMetadataOf(this.distribution);
    return {
      metadata: {
        ...settings,
        name,
        webLink: canonicalizeUrl(address.trim()),
        ...(this.isForCompany && { sharedGroups, sharedWorkers }),
      },
    };
  }
}
