import { observed } from '@vandrel/framework/observed';
import type { PlaceInCompany } from '@vandrel/framework/place';
import { Adding, type Order } from '../adding/adding';
import { metadataOf, type NewFile } from '../adding/new-file';
import { PickedFiles } from '../adding/picked-files';
import { firstDay } from '../data/days';
import type { PersonShelf } from '../data/documents-service';
import { storeForPerson } from '../data/person-service';
import type { NewWorkerDocument } from '../data/records';
import { type Expiry, expirationOf, isExpiry, never } from '../sharing/expiry';
import type { Visibility } from '../sharing/paper-fields';
import { personReports } from './reports';

interface Settings {
  expiry: Expiry;
  visibility: Visibility;
}
const atFirst: Settings = { expiry: never, visibility: { isVisible: false } };

/** Files that become documents of one person: of the one whom the drawer was opened for, whoever is on show by then. */
export class AddPapers {
  settings = atFirst;
  readonly adding = new Adding<NewFile, Omit<NewWorkerDocument, 'type' | 'caId' | 'weId' | 'uploadId'>, PersonShelf>({
    orderOf: (file: NewFile) => this.orderOf(file),
    store: storeForPerson,
    onEmpty: () => this.reset(),
    done: ['documents.adding.done', 'documents.adding.doneMany'],
  });
  readonly picked = new PickedFiles(this.adding);

  constructor() {
    observed(this);
  }

  connect(place: PlaceInCompany) {
    return this.adding.connect(place);
  }

  get canSend(): boolean {
    return this.picked.isReady && this.adding.category !== '' && isExpiry(this.settings.expiry);
  }
  change(settings: Partial<Settings>): void {
    this.settings = { ...this.settings, ...settings };
  }
  async send(): Promise<void> {
    const { adding, settings, canSend } = this;
    const { category } = adding;
    if (!canSend) return;
    await adding.send();
    const { done } = adding.batch;
    if (done.length === adding.entries.length)
      personReports.add(
        done.map(({ item }) => item),
        category,
        settings.expiry,
        settings.visibility,
      );
  }

  private reset() {
    this.settings = atFirst;
    this.picked.reset();
    this.adding.choose('');
  }
  private orderOf(file: NewFile): Order<Omit<NewWorkerDocument, 'type' | 'caId' | 'weId' | 'uploadId'>> {
    const { expiry, visibility } = this.settings;
    const { isVisible, from } = visibility;
    return {
      metadata: {
        ...metadataOf(file),
        category: this.adding.category,
        workerVisible: isVisible,
        workerVisibleDate: isVisible && from ? firstDay(from) : null,
        ...expirationOf(expiry),
      },
      file: file.file,
    };
  }
}
