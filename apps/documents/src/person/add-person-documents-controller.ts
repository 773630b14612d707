import { observed } from '@vandrel/framework/observed';
import type { PlaceInCompany } from '@vandrel/framework/place';
import { AddingController, type Upload } from '../adding/adding-controller';
import { metadataOf, type NewFile } from '../adding/new-file';
import { PickedFiles } from '../adding/picked-files';
import { startInstantOf } from '../data/days';
import type { PersonShelf } from '../data/documents-service';
import { storeForPerson } from '../data/person-service';
import type { NewWorkerDocument } from '../data/records';
import { type Expiry, expirationOf, isValidExpiry, noExpiry } from '../sharing/expiry';
import type { Visibility } from '../sharing/person-document-fields';
import { personAnalytics } from './person-analytics';

interface Settings {
  expiry: Expiry;
  visibility: Visibility;
}
const initialSettings: Settings = { expiry: noExpiry, visibility: { isVisible: false } };

/**
 * Adds files as documents of one person. That person stays the same, even if the user opens another
 * one meanwhile.
 */
export class AddPersonDocumentsController {
  settings = initialSettings;
  readonly adding = new AddingController<
    NewFile,
    Omit<NewWorkerDocument, 'type' | 'caId' | 'weId' | 'uploadId'>,
    PersonShelf
  >({
    uploadOf: (file: NewFile) => this.uploadOf(file),
    store: storeForPerson,
    onEmpty: () => this.reset(),
    doneTexts: { one: 'documents.adding.done', many: 'documents.adding.doneMany' },
  });
  readonly pickedFiles = new PickedFiles(this.adding);

  constructor() {
    observed(this);
  }

  connect(place: PlaceInCompany) {
    return this.adding.connect(place);
  }

  get canSend(): boolean {
    return (
      this.pickedFiles.isReady && this.adding.category !== '' && isValidExpiry(this.settings.expiry)
    );
  }
  change(settings: Partial<Settings>): void {
    this.settings = { ...this.settings, ...settings };
  }
  async send(): Promise<void> {
    const { adding, settings, canSend } = this;
    const { category } = adding;
    if (!canSend) return;
    await adding.send();
    const addedFiles = adding.batch.done.map(({ item }) => item);
    if (addedFiles.length === adding.entries.length)
      personAnalytics.add(addedFiles, category, settings.expiry, settings.visibility);
  }

  private reset() {
    this.settings = initialSettings;
    this.pickedFiles.reset();
    this.adding.chooseCategory('');
  }
  private uploadOf(
    file: NewFile,
  ): Upload<Omit<NewWorkerDocument, 'type' | 'caId' | 'weId' | 'uploadId'>> {
    const { expiry, visibility } = this.settings;
    const { isVisible, visibleFrom } = visibility;
    return {
      metadata: {
        ...metadataOf(file),
        category: this.adding.category,
        workerVisible: isVisible,
        workerVisibleDate: isVisible && visibleFrom ? startInstantOf(visibleFrom) : null,
        ...expirationOf(expiry),
      },
      file: file.file,
    };
  }
}
