import { create } from '@vandrel/core/formatters';
import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import type { Training, Trainings } from '@vandrel/people/records';
import { quon } from '@vandrel/quon/quon';
import { subYears } from 'date-fns';
import { clamp, compact, orderBy, partition, sortBy } from 'es-toolkit';

/** How a training stands now. */
interface Display {
  overdue: boolean;
  dueSoon: boolean;
  completed: boolean;
}
export interface ShownTraining extends Training {
  display: Display;
  /** It is the reader’s own. */
  employeeView: boolean;
}

/** What a screen shows of somebody's trainings. */
export interface TrainingsView {
  trainings: readonly ShownTraining[];
  noTrainings: boolean;
  allTrainingsCompleted: boolean;
  /** The learning system doesn't know the learner yet, or the company. */
  userNotFound: boolean;
  clientNotFound: boolean;
  /** They are the reader’s own. */
  employeeView: boolean;
}

const day = 86_400_000;
const soon = 7 * day;
const timeOf = (instant: string | null | undefined) => (instant ? Date.parse(instant) : Number.NaN);

function shown(training: Training, now: number, employeeView: boolean): ShownTraining {
  const left = timeOf(training.dueDate) - now;
  const completed = Boolean(training.completedDate);
  return {
    ...training,
    employeeView,
    display: { completed, overdue: !completed && left < 0, dueSoon: !completed && left >= 0 && left <= soon },
  };
}

/** First what is due, the most urgent on top; then what has no date; what is done last, the latest first. */
function ordered(trainings: readonly ShownTraining[]): ShownTraining[] {
  const [done, open] = partition(trainings, ({ display }) => display.completed);
  const [due, undated] = partition(open, ({ dueDate }) => Boolean(dueDate));
  return [
    ...orderBy(
      due,
      [({ display }) => display.overdue, ({ display }) => display.dueSoon, 'liveTraining', ({ dueDate }) => timeOf(dueDate), 'title'],
      ['desc', 'desc', 'desc', 'asc', 'asc'],
    ),
    ...sortBy(undated, ['title']),
    ...orderBy(done, [({ completedDate }) => timeOf(completedDate), 'title'], ['desc', 'asc']),
  ];
}

const flagsOf = ({ userNotFound = false, clientNotFound = false }: Trainings) => ({ userNotFound, clientNotFound });
const allDone = (trainings: readonly ShownTraining[]) => trainings.length > 0 && trainings.every(({ display }) => display.completed);

/** For somebody's own dashboard: what is still to do, as far as there is room. A live training that has begun can't be joined any more. */
export function employeeView(reply: Trainings, now = Date.now()): TrainingsView {
  const all = ordered(compact(reply.trainings ?? []).map((one) => shown(one, now, true)));
  const isOpen = ({ display, trainingType, dueDate }: ShownTraining) =>
    !display.completed && !(trainingType === 'LiveCourse' && timeOf(dueDate) <= now);
  const trainings = all.filter(isOpen).slice(0, 4);
  return { trainings, noTrainings: trainings.length === 0, allTrainingsCompleted: allDone(all), employeeView: true, ...flagsOf(reply) };
}

/** For a person's record: the last twelve months, and what is to come. */
export function transcriptView(reply: Trainings, now = Date.now()): TrainingsView {
  const since = subYears(now, 1).getTime();
  const isRecent = ({ assignedDate, dueDate }: Training) => assignedDate && (timeOf(assignedDate) >= since || timeOf(dueDate) >= since);
  const trainings = ordered(
    compact(reply.trainings ?? [])
      .filter(isRecent)
      .map((one) => shown(one, now, false)),
  );
  return {
    trainings,
    noTrainings: trainings.length === 0,
    allTrainingsCompleted: allDone(trainings),
    employeeView: false,
    ...flagsOf(reply),
  };
}

/** "in 3 days", "6 days ago". */
export const relativeTimeText = (instant: string): string =>
  create({ locale: inject(LocaleService).getLocaleId() }).toRelativeDateTime(Date.now(), instant);
export const dateText = (instant: string): string => quon.formats.date.display(instant) ?? '';
export const timeText = (instant: string): string => quon.formats.time.display(instant) ?? '';
/** Within a sentence. */
export const dateWithin = (instant: string): string =>
  dateText(instant).replace(/^(Today|Yesterday|Hoy|Ayer)$/, (word) => word.toLowerCase());

export const percentOf = ({ progress }: Training): number => clamp((progress || 0) * 100, 0, 100);
