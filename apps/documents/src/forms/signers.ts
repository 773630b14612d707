import { Action } from '@vandrel/framework/action';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { DataError, objection } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import { LocaleService } from '@vandrel/framework/locale';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { FeatureSwitchService } from '@vandrel/framework/switches';
import { ToastFactory } from '@vandrel/framework/toasts';
import { Tracker } from '@vandrel/framework/tracking';
import { countBy, groupBy, sortBy, uniq } from 'es-toolkit';
import { observable } from 'mobx';
import { type ActivityContext, nameOfReader } from '../activity/activity';
import { DocNotificationService, type Reminder } from '../activity/reminders';
import { changingReports } from '../analytics';
import { tellGone } from '../data/changes';
import { switches } from '../data/codes';
import { isGone } from '../data/documents-service';
import type { SharedIndividual } from '../data/records';
import { chooseSecondSigner, recipientsIn, signersOf } from '../data/sharing-service';
import { message } from '../messages';
import { asTheyPrefer, isComplete, type NotificationChoice, overridesOf } from '../sharing/notification';
import type { Key } from '../texts/en';

export const signerErrors = 'docmanagement-reassign-error';

export const secondOf = ({ additionalSigners = [] }: SharedIndividual): SharedIndividual | undefined => additionalSigners[0];

const stepOf = (person: SharedIndividual): 'first' | 'second' | 'done' => {
  if (!person.ackDate) return 'first';
  return secondOf(person)?.ackDate ? 'done' : 'second';
};

/** Readers whose copies wait for the same person; without one where nobody is named. */
export interface SecondSignerGroup {
  signer?: SharedIndividual;
  readers: readonly SharedIndividual[];
}

/** How far a form is that two people sign, one after the other. */
export class Signers {
  readonly drawer = new DrawerBase<ActivityContext>();
  readonly people = new Load((context: ActivityContext) => this.read(context));
  readonly recipients = new Load(recipientsIn);
  readonly choosing = new Action((reader: SharedIndividual, weid: string) => this.choose(reader, weid), signerErrors);
  readonly reminding = new Action((weid?: string, order?: 1 | 2) => this.remind(weid, order), signerErrors);
  search = '';
  notification: NotificationChoice = asTheyPrefer;
  /** Somebody has deleted the document. */
  isGone = false;
  private readonly reminded = observable.set<string>();

  constructor() {
    observed(this);
  }

  connect({ id }: Place) {
    const init = () => {
      const context = this.drawer.context!;
      void this.people.run(context);
      void this.recipients.run(context.shelf.caid);
    };
    void this.drawer.register(this, { id, init });
    return [this.people.end, this.recipients.end];
  }

  /** Only as long as people find the document. */
  get mayRemind(): boolean {
    const { mayRemind = false, document } = this.drawer.context ?? {};
    return mayRemind && document?.status === 'ACTIVE';
  }
  get mayChooseNotification(): boolean {
    return this.mayRemind && this.left > 0 && inject(FeatureSwitchService).isActive(switches.overrides);
  }
  get canRemindAll(): boolean {
    return !this.isReminded() && isComplete(this.notification);
  }
  /** How many people have still to sign, first or second: somebody may sign for many. */
  get left(): number {
    const next = this.all.map((person) => (person.ackDate ? secondOf(person) : person));
    return uniq(next.flatMap((person) => (person && !person.ackDate ? person.weid : []))).length;
  }
  private get all(): readonly SharedIndividual[] {
    return sortBy(this.people.value ?? [], [nameOfReader]);
  }
  private get found(): readonly SharedIndividual[] {
    const search = this.search.trim().toUpperCase();
    const textsOf = (one: SharedIndividual | undefined) => (one ? [nameOfReader(one), one.employeeId ?? ''] : []);
    return this.all.filter((person) => [person, secondOf(person)].flatMap(textsOf).some((text) => text.toUpperCase().includes(search)));
  }
  get isNobodyFound(): boolean {
    return this.found.length === 0;
  }
  /** Of all copies, whatever is searched for. */
  get counts(): Partial<Record<ReturnType<typeof stepOf>, number>> {
    return countBy(this.all, stepOf);
  }
  /** They have to sign themselves. */
  get first(): readonly SharedIndividual[] {
    return this.found.filter((person) => stepOf(person) === 'first');
  }
  get second(): readonly SecondSignerGroup[] {
    const half = this.found.filter((person) => stepOf(person) === 'second');
    const groups = Object.values(groupBy(half, (person) => secondOf(person)?.weid ?? ''));
    const named = groups.map((readers) => ({ signer: secondOf(readers[0]!), readers }));
    return sortBy(named, [({ signer }) => (signer ? nameOfReader(signer) : '')]);
  }
  get done(): readonly SharedIndividual[] {
    return this.found.filter((person) => stepOf(person) === 'done');
  }
  /** Signed once, they wait for nobody. */
  get unassigned(): number {
    return this.all.filter((person) => person.ackDate && !secondOf(person)).length;
  }

  searchFor(text: string): void {
    this.search = text;
  }
  chooseNotification(notification: NotificationChoice): void {
    this.notification = notification;
  }
  isReminded(weid = '', order?: 1 | 2): boolean {
    return this.reminded.has('') || this.reminded.has(`${weid} ${order}`);
  }

  private async choose(reader: SharedIndividual, weid: string): Promise<void> {
    const { document, shelf } = this.drawer.context!;
    try {
      await chooseSecondSigner(shelf.caid, document.id, reader.weid, weid);
      void inject(ToastFactory).showSimpleToast(inject(LocaleService).text('documents.signers.chosen'));
    } catch (error) {
      Tracker.errors.log(error);
      const told = message('ERROR', 'documents.signers.notChosen', 'documents.signers.notChosenText', []);
      throw objection(told);
    } finally {
      // As the service has it now, whatever has become of the answer.
      await this.people.again();
    }
  }

  private async remind(weid?: string, signerOrder?: 1 | 2): Promise<void> {
    const { document, shelf } = this.drawer.context!;
    const { reminders } = inject(DocNotificationService);
    const key: Reminder = { caid: shelf.caid, document: document.id, weid, signerOrder };
    const everybody = this.all.flatMap((person) => [person, ...(person.additionalSigners ?? [])]);
    const methods = !weid && this.mayChooseNotification ? overridesOf(this.notification) : [];
    if (reminders.phaseOf(key) === 'unknown') await reminders.findOut(key);
    else {
      if (!weid && this.mayChooseNotification) changingReports.remindAll(document, methods);
      await reminders.send(key, { people: everybody.filter((person) => !weid || person.weid === weid), methods });
    }
    if (reminders.phaseOf(key)) throw new DataError('The reminder has not arrived, as far as is known.');
    this.reminded.add(weid ? `${weid} ${signerOrder}` : '');
    const said: Key = weid ? 'documents.activity.reminded' : 'documents.activity.remindedAll';
    void inject(ToastFactory).showSimpleToast(inject(LocaleService).text(said));
  }

  private async read({ document, shelf }: ActivityContext): Promise<readonly SharedIndividual[]> {
    try {
      return await signersOf(shelf.caid, document.id);
    } catch (error) {
      if (!isGone(error)) throw error;
      this.miss();
      return [];
    }
  }
  private miss() {
    this.isGone = true;
    tellGone('COMPANY', [this.drawer.context!.document.id]);
  }
}
