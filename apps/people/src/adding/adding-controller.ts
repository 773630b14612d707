import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { httpStatusOf, objection } from '@vandrel/framework/errors';
import { IdempotentSave } from '@vandrel/framework/idempotent-save';
import { translator } from '@vandrel/framework/locale';
import { mustAgreeTo, type Proposal } from '@vandrel/framework/notifications';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { type AddingChoices, type AddWorkerDrawerContext, addingChoices, addWorker, type NewWorker } from '@vandrel/people/adding';
import { peopleOf } from '@vandrel/people/client';
import { nameOf, type Person } from '@vandrel/people/person';
import { partition, pick } from 'es-toolkit';
import type { Key } from '../texts/en';
import { type AddingCompany, addingCompanyOf } from './adding-company';
import { hasLeft, isNamesake, loadNamesakeFinder, workersOf } from './namesakes';
import { formOf, newWorkerOf, newWorkerTypeOf, ruledOutUnit, type WorkerForm } from './worker-form';

const textOf = translator<Key>();

type Sent = NewWorker & { weid?: string };
type Added = { weid: string } & Partial<Person>;
interface Outcome {
  name: string;
  isKnown: boolean;
  isInvited: boolean;
}

/** Nobody who was added can be taken back. */
const isThere = (namesake: Person, name: string): Proposal => ({
  header: 'people.add.known',
  text: (hasLeft(namesake) ? 'people.add.formerText' : 'people.add.knownText') satisfies Key,
  args: name,
  yes: 'people.add.knownYes',
});

export class AddingController {
  /** Null for who may not add anybody to this company. */
  choices: AddingChoices | null = null;
  /** Among whom somebody new may be: who has left, and of who was hired also who works there. First those who are called the same. */
  workers: readonly Person[] = [];
  readonly edit = new EditDrawer<WorkerForm, AddWorkerDrawerContext>({
    open: (context) => this.open(context),
    ruledOut: (form) => ruledOutUnit(form, this.choices),
    save: (form, context) => this.save(form, context),
    toast: ({ name, isKnown, isInvited }: Outcome) =>
      textOf(isKnown ? 'people.add.isBack' : `people.add.${isInvited ? 'invited' : 'added'}`, name),
  });
  /** Whoever was agreed to be somebody new: after a failure nobody is asked again. */
  private asked: string | undefined = undefined;
  /** As they were right before anybody is sent. */
  private present: readonly Person[] = [];
  private readonly entry = new IdempotentSave<Sent, Added>({
    create: async (worker, requestId) => {
      this.mustStillBeAway();
      return addWorker(this.company.caid, { ...worker, requestId });
    },
    find: async () => {
      this.present = await peopleOf([this.company]);
      return this.present.map((person) => ({ ...person, weid: person.key.weid }));
    },
    isIt: ({ names = {}, worker, ...one }, { jobTitle, hireDate, weid, ...typed }) =>
      (weid ? one.weid === weid : nameOf(names, { preferred: false }) === nameOf(typed)) &&
      worker?.jobTitle === jobTitle &&
      (!hireDate || worker?.hireDate === hireDate),
    // A namesake with the same job is somebody else. Whoever had left comes back as the same.
    idOf: (person) => `${person.weid} ${hasLeft(person)}`,
    refuse: ({ names = {} }) => objection(this.alreadyThere, nameOf(names)),
  });

  constructor() {
    observed(this);
  }

  connect(place: Place) {
    return this.edit.connect(place);
  }

  get company(): AddingCompany {
    return addingCompanyOf(this.edit.context!, this.edit.company);
  }

  /** Of who was hired. */
  get applicationId(): string | undefined {
    return this.edit.context?.worker?.applicationId;
  }

  get knownPerson(): Person | undefined {
    const { isKnown, weid } = this.edit.value ?? {};
    return isKnown ? this.workers.find(({ key }) => key.weid === weid) : undefined;
  }

  /** Who comes back does so as what they were, unless they were hired as something else. */
  choosePerson(weid: string) {
    const person = this.workers.find(({ key }) => key.weid === weid);
    this.edit.change({ weid, ...(!this.applicationId && { addType: newWorkerTypeOf(person?.worker) }) });
  }

  /** Of somebody who was hired or comes back there is never a second one. */
  private get alreadyThere(): Key {
    return this.knownPerson || this.applicationId ? 'people.add.already' : 'people.add.alreadyOnce';
  }

  private async open(context: AddWorkerDrawerContext): Promise<WorkerForm> {
    this.asked = undefined;
    const workers = workersOf(this.company);
    try {
      const choices = await addingChoices(this.company.caid);
      this.choices = choices;
    } catch (error) {
      if (httpStatusOf(error) !== 403) throw error;
    }
    const form = formOf(context);
    if (!this.choices) return form;
    const possible = (await workers).filter((person) => this.applicationId || hasLeft(person));
    const [namesakes, others] = partition(possible, (person) => isNamesake(person, form));
    this.workers = [...namesakes, ...others];
    if (!this.applicationId || namesakes.length === 0) return form;
    // Whoever says that it is none of these isn't asked again.
    this.asked = nameOf(form);
    return { ...form, isKnown: true };
  }

  private async save(form: WorkerForm, { onAdded }: AddWorkerDrawerContext): Promise<Outcome> {
    const { applicationId, knownPerson } = this;
    const typed = newWorkerOf(form);
    const name = nameOf(knownPerson?.names ?? typed);
    if (!knownPerson) await this.askAbout(typed);
    // Who works there keeps their job and their pay.
    const sent = knownPerson && !hasLeft(knownPerson) ? pick(typed, ['workerType']) : typed;
    const { weid } = await this.entry.save({
      ...sent,
      ...(knownPerson && { weid: knownPerson.key.weid }),
      ...(applicationId && { applicationId }),
    });
    onAdded?.({ weid });
    return { name, isKnown: knownPerson !== undefined, isInvited: typed.workerType === 'EMPLOYEE' && Boolean(typed.email) };
  }

  /** Of who has come back meanwhile, with another job or other pay, the service would take nothing. */
  private mustStillBeAway(): void {
    const { knownPerson } = this;
    const now = this.present.find(({ key }) => key.weid === knownPerson?.key.weid);
    if (knownPerson && now && hasLeft(knownPerson) && !hasLeft(now)) throw objection('people.add.knownText', nameOf(now.names));
  }

  private async askAbout(typed: NewWorker): Promise<void> {
    if (nameOf(typed) === this.asked) return;
    const namesake = (await loadNamesakeFinder(this.company))(typed);
    if (namesake) await mustAgreeTo(isThere(namesake, nameOf(typed)));
    this.asked = nameOf(typed);
  }
}
