import { addDays, type Day } from '@vandrel/core/day';
import type { Company, Person } from '@vandrel/sandbox/world';
import { range } from 'es-toolkit';
import type { OfferedTraining, Training, Trainings, TrainingType } from '../src/records/records';
import type { PeopleBook } from './book';
import { seedOf } from './facts';

interface Offered extends OfferedTraining {
  trainingType: TrainingType;
}
type Due = Pick<OfferedTraining, 'dueDateType' | 'defaultDueOnDate' | 'defaultDaysUntilDue'>;

const within = (defaultDaysUntilDue: number): Due => ({
  dueDateType: 'relative',
  defaultDaysUntilDue,
});

/** Returns the trainings that the learning system offers. */
function catalogue(today: Day): Offered[] {
  const endOfYear = `${today.slice(0, 4)}-12-31`;
  const rows: [title: string, trainingType: TrainingType, due?: Due][] = [
    ['Food safety', 'Course', within(30)],
    ['Food safety for supervisors', 'Course', within(30)],
    ['Allergens', 'Course', within(14)],
    ['Lifting without harm', 'Course', { dueDateType: 'fixed', defaultDueOnDate: endOfYear }],
    ['Harassment prevention', 'Course', { dueDateType: 'fixed', defaultDueOnDate: endOfYear }],
    ['Passwords and phishing', 'Course'],
    ['Knife skills', 'Course', { dueDateType: 'relative', defaultDaysUntilDue: null }],
    ['First weeks at work', 'Program', within(60)],
    ['Leading a shift', 'Program', within(90)],
    ['First aid', 'LiveCourse'],
    ['Fire drill', 'LiveCourse'],
    ['Sourdough, from starter to loaf', 'LiveCourse'],
  ];
  return rows.map(([title, trainingType, due], index) => ({
    id: `${301 + index}`,
    title,
    trainingType,
    updatedAt: `${addDays(today, -10 - index * 23)}T12:00:00.000Z`,
    ...due,
  }));
}

/**
 * A training at the start. `due` is in how many days it is due, `progress` is from 0 to 1. A
 * finished training was finished on that day.
 */
type Start = readonly [offered: number, due: number | undefined, progress: number];
const known: Readonly<Record<string, readonly Start[]>> = {
  W1000: [
    [0, -1, 0.4],
    [2, 3, 0],
    [9, 16, 0],
    [4, -40, 1],
  ],
  // More than fit on one page.
  W1004: range(11).map((at) => [at, at < 4 ? 5 + at * 9 : -20 * at, at < 4 ? at / 5 : 1] as const),
};

const startsOf = (number: number): readonly Start[] =>
  range(number % 4).map((at) => [
    (number + at * 5) % 12,
    at === 1 ? undefined : 4 + ((number * 3) % 50) - at * 30,
    at === 2 ? 1 : at / 3,
  ]);

/** The trainings of a company's people, as the learning system stores them. */
export class Learning {
  private readonly trainings = new Map<Person, Training[]>();
  private count = 0;
  constructor(private readonly book: PeopleBook) {}

  /**
   * Returns a person's trainings. The learning system doesn't know people who haven't started yet,
   * nor companies that aren't connected.
   */
  trainingsOf(person: Person): Trainings {
    if (!isConnected(this.book.company)) return { trainings: [], clientNotFound: true };
    if (person.status === 'to begin') return { trainings: [], userNotFound: true };
    if (!this.trainings.has(person)) {
      const offered = catalogue(this.book.today);
      const starts = known[person.weid] ?? startsOf(seedOf(person));
      this.trainings.set(
        person,
        starts.map(([at, due, progress]) => this.begun(offered[at]!, due, progress)),
      );
    }
    return { trainings: this.trainings.get(person)! };
  }

  offered(trainingType: string | undefined, search = ''): OfferedTraining[] {
    const found = catalogue(this.book.today).filter(
      (one) =>
        one.trainingType === trainingType &&
        one.title!.toLowerCase().includes(search.trim().toLowerCase()),
    );
    return found.map(({ trainingType: _type, ...one }) => one);
  }

  assign(person: Person, trainingType: string, trainingId: string): Training | undefined {
    const { trainings, clientNotFound, userNotFound } = this.trainingsOf(person);
    const offered = catalogue(this.book.today).find(
      (one) => one.id === trainingId && one.trainingType === trainingType,
    );
    if (!offered || clientNotFound || userNotFound) return undefined;
    const training = this.training(
      offered,
      dueDateOf(offered, this.book.today),
      this.book.world.now().toISOString(),
    );
    trainings.push(training);
    return training;
  }

  private begun(offered: Offered, due: number | undefined, progress: number): Training {
    const { today } = this.book;
    const day = due === undefined ? undefined : addDays(today, due);
    const training = this.training(
      offered,
      day,
      `${addDays(today, Math.min(due ?? 0, 0) - 30)}T14:00:00.000Z`,
    );
    return {
      ...training,
      progress,
      ...(progress === 1 && { state: 'complete', completedDate: `${day ?? today}T16:30:00.000Z` }),
    };
  }

  private training(
    { title, trainingType }: Offered,
    due: Day | undefined,
    assignedDate: string,
  ): Training {
    this.count += 1;
    return {
      id: `${this.book.company.clientId}${this.count}`,
      title,
      trainingType,
      liveTraining: trainingType === 'LiveCourse',
      dueDate: due ? `${due}T18:00:00.000Z` : null,
      completedDate: null,
      assignedDate,
      progress: 0,
      state: 'active',
    };
  }
}

const isConnected = ({ products }: Company) => products.includes('HR');

function dueDateOf(
  { dueDateType, defaultDueOnDate, defaultDaysUntilDue }: Due,
  today: Day,
): Day | undefined {
  if (dueDateType === 'fixed') return defaultDueOnDate ?? undefined;
  return defaultDaysUntilDue ? addDays(today, defaultDaysUntilDue) : undefined;
}
