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

const dueWithin = (defaultDaysUntilDue: number): Due => ({
  dueDateType: 'relative',
  defaultDaysUntilDue,
});

/** Returns the trainings that the learning system offers. */
function catalogue(today: Day): Offered[] {
  const endOfYear = `${today.slice(0, 4)}-12-31`;
  const rows: [title: string, trainingType: TrainingType, due?: Due][] = [
    ['Food safety', 'Course', dueWithin(30)],
    ['Food safety for supervisors', 'Course', dueWithin(30)],
    ['Allergens', 'Course', dueWithin(14)],
    ['Lifting without harm', 'Course', { dueDateType: 'fixed', defaultDueOnDate: endOfYear }],
    ['Harassment prevention', 'Course', { dueDateType: 'fixed', defaultDueOnDate: endOfYear }],
    ['Passwords and phishing', 'Course'],
    ['Knife skills', 'Course', { dueDateType: 'relative', defaultDaysUntilDue: null }],
    ['First weeks at work', 'Program', dueWithin(60)],
    ['Leading a shift', 'Program', dueWithin(90)],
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

/** A training that a person has from the start. */
interface FirstTraining {
  /** The position of the training in the catalogue. */
  index: number;
  /** In how many days it is due. A finished training was finished on that day. */
  dueInDays: number | undefined;
  /** From 0 to 1. */
  progress: number;
}
const firstTrainings: Readonly<Record<string, readonly FirstTraining[]>> = {
  W1000: [
    { index: 0, dueInDays: -1, progress: 0.4 },
    { index: 2, dueInDays: 3, progress: 0 },
    { index: 9, dueInDays: 16, progress: 0 },
    { index: 4, dueInDays: -40, progress: 1 },
  ],
  // More than fit on one page.
  W1004: range(11).map((index) =>
    index < 4
      ? { index, dueInDays: 5 + index * 9, progress: index / 5 }
      : { index, dueInDays: -20 * index, progress: 1 },
  ),
};

const usualTrainings = (seed: number): readonly FirstTraining[] =>
  range(seed % 4).map((position) => ({
    index: (seed + position * 5) % 12,
    dueInDays: position === 1 ? undefined : 4 + ((seed * 3) % 50) - position * 30,
    progress: position === 2 ? 1 : position / 3,
  }));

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
    const trainings = this.trainings.get(person) ?? this.createFirstTrainings(person);
    this.trainings.set(person, trainings);
    return { trainings };
  }

  private createFirstTrainings(person: Person): Training[] {
    const first = firstTrainings[person.weid] ?? usualTrainings(seedOf(person));
    return first.map((training) => this.createFirstTraining(training));
  }

  offeredTrainings(trainingType: string | undefined, search = ''): OfferedTraining[] {
    const found = catalogue(this.book.today).filter(
      (one) =>
        one.trainingType === trainingType &&
        one.title!.toLowerCase().includes(search.trim().toLowerCase()),
    );
    return found.map(({ trainingType: _type, ...one }) => one);
  }

  assign(person: Person, trainingType: string, trainingId: string): Training | undefined {
    const { trainings, clientNotFound, userNotFound } = this.trainingsOf(person);
    const offeredTraining = catalogue(this.book.today).find(
      (one) => one.id === trainingId && one.trainingType === trainingType,
    );
    if (!offeredTraining || clientNotFound || userNotFound) return undefined;
    const training = this.createTraining(
      offeredTraining,
      dueDateOf(offeredTraining, this.book.today),
      this.book.world.now().toISOString(),
    );
    trainings.push(training);
    return training;
  }

  private createFirstTraining({ index, dueInDays, progress }: FirstTraining): Training {
    const { today } = this.book;
    const dueDay = dueInDays === undefined ? undefined : addDays(today, dueInDays);
    const assignedDay = addDays(today, Math.min(dueInDays ?? 0, 0) - 30);
    const training = this.createTraining(
      catalogue(today)[index]!,
      dueDay,
      `${assignedDay}T14:00:00.000Z`,
    );
    if (progress < 1) return { ...training, progress };
    const completedDate = `${dueDay ?? today}T16:30:00.000Z`;
    return { ...training, progress, state: 'complete', completedDate };
  }

  private createTraining(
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
