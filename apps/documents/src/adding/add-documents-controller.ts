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
import { recipientsIn } from '../data/sharing-service';
import { changeForm, type StoreResult, storeDocument } from '../data/storing';
import { canReachEverybody, type ServedCompany, servedCompanies, servedCompanyOf } from '../sharing/companies';
import { type Distribution, distributionMetadataOf, isReady, type Placement } from '../sharing/distribution';
import { type NotificationChoice, notificationChoiceLimit, overridesOf, preferredNotification } from '../sharing/notification';
import { type Sharing, sharedWithNobody } from '../sharing/sharing';
import { AddingController, type FormToPublish, type Upload } from './adding-controller';
import { metadataOf, type NewFile } from './new-file';
import { PickedFiles } from './picked-files';

/** What the readers of new documents have to do; nothing chosen yet is an empty text. What a form asks for stands in it. */
type Asked = '' | 'NONE' | 'E_SIGNATURE' | 'ACKNOWLEDGE' | 'FORM';

interface Settings {
  /** Further companies that get the documents, too, by their ids. */
  otherCaids: readonly string[];
  asks: Asked;
  /** Digits. */
  daysUntilDue: string;
  placement: Placement;
  sharing: Sharing;
  notification: NotificationChoice;
  start?: Day;
  end?: Day;
  /** What readers agree to, where somebody has put it into other words. */
  statement?: string;
}

const atFirst: Settings = {
  otherCaids: [],
  asks: '',
  daysUntilDue: '',
  placement: { onboarding: false, myDocuments: false },
  sharing: sharedWithNobody,
  notification: preferredNotification,
};
const onlyOwn: Placement = { onboarding: false, myDocuments: true };

/**
 * The companies that the user may serve at once, and the categories that they have in common. None where they deal with a part of the
 * people of their own one: the others would stand there in its place.
 */
async function partners(own: string): Promise<{ companies: readonly ServedCompany[]; categories: readonly Category[] }> {
  const companies = await servedCompanies();
  if (companies.length < 2 || !companies.some(({ caid }) => caid === own)) return { companies: [], categories: [] };
  try {
    return { companies, categories: await inject(CategoryService).standard('COMPANY') };
  } catch (error) {
    // Without them nothing can be filed in several companies: the drawer works for the one.
    Tracker.errors.log(error);
    return { companies: [], categories: [] };
  }
}

/** In another company nobody knows who signs second, or what this one keeps of its people. */
const isTied = ({ facts }: FormToPublish): boolean =>
  facts.customFieldIndicator || facts.documentSigners.some(({ signerTypeId }) => signerTypeId === 'STATIC_WEID_SIGNER');

function publish({ facts }: FormToPublish, shelf: Shelf, metadata: Omit<NewDocument, 'type'>, file: File): Promise<StoreResult> {
  if (!facts.docId || metadata.caIds) return storeDocument(shelf, metadata, file);
  // The former one may have been due by a day.
  return changeForm(shelf, { ...facts, ackDaysUntilDue: null, ...metadata }, file);
}

/** Files that become documents of a company, of several, or of the library. */
export class AddDocumentsController {
  settings: Settings = atFirst;
  readonly adding = new AddingController<NewFile>({
    uploadOf: (file) => this.orderOf(file),
    isLeftByCross: true,
    saving: () => this.publishing,
    onBegin: ({ view, caid }) => {
      if (view === 'LIBRARY') return;
      const { form } = this;
      if (!form || !isTied(form)) void this.partners.run(caid);
      void this.recipients.run(caid);
      if (!form) return;
      this.picked.setFixedFile(form.file);
      this.change({ ...form.settings, asks: 'FORM' });
      this.adding.chooseCategory(form.facts.category ?? '');
      this.given = this.settings;
    },
    isBlank: () => this.isAsGiven,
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
    doneTexts: ['documents.adding.done', 'documents.adding.doneMany'],
  });
  readonly picked = new PickedFiles(this.adding, () => this.areToSign);
  readonly partners = new Load(partners);
  readonly recipients = new Load(recipientsIn);
  /** The one that the drawer was opened in. */
  private own: ServedCompany | undefined = undefined;
  private hasConfirmed = false;
  /** What a form comes with. */
  private given: Settings | undefined = undefined;
  /** A form on its way. Whoever went back to its fields meanwhile would publish it a second time. */
  private publishing: Promise<StoreResult> | undefined = undefined;
  /** The form stands in the list that it was made from, whatever other companies have said to it. */
  isPublished = false;

  constructor() {
    observed(this);
  }

  connect(place: PlaceInCompany) {
    this.own = servedCompanyOf(place.company);
    const look = (files: readonly NewFile[]) => files.forEach((file) => void file.lookAtPages());
    const looking = reaction(() => (this.areToSign ? this.files : []), look);
    return [...this.adding.connect(place), this.partners.end, this.recipients.end, looking];
  }

  get form(): FormToPublish | undefined {
    const { context } = this.adding.drawer;
    return context && 'form' in context ? context.form : undefined;
  }
  /** Whoever goes back to the fields of a form loses nothing: it is kept there. */
  private get isAsGiven(): boolean {
    const { form, adding, settings, given } = this;
    return form !== undefined && !adding.hasBegun && settings === given && adding.category === (form.facts.category ?? '');
  }
  /** The library has its documents for everybody: whom they are for isn't asked. */
  get isForCompany(): boolean {
    return this.adding.shelf?.view !== 'LIBRARY';
  }
  get files(): readonly NewFile[] {
    return this.picked.files;
  }

  get companies(): readonly ServedCompany[] {
    const { own } = this;
    const others = this.partners.value?.companies.filter(({ caid }) => this.settings.otherCaids.includes(caid)) ?? [];
    return own ? [own, ...others] : [];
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
  /** One after the other: a form can ask for that. */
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
    return this.isForCompany && this.companies.every(({ caid, hasOnboarding }) => hasOnboarding && canReachEverybody(caid));
  }
  /** New workers only go through what they have to do something with. */
  get placement(): Placement {
    return this.settings.asks === 'NONE' ? onlyOwn : this.settings.placement;
  }
  /** What new workers go through is due with their other tasks. */
  get canBeDue(): boolean {
    const { onboarding, myDocuments } = this.placement;
    return this.isAsking && !(this.hasPlacement && onboarding && !myDocuments);
  }
  get hasNotification(): boolean {
    const { everyoneGroupId, weids } = this.settings.sharing;
    const isShared = everyoneGroupId !== undefined || weids.length > 0;
    const reached = this.recipients.value?.individuals.length ?? notificationChoiceLimit;
    return isSwitchedOn(switches.overrides) && this.isAsking && isShared && !this.areSeveral && reached < notificationChoiceLimit;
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
    const { picked, settings, unpublished } = this;
    return (picked.isReady || unpublished.length > 0) && (settings.asks !== '' || !this.isForCompany) && isReady(this.distribution);
  }
  /** Whose words come next, before anything is sent. */
  get statementToShow(): 'E_SIGNATURE' | 'ACKNOWLEDGE' | undefined {
    const { asks } = this.settings;
    return !this.hasConfirmed && (asks === 'E_SIGNATURE' || asks === 'ACKNOWLEDGE') ? asks : undefined;
  }
  /** A form that was not taken, and can go again. */
  private get unpublished(): readonly NewFile[] {
    const { form, adding } = this;
    return form ? adding.failed.filter(({ error }) => uploadFault(error) !== 'infected').map(({ item }) => item) : [];
  }
  /** What has been sent with them may be there. */
  get isReadOnly(): boolean {
    const { adding, unpublished } = this;
    return adding.hasBegun && !unpublished.some((file) => adding.canRename(file));
  }
  /** In an organization that shares the employment with the firm, its words stand. */
  get canReword(): boolean {
    return this.settings.asks === 'ACKNOWLEDGE' && !this.companies.some(({ clientId }) => UserInfoHelper.helper?.clientHasPeo(clientId));
  }
  /** What somebody has put into other words stays where it may be: not for a signature that is asked for in its place. */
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

  /** With several companies there is no choosing single people or groups, and back in one nobody should get it who isn't named any more. */
  chooseOtherCompanies(others: readonly string[]): void {
    const before = this.areSeveral;
    this.change({ otherCaids: others });
    if (before !== this.areSeveral) this.change({ sharing: sharedWithNobody });
    if (!this.categories.some(({ id }) => id === this.adding.category)) this.adding.chooseCategory('');
  }

  pick(files: readonly File[]): void {
    this.picked.pick(files);
    if (this.areToSign && !this.canBeSigned) this.change({ asks: 'NONE' });
  }

  /** Whoever has to sign or to acknowledge agrees to a few words: who adds the documents sees them before. */
  async send(): Promise<void> {
    if (!this.canSend) return;
    if (this.areToSign) await this.picked.lookAtPages();
    if (!this.canSend || this.adding.isLeft) return;
    this.form?.analytics.sent(this.distribution);
    if (this.hasNotification && !this.form) addingAnalytics.notification(overridesOf(this.settings.notification), this.files);
    if (this.unpublished.length > 0) return this.adding.send(this.unpublished);
    const { statementToShow } = this;
    if (!statementToShow) return this.adding.send();
    addingAnalytics.statement(statementToShow, 'Display');
    await this.adding.drawer.open('vandrel.app.docmanagement.confirmMessageDrawer', { documents: this });
  }
  async confirm(): Promise<void> {
    this.hasConfirmed = true;
    await this.adding.send();
  }

  private reset() {
    this.settings = atFirst;
    this.picked.reset();
    this.hasConfirmed = false;
    this.adding.chooseCategory('');
  }

  private orderOf(picked: NewFile): Upload {
    const { asks } = this.settings;
    const metadata = metadataOf(picked);
    const { file } = picked;
    const { distribution } = this;
    if (!this.isForCompany) {
      const { category, startDate, endDate } = distributionMetadataOf(distribution);
      return { metadata: { ...metadata, category, startDate, endDate }, file };
    }
    if (this.form) {
      const facts = { ...this.form.facts, ...(this.areSeveral && { caId: '' }), baseName: picked.baseName };
      return { metadata: { ...facts, ...metadata, ...distributionMetadataOf(distribution) }, file };
    }
    const eSign = asks === 'E_SIGNATURE';
    const acknowledge = asks === 'ACKNOWLEDGE';
    return {
      metadata: { ...metadata, ...distributionMetadataOf(distribution), eSign, acknowledge, ackMessage: this.statement },
      file,
    };
  }
}
