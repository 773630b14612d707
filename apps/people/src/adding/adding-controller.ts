import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { objection, statusOf, UserCancellationError } from '@vandrel/framework/errors';
import { textBy } from '@vandrel/framework/locale';
import { agreedTo, type Proposal } from '@vandrel/framework/notifications';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { WrittenOnce } from '@vandrel/framework/written-once';
import { type AddingChoices, type AddWorkerContext, addingChoices, addWorker, type NewWorker } from '@vandrel/people/adding';
import { peopleOf } from '@vandrel/people/client';
import { nameOf, type Person } from '@vandrel/people/person';
import { partition, pick } from 'es-toolkit';
import { runInAction } from 'mobx';
import type { Key } from '../texts/en';
import { type AddingCompany, companyIn } from './adding-company';
import { hasLeft, isNamesake, namesakesIn, workersOf } from './namesakes';
import { formOf, type WorkerForm, workerOf } from './worker-form';

const textOf = textBy<Key>();

type Added = { weid: string } & Partial<Person>;
interface Outcome {
  name: string;
  isKnown: boolean;
  isInvited: boolean;
}

/** Who has neither can’t fill in the rest themselves, and their tax forms lack the number. */
const isLacking = (worker: NewWorker): Proposal => ({
  header: 'people.add.lacking' satisfies Key,
  text: 'people.add.lackingText' satisfies Key,
  args: nameOf(worker),
  yes: 'people.add.lackingYes' satisfies Key,
});

/** Nobody who was added can be taken back. */
const isThere = (worker: NewWorker): Proposal => ({
  header: 'people.add.known' satisfies Key,
  text: 'people.add.knownText' satisfies Key,
  args: nameOf(worker),
  yes: 'people.add.lackingYes' satisfies Key,
});

export class AddingController {
  /** Null for who may not add anybody to this company. */
  choices: AddingChoices | null = null;
  /** Among whom somebody new may be: who has left, and of who was hired also who works there. First those who are called the same. */
  workers: readonly Person[] = [];
  readonly edit: EditDrawer<WorkerForm, AddWorkerContext>;
  /** Whoever was agreed to be somebody new: after a failure nobody is asked again. */
  private asked: string | undefined = undefined;
  private readonly entry = new WrittenOnce<NewWorker, Added>({
    create: (worker, requestId) => addWorker(this.company.caid, { ...worker, requestId }),
    find: async () => (await peopleOf([this.company])).map((person) => ({ ...person, weid: person.key.weid })),
    isIt: ({ names = {}, worker, ...one }, { jobTitle, hireDate, weid, ...typed }) =>
      (weid ? one.weid === weid : nameOf(names, { preferred: false }) === nameOf(typed)) &&
      worker?.jobTitle === jobTitle &&
      (!hireDate || worker?.hireDate === hireDate),
    refuse: ({ names = {} }) => objection(this.alreadyThere, nameOf(names)),
  });

  constructor() {
    this.edit = new EditDrawer<WorkerForm, AddWorkerContext>({
      open: (context) => this.open(context),
      save: (form, context) => this.save(form, context),
      toast: ({ name, isKnown, isInvited }: Outcome) =>
        textOf(isKnown ? 'people.add.isBack' : `people.add.${isInvited ? 'invited' : 'added'}`, name),
    });
    observed(this);
  }

  connect(place: Place) {
    return this.edit.connect(place);
  }

  get company(): AddingCompany {
    return companyIn(this.edit.context!, this.edit.company);
  }

  get known(): Person | undefined {
    const { isKnown, weid } = this.edit.value ?? {};
    return isKnown ? this.workers.find(({ key }) => key.weid === weid) : undefined;
  }

  /** Who comes back does so as what they were, unless they were hired as something else. */
  choose(weid: string) {
    const { workerType, companyName } = this.workers.find(({ key }) => key.weid === weid)?.worker ?? {};
    const { addType } = formOf({ worker: { workerType, companyName } });
    this.edit.change({ weid, ...(!this.edit.context?.worker?.applicationId && { addType }) });
  }

  /** Of somebody who was hired there is never a second one. */
  private get alreadyThere(): Key {
    return this.edit.context?.worker?.applicationId ? 'people.add.already' : 'people.add.alreadyOnce';
  }

  private async open(context: AddWorkerContext): Promise<WorkerForm> {
    this.asked = undefined;
    const workers = workersOf(this.company);
    try {
      const choices = await addingChoices(this.company.caid);
      runInAction(() => (this.choices = choices));
    } catch (error) {
      if (statusOf(error) !== 403) throw error;
    }
    const form = formOf(context);
    if (!this.choices) return form;
    const isHired = context.worker?.applicationId !== undefined;
    const possible = (await workers).filter((person) => isHired || hasLeft(person));
    const [namesakes, others] = partition(possible, (person) => isNamesake(person, form));
    runInAction(() => (this.workers = [...namesakes, ...others]));
    return { ...form, isKnown: namesakes.length > 0 };
  }

  private async save(form: WorkerForm, { worker, onAdded }: AddWorkerContext): Promise<Outcome> {
    const { applicationId } = worker ?? {};
    const { known } = this;
    const typed = workerOf(form);
    const name = nameOf(known?.names ?? typed);
    if (!known) await this.askAbout(typed);
    // Who works there keeps their job and their pay.
    const sent = known && !hasLeft(known) ? pick(typed, ['workerType', 'weid']) : typed;
    const { weid } = await this.entry.save({ ...sent, ...(applicationId && { applicationId }) });
    onAdded?.({ weid });
    return { name, isKnown: known !== undefined, isInvited: typed.workerType === 'EMPLOYEE' && Boolean(typed.email) };
  }

  private async askAbout(typed: NewWorker): Promise<void> {
    if (!typed.taxId && !typed.email && !(await agreedTo(isLacking(typed)))) throw new UserCancellationError('The user enters more first.');
    if (nameOf(typed) === this.asked) return;
    const isNamed = await namesakesIn(this.company);
    if (isNamed(typed) && !(await agreedTo(isThere(typed)))) throw new UserCancellationError('It is the same person.');
    this.asked = nameOf(typed);
  }
}
