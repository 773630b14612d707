import { addDays } from '@vandrel/core/day';
import type { Company, Person } from '@vandrel/sandbox/world';
import { workerTaskTypes } from '../src/codes/codes';
import type { OnboardingWorker, WorkerTask } from '../src/records/records';
import type { PeopleBook } from './book';
import { seedOf } from './facts';
import { formsOf } from './forms';
import { ineligibleReasonOf } from './tax-credit';

/** Returns whether the company's administrators can see the progress of new employees. */
export const hasOnboardingTracker = ({ products, isNew }: Company): boolean =>
  products.includes('HR') || isNew === true;

/** How many days an employee counts as new. */
const daysAsNew = 120;

/**
 * The number of completed tasks of some people. For all others it is derived from their numbers.
 */
const completedCounts: Readonly<Record<string, number>> = {
  W1018: 5,
  W1022: 0,
  W1023: 9,
  W1031: 3,
  W1032: 1,
};

const {
  ONBOARDING_DOCS,
  PEO_DOCUMENTS,
  DIRECT_DEPOSIT,
  TAX_FORM,
  BANK_FORM,
  FEDERAL_TAXES,
  TAX_CREDIT,
} = workerTaskTypes;
/** The task types in the order in which they are shown. */
const orderedTypes: readonly string[] = [
  workerTaskTypes.PERSONAL,
  FEDERAL_TAXES,
  workerTaskTypes.STATE_TAXES,
  workerTaskTypes.EMERGENCY_CONTACTS,
  workerTaskTypes.EEO,
  workerTaskTypes.I9,
  PEO_DOCUMENTS,
  ONBOARDING_DOCS,
  TAX_FORM,
  DIRECT_DEPOSIT,
  BANK_FORM,
  TAX_CREDIT,
];
/**
 * People who haven't started yet sign these forms. For the others, somebody else has entered the
 * data.
 */
const formByTask: Readonly<Record<string, string>> = {
  [FEDERAL_TAXES]: TAX_FORM,
  [DIRECT_DEPOSIT]: BANK_FORM,
};

export class Onboarding {
  private readonly tasks = new Map<Person, WorkerTask[]>();
  private readonly rehiredPeople = new Set<Person>();
  constructor(private readonly book: PeopleBook) {}

  get newcomers(): Person[] {
    const since = addDays(this.book.today, -daysAsNew);
    return this.book.everybody.filter((person) => this.isNew(person, since));
  }

  tasksOf(person: Person): WorkerTask[] {
    if (!this.tasks.has(person))
      this.tasks.set(person, this.isNew(person) ? this.firstTasks(person) : []);
    return this.tasks.get(person)!;
  }
  /** A rehired employee gets new tasks. */
  rehire(person: Person): void {
    this.rehiredPeople.add(person);
    this.tasks.delete(person);
  }
  find(id: string | undefined): { person: Person; task: WorkerTask } | undefined {
    const person = this.book.find(id?.split('-')[0]);
    const task = person && this.tasksOf(person).find((one) => one.id === id);
    return task && { person, task };
  }
  /** Returns whether the person still has to read or sign something for a task. */
  hasPapersLeft(person: Person, { taskType }: { taskType: string }): boolean {
    const { company, world } = this.book;
    if (taskType === TAX_FORM) return !formsOf(world).signed(person.weid, 'W4');
    if (taskType === TAX_CREDIT) return ineligibleReasonOf(this.book, person) === undefined;
    if (taskType === BANK_FORM) return !formsOf(world).signed(person.weid, 'DD');
    if (taskType !== ONBOARDING_DOCS && taskType !== PEO_DOCUMENTS) return false;
    return world.book('documents', company).newcomers.hasPapersLeft(person, taskType);
  }
  /** Completes a task. Repeating this doesn't change the date. */
  complete(task: WorkerTask): WorkerTask {
    const completedDate = task.completedDate ?? this.book.world.now().toISOString();
    return Object.assign(task, { workerTaskStatus: 'COMPLETED', completedDate });
  }

  recordOf(person: Person): OnboardingWorker {
    const { weid, employeeNumber, firstName, lastName } = person;
    const { company } = this.book;
    const tasks = this.tasksOf(person);
    const completedCount = tasks.filter((task) => task.completedDate).length;
    const isOnPaper = seedOf(person) % 5 === 2 && !this.book.addedPersonOf(person);
    const paperType = isOnPaper ? 'PAPER_ONBOARDING' : undefined;
    return {
      worker: {
        caid: company.caid,
        weid,
        id: employeeNumber || undefined,
        hireDate: this.book.factsOf(person).hireDate,
        partyName: { firstName, lastName },
      },
      workerType: company.products.includes('PEO') ? 'PEO' : paperType,
      onboardingStatus:
        completedCount === tasks.length
          ? { complete: true }
          : { progress: progressOf(completedCount, tasks) },
    };
  }

  private isNew(person: Person, since = addDays(this.book.today, -daysAsNew)): boolean {
    if (this.book.addedPersonOf(person)?.isWithoutTasks) return false;
    const { hireDate = since } = this.book.factsOf(person);
    return (
      person.status === 'to begin' ||
      (person.status === 'active' && person.pay.type !== 'contractor' && hireDate >= since)
    );
  }
  private firstTasks(person: Person): WorkerTask[] {
    const { workerTasks, rehireTasks } = this.book.world.book('company', this.book.company);
    const isRehired = this.rehiredPeople.has(person);
    const companyTypes = isRehired ? rehireTasks : workerTasks;
    const givenTypes =
      person.status === 'to begin'
        ? companyTypes.map((type) => formByTask[type] ?? type)
        : companyTypes;
    const types = orderedTypes.filter((type) => givenTypes.includes(type));
    // People from the sample data have already completed some tasks.
    const isFromSampleData = !isRehired && !this.book.addedPersonOf(person);
    const completedCount = isFromSampleData
      ? (completedCounts[person.weid] ?? seedOf(person) % (types.length + 1))
      : 0;
    const instantAfter = (days: number) => `${addDays(this.book.today, days)}T15:00:00.000Z`;
    const createdDate = instantAfter(isFromSampleData ? -12 : 0);
    const completedDate = instantAfter(-5);
    return types.map((taskType, index) => ({
      id: `${person.weid}-${index + 1}`,
      taskType,
      createdDate,
      ...(index < completedCount
        ? { workerTaskStatus: 'COMPLETED', completedDate }
        : { workerTaskStatus: 'NOT_STARTED' }),
    }));
  }
}

const progressOf = (completed: number, { length: total }: readonly WorkerTask[]) => ({
  completed,
  total,
  percentComplete: Math.round((completed / total) * 100),
});
