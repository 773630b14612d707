import type { Day } from '@vandrel/core/day';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import type { PlaceInCompany } from '@vandrel/framework/place';
import { isSwitchedOn } from '@vandrel/framework/switches';
import { Tracker } from '@vandrel/framework/tracking';
import { uploadFault } from '@vandrel/framework/upload';
import { UserInfoHelper } from '@vandrel/framework/user';
import { reaction } from 'mobx';
import { addingAnalytics } from '../analytics';
import { type Category, CategoryService } from '../data/category-service';
import { switches } from '../data/codes';
import type { Shelf } from '../data/documents-service';
import type { NewDocument } from '../data/records';
import { loadRecipients } from '../data/sharing-service';
import { changeForm, type StoreResult, storeDocument } from '../data/storing';
import {
  canReachEverybody,
  type ServedCompany,
  servedCompanies,
  servedCompanyOf,
} from '../sharing/companies';
import {
  type Distribution,
  distributionMetadataOf,
  isReady,
  type Placement,
} from '../sharing/distribution';
import {
  type NotificationChoice,
  notificationChoiceLimit,
  overridesOf,
  preferredNotification,
} from '../sharing/notification';
import { type Sharing, sharedWithNobody } from '../sharing/sharing';
import { AddingController, type FormToPublish, type Upload } from './adding-controller';
import { metadataOf, type NewFile } from './new-file';
import { PickedFiles } from './picked-files';

/**
 * What the readers of new documents have to do. Empty if nothing is chosen yet. `FORM` means that
 * the form itself defines it.
 */
type Asked = '' | 'NONE' | 'E_SIGNATURE' | 'ACKNOWLEDGE' | 'FORM';

interface Settings {
  /** The ids of further companies that get the documents, too. */
  otherCaids: readonly string[];
  asks: Asked;
  /** The number of days as the user typed it. */
  daysUntilDue: string;
  placement: Placement;
  sharing: Sharing;
  notification: NotificationChoice;
  start?: Day;
  end?: Day;
  /** The statement that readers agree to, if the user has changed its wording. */
  statement?: string;
}

const initialSettings: Settings = {
  otherCaids: [],
  asks: '',
  daysUntilDue: '',
  placement: { onboarding: false, myDocuments: false },
  sharing: sharedWithNobody,
  notification: preferredNotification,
};
const inOwnListOnly: Placement = { onboarding: false, myDocuments: true };

/**
 * Returns the other companies that the user can add documents to at once, and the categories that
 * all companies have. Returns none if the user only has access to some employees of the current
 * company, as it isn't among the companies then.
 */
async function loadPartners(
  ownCaid: string,
): Promise<{ companies: readonly ServedCompany[]; categories: readonly Category[] }> {
  const companies = await servedCompanies();
  if (companies.length < 2 || !companies.some(({ caid }) => caid === ownCaid))
    return { companies: [], categories: [] };
  try {
    const categories = await inject(CategoryService).loadStandard('COMPANY');
    return { companies, categories };
  } catch (error) {
    // Without these categories, the drawer still works for the current company.
    Tracker.errors.log(error);
    return { companies: [], categories: [] };
  }
}

/**
 * True if a form only works in its own company, because it names a second signer or contains custom
 * fields of that company.
 */
const isBoundToCompany = ({ facts }: FormToPublish): boolean =>
  facts.customFieldIndicator ||
  facts.documentSigners.some(({ signerTypeId }) => signerTypeId === 'STATIC_WEID_SIGNER');

function publish(
  { facts }: FormToPublish,
  shelf: Shelf,
  metadata: Omit<NewDocument, 'type'>,
  file: File,
): Promise<StoreResult> {
  if (!facts.docId || metadata.caIds) return storeDocument(shelf, metadata, file);
  // The old version may have had a due date, so null removes it.
  return changeForm(shelf, { ...facts, ackDaysUntilDue: null, ...metadata }, file);
}

/** Adds files as documents of one or several companies, or of the library. */
export class AddDocumentsController {
  settings: Settings = initialSettings;
  readonly adding = new AddingController<NewFile>({
    uploadOf: (file) => this.uploadOf(file),
    closesWithoutQuestion: true,
    saving: () => this.publishing,
    onBegin: ({ view, caid }) => {
      if (view === 'LIBRARY') return;
      const { form } = this;
      if (!form || !isBoundToCompany(form)) void this.partners.clearAndLoad(caid);
      void this.recipients.clearAndLoad(caid);
      if (!form) return;
      this.pickedFiles.setFixedFile(form.file);
      this.change({ ...form.settings, asks: 'FORM' });
      this.adding.chooseCategory(form.facts.category ?? '');
      this.settingsOfForm = this.settings;
    },
    isBlank: () => this.isUnchanged,
    store: async (shelf, metadata, file) => {
      const { form } = this;
      if (!form) return storeDocument(shelf, metadata, file);
      try {
        this.publishing = publish(form, shelf, metadata, file!);
        const stored = await this.publishing;
        this.isPublished ||= !stored.failedCaids.includes(shelf.caid);
        form.analytics.stored(this.distribution);
        return stored;
      } catch (error) {
        form.analytics.failed(error);
        throw error;
      } finally {
        this.publishing = undefined;
      }
    },
    onEmpty: () => this.reset(),
    doneTexts: { one: 'documents.adding.done', many: 'documents.adding.doneMany' },
  });
  readonly pickedFiles = new PickedFiles(this.adding, () => this.areToSign);
  readonly partners = new Load(loadPartners);
  readonly recipients = new Load(loadRecipients);
  /** The company in which the drawer was opened. */
  private ownCompany: ServedCompany | undefined = undefined;
  private hasConfirmed = false;
  /** The settings that a form starts with. */
  private settingsOfForm: Settings | undefined = undefined;
  /**
   * The form that is being published. Closing the drawer waits for it, as the user could otherwise
   * publish the form a second time.
   */
  private publishing: Promise<StoreResult> | undefined = undefined;
  /** True when the form is stored in its own company, even if other companies have refused it. */
  isPublished = false;

  constructor() {
    observed(this);
  }

  connect(place: PlaceInCompany) {
    this.ownCompany = servedCompanyOf(place.company);
    const stopChecking = reaction(
      () => (this.areToSign ? this.files : []),
      (files) => {
        for (const file of files) void file.checkPages();
      },
    );
    return [...this.adding.connect(place), this.partners.end, this.recipients.end, stopChecking];
  }

  get form(): FormToPublish | undefined {
    const { context } = this.adding.drawer;
    return context && 'form' in context ? context.form : undefined;
  }
  /**
   * True if the user has changed nothing since the drawer opened. They can then go back to the
   * form's fields without a question.
   */
  private get isUnchanged(): boolean {
    const { form, adding, settings, settingsOfForm } = this;
    return (
      form !== undefined &&
      !adding.hasBegun &&
      settings === settingsOfForm &&
      adding.category === (form.facts.category ?? '')
    );
  }
  /** False for the library: its documents are for all clients, so no readers are chosen. */
  get isForCompany(): boolean {
    return this.adding.shelf?.view !== 'LIBRARY';
  }
  get files(): readonly NewFile[] {
    return this.pickedFiles.files;
  }

  get companies(): readonly ServedCompany[] {
    const { ownCompany } = this;
    if (!ownCompany) return [];
    const { otherCaids } = this.settings;
    const partners = this.partners.value?.companies ?? [];
    return [ownCompany, ...partners.filter(({ caid }) => otherCaids.includes(caid))];
  }
  get areSeveral(): boolean {
    return this.companies.length > 1;
  }
  get categories(): readonly Category[] {
    const all = this.areSeveral ? this.partners.value?.categories : this.adding.categories.value;
    return (all ?? []).filter(({ isCategoryRestrictedByAccess }) => !isCategoryRestrictedByAccess);
  }

  get isAsking(): boolean {
    return this.settings.asks !== '' && this.settings.asks !== 'NONE';
  }
  /** True if the form needs a second signature. */
  get isSignedByTwo(): boolean {
    return (this.form?.facts.documentSigners.length ?? 0) > 1;
  }
  private get areToSign(): boolean {
    return this.settings.asks === 'E_SIGNATURE';
  }
  /** Only PDF files can be signed. */
  get canBeSigned(): boolean {
    return this.files.every(({ extension }) => extension === 'pdf');
  }
  get hasPlacement(): boolean {
    return (
      this.isForCompany &&
      this.companies.every(({ caid, hasOnboarding }) => hasOnboarding && canReachEverybody(caid))
    );
  }
  /** New employees only get documents that ask them to do something. */
  get placement(): Placement {
    return this.settings.asks === 'NONE' ? inOwnListOnly : this.settings.placement;
  }
  /**
   * Documents that only appear in a new employee's tasks have no due date of their own. They are
   * due with the other tasks.
   */
  get canBeDue(): boolean {
    const { onboarding, myDocuments } = this.placement;
    return this.isAsking && !(this.hasPlacement && onboarding && !myDocuments);
  }
  get hasNotification(): boolean {
    const { everyoneGroupId, weids } = this.settings.sharing;
    const isShared = everyoneGroupId !== undefined || weids.length > 0;
    const reached = this.recipients.value?.individuals.length ?? notificationChoiceLimit;
    return (
      isSwitchedOn(switches.overrides) &&
      this.isAsking &&
      isShared &&
      !this.areSeveral &&
      reached < notificationChoiceLimit
    );
  }

  get distribution(): Distribution {
    const { sharing, start, end, daysUntilDue, notification } = this.settings;
    return {
      caids: this.companies.map(({ caid }) => caid),
      category: this.adding.category,
      sharing,
      start,
      end,
      daysUntilDue: this.canBeDue ? Number(daysUntilDue) : undefined,
      placement: this.hasPlacement ? this.placement : undefined,
      notification: this.hasNotification ? notification : undefined,
    };
  }
  get canSend(): boolean {
    const { pickedFiles, settings, unpublishedFiles } = this;
    return (
      (pickedFiles.isReady || unpublishedFiles.length > 0) &&
      (settings.asks !== '' || !this.isForCompany) &&
      isReady(this.distribution)
    );
  }
  /** The statement that the user has to confirm before the documents are sent. */
  get statementToShow(): 'E_SIGNATURE' | 'ACKNOWLEDGE' | undefined {
    const { asks } = this.settings;
    if (this.hasConfirmed) return undefined;
    return asks === 'E_SIGNATURE' || asks === 'ACKNOWLEDGE' ? asks : undefined;
  }
  /** The form, if it wasn't accepted and can be sent again. */
  private get unpublishedFiles(): readonly NewFile[] {
    if (!this.form) return [];
    const sendable = this.adding.failedEntries.filter(
      ({ error }) => uploadFault(error) !== 'infected',
    );
    return sendable.map(({ item }) => item);
  }
  /** After the first try the settings can't change, as files may be stored with them already. */
  get isReadOnly(): boolean {
    const { adding, unpublishedFiles } = this;
    return adding.hasBegun && !unpublishedFiles.some((file) => adding.canRename(file));
  }
  /**
   * Where the firm is a co-employer of the people, its own wording of the statement can't be
   * changed.
   */
  get canReword(): boolean {
    return (
      this.settings.asks === 'ACKNOWLEDGE' &&
      !this.companies.some(({ clientId }) => UserInfoHelper.helper?.clientHasPeo(clientId))
    );
  }
  /**
   * The changed wording. It only applies to acknowledgements, and not if the user chooses a
   * signature instead.
   */
  get statement(): string | undefined {
    return this.canReword ? this.settings.statement : undefined;
  }

  change(settings: Partial<Settings>): void {
    if (settings.asks !== undefined) this.hasConfirmed = false;
    this.settings = { ...this.settings, ...settings };
  }

  chooseCategory(category: string): void {
    this.adding.chooseCategory(category);
    if (!this.form) addingAnalytics.category(category, this.files);
  }

  /**
   * People and groups can't be chosen for several companies. The choice is reset when the user
   * switches, so that nobody gets a document by a choice that is no longer visible.
   */
  chooseOtherCompanies(others: readonly string[]): void {
    const wereSeveral = this.areSeveral;
    this.change({ otherCaids: others });
    if (wereSeveral !== this.areSeveral) this.change({ sharing: sharedWithNobody });
    if (!this.categories.some(({ id }) => id === this.adding.category))
      this.adding.chooseCategory('');
  }

  pick(files: readonly File[]): void {
    this.pickedFiles.pick(files);
    if (this.areToSign && !this.canBeSigned) this.change({ asks: 'NONE' });
  }

  /**
   * Sends the documents. If readers have to sign or acknowledge them, the user first sees the
   * statement that the readers agree to.
   */
  async send(): Promise<void> {
    if (!this.canSend) return;
    if (this.areToSign) await this.pickedFiles.checkPages();
    if (!this.canSend || this.adding.isLeft) return;
    this.form?.analytics.sent(this.distribution);
    if (this.hasNotification && !this.form)
      addingAnalytics.notification(overridesOf(this.settings.notification), this.files);
    if (this.unpublishedFiles.length > 0) return this.adding.send(this.unpublishedFiles);
    const { statementToShow } = this;
    if (!statementToShow) return this.adding.send();
    addingAnalytics.statement(statementToShow, 'Display');
    await this.adding.drawer.open('vandrel.app.docmanagement.confirmMessageDrawer', {
      documents: this,
    });
  }
  async confirm(): Promise<void> {
    this.hasConfirmed = true;
    await this.adding.send();
  }

  private reset() {
    this.settings = initialSettings;
    this.pickedFiles.reset();
    this.hasConfirmed = false;
    this.adding.chooseCategory('');
  }

  private uploadOf(picked: NewFile): Upload {
    const { file, baseName } = picked;
    const { asks } = this.settings;
    const fileMetadata = metadataOf(picked);
    const distributionMetadata = distributionMetadataOf(this.distribution);
    if (!this.isForCompany) {
      const { category, startDate, endDate } = distributionMetadata;
      return { metadata: { ...fileMetadata, category, startDate, endDate }, file };
    }
    if (this.form) {
      const facts = { ...this.form.facts, ...(this.areSeveral && { caId: '' }), baseName };
      return { metadata: { ...facts, ...fileMetadata, ...distributionMetadata }, file };
    }
    const metadata = {
      ...fileMetadata,
      ...distributionMetadata,
      eSign: asks === 'E_SIGNATURE',
      acknowledge: asks === 'ACKNOWLEDGE',
      ackMessage: this.statement,
    };
    return { metadata, file };
  }
}
