import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { httpStatusOf, logAndSwallow, objection } from '@vandrel/framework/errors';
import { IdempotentSave } from '@vandrel/framework/idempotent-save';
import { translator } from '@vandrel/framework/locale';
import { mustAgreeTo, type Proposal } from '@vandrel/framework/notifications';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import {
  type AddingChoices,
  type AddWorkerDrawerContext,
  addingChoices,
  addWorker,
  type NewWorker,
} from '@vandrel/people/adding';
import { loadPeople } from '@vandrel/people/client';
import { nameOf, type Person } from '@vandrel/people/person';
import { partition, pick } from 'es-toolkit';
import type { Key } from '../texts/en';
import { type AddingCompany, addingCompanyOf } from './adding-company';
import { hasLeft, isNamesake, loadNamesakeFinder, loadWorkers } from './namesakes';
import { formOf, newWorkerOf, newWorkerTypeOf, ruledOutUnit, type WorkerForm } from './worker-form';

const textOf = translator<Key>();

type SentWorker = NewWorker & { weid?: string };
type AddedWorker = { weid: string } & Partial<Person>;
interface Outcome {
  name: string;
  isKnown: boolean;
  isInvited: boolean;
}

/**
 * The question whether to add a person although another one has the same name. It is asked because
 * an added person can't be deleted.
 */
const namesakeQuestion = (namesake: Person, name: string): Proposal => ({
  header: 'people.add.known',
  text: (hasLeft(namesake) ? 'people.add.formerText' : 'people.add.knownText') satisfies Key,
  args: name,
  yes: 'people.add.knownYes',
});

export class AddingController {
  /** Null if the user may not add people to this company. */
  choices: AddingChoices | null = null;
  /**
   * The existing people who may be the new person. These are former workers and, for a person from
   * the hiring application, also current ones. Those with the same name come first.
   */
  workers: readonly Person[] = [];
  readonly edit = new EditDrawer<WorkerForm, AddWorkerDrawerContext>({
    open: (context) => this.open(context),
    ruledOut: (form) => ruledOutUnit(form, this.choices),
    save: (form, context) => this.save(form, context),
    toast({ name, isKnown, isInvited }: Outcome) {
      if (isKnown) return textOf('people.add.isBack', name);
      return textOf(isInvited ? 'people.add.invited' : 'people.add.added', name);
    },
  });
  /**
   * The name for which the user has confirmed that it is a new person. A retry doesn't ask again.
   */
  private confirmedName: string | undefined = undefined;
  /** The company's people, loaded directly before the new person is sent. */
  private currentPeople: readonly Person[] = [];
  private readonly newPerson = new IdempotentSave<SentWorker, AddedWorker>({
    create: async (worker, requestId) => {
      this.mustNotBeRehired();
      return addWorker(this.company.caid, { ...worker, requestId });
    },
    find: async () => {
      this.currentPeople = await loadPeople([this.company]);
      return this.currentPeople.map((person) => ({ ...person, weid: person.key.weid }));
    },
    isIt({ weid, names = {}, worker }, sent) {
      const isSamePerson = sent.weid
        ? weid === sent.weid
        : nameOf(names, { preferred: false }) === nameOf(sent);
      const isSameJob = worker?.jobTitle === sent.jobTitle;
      const isSameHireDate = !sent.hireDate || worker?.hireDate === sent.hireDate;
      return isSamePerson && isSameJob && isSameHireDate;
    },
    // Includes the status, so that a returning worker counts as saved only after they have become
    // active. Another person with the same name and job has another `weid`.
    idOf: (person) => `${person.weid} ${hasLeft(person)}`,
    refuse: ({ names = {} }) => objection(this.alreadyAddedText, nameOf(names)),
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

  /** The id of the job application, for a person from the hiring application. */
  get applicationId(): string | undefined {
    return this.edit.context?.worker?.applicationId;
  }

  get knownPerson(): Person | undefined {
    const { isKnown, weid } = this.edit.value ?? {};
    return isKnown ? this.workers.find(({ key }) => key.weid === weid) : undefined;
  }

  /**
   * Selects an existing person. They keep their former worker type, unless they were hired with a
   * new one.
   */
  choosePerson(weid: string) {
    const person = this.workers.find(({ key }) => key.weid === weid);
    this.edit.change({
      weid,
      ...(!this.applicationId && { addType: newWorkerTypeOf(person?.worker) }),
    });
  }

  /**
   * Returns the error text if the person was already added. A person who returns or was hired can't
   * be added a second time.
   */
  private get alreadyAddedText(): Key {
    return this.knownPerson || this.applicationId ? 'people.add.already' : 'people.add.alreadyOnce';
  }

  private async open(context: AddWorkerDrawerContext): Promise<WorkerForm> {
    this.confirmedName = undefined;
    // Without these, the user can still add the person. Saving looks for the same name again.
    const loadingWorkers = loadWorkers(this.company).catch(
      logAndSwallow('Nobody is suggested as the new person.'),
    );
    try {
      this.choices = await addingChoices(this.company.caid);
    } catch (error) {
      if (httpStatusOf(error) !== 403) throw error;
    }
    const form = formOf(context);
    if (!this.choices) return form;
    const allWorkers = (await loadingWorkers) ?? [];
    const possiblePeople = allWorkers.filter((person) => this.applicationId || hasLeft(person));
    const [namesakes, others] = partition(possiblePeople, (person) => isNamesake(person, form));
    this.workers = [...namesakes, ...others];
    if (!this.applicationId || namesakes.length === 0) return form;
    // The form already suggests these people. If the user declines, the question isn't asked again.
    this.confirmedName = nameOf(form);
    return { ...form, isKnown: true };
  }

  private async save(form: WorkerForm, { onAdded }: AddWorkerDrawerContext): Promise<Outcome> {
    const { applicationId, knownPerson } = this;
    const enteredWorker = newWorkerOf(form);
    const name = nameOf(knownPerson?.names ?? enteredWorker);
    if (!knownPerson) await this.confirmNamesake(enteredWorker);
    // Current workers keep their job and their pay, so only the worker type is sent.
    const sentWorker =
      knownPerson && !hasLeft(knownPerson) ? pick(enteredWorker, ['workerType']) : enteredWorker;
    const { weid } = await this.newPerson.save({
      ...sentWorker,
      ...(knownPerson && { weid: knownPerson.key.weid }),
      ...(applicationId && { applicationId }),
    });
    onAdded?.({ weid });
    return {
      name,
      isKnown: knownPerson !== undefined,
      isInvited: enteredWorker.workerType === 'EMPLOYEE' && Boolean(enteredWorker.email),
    };
  }

  /**
   * Throws if a colleague has already added the returning person. The service would then ignore the
   * job and pay of this form.
   */
  private mustNotBeRehired(): void {
    const { knownPerson } = this;
    const currentRecord = this.currentPeople.find(({ key }) => key.weid === knownPerson?.key.weid);
    if (knownPerson && currentRecord && hasLeft(knownPerson) && !hasLeft(currentRecord))
      throw objection('people.add.knownText', nameOf(currentRecord.names));
  }

  private async confirmNamesake(enteredWorker: NewWorker): Promise<void> {
    if (nameOf(enteredWorker) === this.confirmedName) return;
    const findNamesake = await loadNamesakeFinder(this.company);
    const namesake = findNamesake(enteredWorker);
    if (namesake) await mustAgreeTo(namesakeQuestion(namesake, nameOf(enteredWorker)));
    this.confirmedName = nameOf(enteredWorker);
  }
}
