import { lastNameFirst } from '@vandrel/core/person-name';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { DataError, objection, type RestOperationError } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import { LocaleService } from '@vandrel/framework/locale';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { M3Service } from '@vandrel/framework/server-messages';
import { FeatureSwitchService } from '@vandrel/framework/switches';
import { ToastFactory } from '@vandrel/framework/toasts';
import { Tracker } from '@vandrel/framework/tracking';
import { partition } from 'es-toolkit';
import { observable } from 'mobx';
import { changingReports } from '../analytics';
import { actionOf } from '../data/asked-action';
import { onDocumentChange, tellGone } from '../data/changes';
import { switches } from '../data/codes';
import { dayIn } from '../data/days';
import { type DocumentContext, isGone } from '../data/documents-service';
import { nameOf } from '../data/name';
import type { SharedIndividual } from '../data/records';
import { readersOf } from '../data/sharing-service';
import { notReminded } from '../messages';
import { asTheyPrefer, isComplete, type NotificationChoice, overridesOf } from '../sharing/notification';
import type { Key } from '../texts/en';
import { DocNotificationService, type Reminder } from './reminders';

export interface ActivityContext extends DocumentContext {
  /** Whether the user may remind people. Left out, they only see how far everybody is. */
  mayRemind?: boolean;
}

export const nameOfReader = ({ familyName, givenName }: SharedIndividual) => lastNameFirst(familyName, givenName);

/** As all days of documents, it is reckoned in UTC. */
export const isOverdue = ({ ackDueDate }: SharedIndividual, now = Date.now()) =>
  (dayIn(ackDueDate) ?? '9999') < new Date(now).toISOString().slice(0, 10);

const isConflict = (error: unknown) => (error as RestOperationError).causedBy?.status === 409;

/** Stands for everybody among those who have been reminded. */
const all = 'all';
export const errors = 'docmanagement-document-activity-drawer-error';

/** Whom a document reaches, how far they are with it, and reminders for those who aren't there yet. */
export class Activity {
  readonly drawer = new DrawerBase<ActivityContext>();
  readonly people = new Load((context: ActivityContext) => this.read(context));
  search = '';
  notification: NotificationChoice = asTheyPrefer;
  /** Somebody has deleted the document. */
  isGone = false;
  /** Since the drawer was opened: each once. */
  private readonly reminded = observable.set<string>();

  constructor() {
    observed(this);
  }

  connect({ id, company }: Place) {
    void this.drawer.register(this, { id, init: () => void this.people.run(this.drawer.context!) });
    const hear = onDocumentChange('COMPANY', ({ edit = [] }) => edit.some(this.isIt) && void this.people.again(), company?.caid);
    return [hear, this.people.end];
  }

  get asks() {
    const { document } = this.drawer.context ?? {};
    return document ? actionOf(document) : 'NONE';
  }
  /** Whoever has done what it asks for has a copy of their own. */
  get hasCopies(): boolean {
    return this.asks !== 'NONE' && this.asks !== 'UPLOAD_REQUEST';
  }
  /** Only as long as people find the document. */
  get mayRemind(): boolean {
    const { mayRemind = false, document } = this.drawer.context ?? {};
    return mayRemind && document?.status === 'ACTIVE';
  }
  get mayChooseNotification(): boolean {
    return this.mayRemind && this.waiting.length > 0 && inject(FeatureSwitchService).isActive(switches.overrides);
  }

  /** Who has still to act, and who has nothing to do any more. */
  get waiting(): readonly SharedIndividual[] {
    return this.parts[0];
  }
  get done(): readonly SharedIndividual[] {
    return this.parts[1];
  }
  get overdue(): number {
    return this.waiting.filter((person) => isOverdue(person)).length;
  }

  matches(person: SharedIndividual): boolean {
    const search = this.search.toUpperCase();
    return [nameOfReader(person), person.employeeId].some((text) => text?.toUpperCase().includes(search));
  }
  searchFor(text: string): void {
    this.search = text;
  }
  choose(notification: NotificationChoice): void {
    this.notification = notification;
  }

  /** Whether the button for one person, or for all, has done its work. */
  isReminded(weid?: string): boolean {
    return this.reminded.has(all) || (weid !== undefined && this.reminded.has(weid));
  }
  isOnItsWay(weid?: string): boolean {
    const phase = this.drawer.context && inject(DocNotificationService).reminders.phaseOf(this.keyOf(weid));
    return phase === 'sending' || phase === 'findingOut';
  }
  get canRemindAll(): boolean {
    return !this.isReminded() && isComplete(this.notification);
  }

  async remind(weid?: string): Promise<void> {
    if (this.isOnItsWay(weid) || this.isReminded(weid) || (weid === undefined && !this.canRemindAll)) return;
    inject(M3Service).areas.clear(errors);
    try {
      await this.send(weid);
      this.note(weid ?? all);
      const said: Key = weid === undefined ? 'documents.activity.remindedAll' : 'documents.activity.reminded';
      void inject(ToastFactory).showSimpleToast(inject(LocaleService).text(said));
    } catch (error) {
      if (isGone(error)) return this.miss();
      // Somebody has done it meanwhile.
      if (isConflict(error)) return void this.people.again();
      Tracker.errors.log(error);
      const isUnknown = inject(DocNotificationService).reminders.phaseOf(this.keyOf(weid)) === 'unknown';
      const told = objection(notReminded(isUnknown));
      inject(M3Service).tellFailure(errors, told, nameOf(this.drawer.context!.document));
    }
    // Now the service knows when they were reminded.
    void this.people.again();
  }

  private note(reminded: string) {
    this.reminded.add(reminded);
  }

  private async send(weid?: string): Promise<void> {
    const { document } = this.drawer.context!;
    const { reminders } = inject(DocNotificationService);
    const key = this.keyOf(weid);
    // What may have arrived isn't sent again before the service has said that it hasn't.
    if (reminders.phaseOf(key) === 'unknown') await reminders.findOut(key);
    else {
      const people = this.waiting.filter((person) => weid === undefined || person.weid === weid);
      const methods = weid === undefined && this.mayChooseNotification ? overridesOf(this.notification) : [];
      if (weid === undefined && this.mayChooseNotification) changingReports.remindAll(document, methods);
      await reminders.send(key, { people, methods });
    }
    if (reminders.phaseOf(key)) throw new DataError('The reminder has not arrived, as far as is known.');
  }

  private get parts(): [SharedIndividual[], SharedIndividual[]] {
    const people = [...(this.people.value ?? [])].sort((one, other) => nameOfReader(one).localeCompare(nameOfReader(other)));
    return partition(people, ({ ackDate }) => this.asks !== 'NONE' && !ackDate);
  }
  private isIt({ id }: { id: string }): boolean {
    return id === this.drawer.context?.document.id;
  }
  private keyOf(weid?: string): Reminder {
    const { document, shelf } = this.drawer.context!;
    return { caid: shelf.caid, document: document.id, weid };
  }

  private async read({ document, shelf }: ActivityContext): Promise<readonly SharedIndividual[]> {
    try {
      return await readersOf(shelf.caid, document.id);
    } catch (error) {
      if (!isGone(error)) throw error;
      this.miss();
      return [];
    }
  }
  private miss() {
    const { document, shelf } = this.drawer.context!;
    this.isGone = true;
    tellGone(shelf.view, [document.id]);
  }
}
