import { create } from '@vandrel/core/formatters';
import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import type { Training, Trainings } from '@vandrel/people/records';
import { quon } from '@vandrel/quon/quon';
import { subYears } from 'date-fns';
import { clamp, compact, orderBy, partition, sortBy } from 'es-toolkit';

interface Display {
  overdue: boolean;
  dueSoon: boolean;
  completed: boolean;
}
export interface ShownTraining extends Training {
  display: Display;
  /** True if the user sees their own training. */
  employeeView: boolean;
}

export interface TrainingsView {
  trainings: readonly ShownTraining[];
  noTrainings: boolean;
  allTrainingsCompleted: boolean;
  /**
   * True if the person has no account in the learning system yet. `clientNotFound` says the same of
   * the company.
   */
  userNotFound: boolean;
  clientNotFound: boolean;
  /** True if the user sees their own trainings. */
  employeeView: boolean;
}

const dayMs = 86_400_000;
const dueSoonMs = 7 * dayMs;
const timeOf = (instant: string | null | undefined) => (instant ? Date.parse(instant) : Number.NaN);

function withDisplay(
  training: Training,
  { now, employeeView }: { now: number; employeeView: boolean },
): ShownTraining {
  const timeLeft = timeOf(training.dueDate) - now;
  const completed = Boolean(training.completedDate);
  return {
    ...training,
    employeeView,
    display: {
      completed,
      overdue: !completed && timeLeft < 0,
      dueSoon: !completed && timeLeft >= 0 && timeLeft <= dueSoonMs,
    },
  };
}

/**
 * Sorts trainings: first those with a due date, the most urgent on top, then those without one,
 * then the completed ones, the latest first.
 */
function sortedByUrgency(trainings: readonly ShownTraining[]): ShownTraining[] {
  const [done, open] = partition(trainings, ({ display }) => display.completed);
  const [due, undated] = partition(open, ({ dueDate }) => Boolean(dueDate));
  return [
    ...orderBy(
      due,
      [
        ({ display }) => display.overdue,
        ({ display }) => display.dueSoon,
        'liveTraining',
        ({ dueDate }) => timeOf(dueDate),
        'title',
      ],
      ['desc', 'desc', 'desc', 'asc', 'asc'],
    ),
    ...sortBy(undated, ['title']),
    ...orderBy(done, [({ completedDate }) => timeOf(completedDate), 'title'], ['desc', 'asc']),
  ];
}

const flagsOf = ({ userNotFound = false, clientNotFound = false }: Trainings) => ({
  userNotFound,
  clientNotFound,
});
const areAllCompleted = (trainings: readonly ShownTraining[]) =>
  trainings.length > 0 && trainings.every(({ display }) => display.completed);

/**
 * Returns the first four open trainings for the employee's own dashboard. Live trainings that have
 * begun are left out, because nobody can join them any more.
 */
export function employeeView(reply: Trainings, now = Date.now()): TrainingsView {
  const receivedTrainings = compact(reply.trainings ?? []);
  const allTrainings = sortedByUrgency(
    receivedTrainings.map((one) => withDisplay(one, { now, employeeView: true })),
  );
  const isOpen = ({ display, trainingType, dueDate }: ShownTraining) => {
    const hasBegun = trainingType === 'LiveCourse' && timeOf(dueDate) <= now;
    return !display.completed && !hasBegun;
  };
  const trainings = allTrainings.filter(isOpen).slice(0, 4);
  return {
    trainings,
    noTrainings: trainings.length === 0,
    allTrainingsCompleted: areAllCompleted(allTrainings),
    employeeView: true,
    ...flagsOf(reply),
  };
}

/** Returns the trainings of the last twelve months and the future ones, for a person's record. */
export function transcriptView(reply: Trainings, now = Date.now()): TrainingsView {
  const since = subYears(now, 1).getTime();
  const isRecent = ({ assignedDate, dueDate }: Training) =>
    assignedDate && (timeOf(assignedDate) >= since || timeOf(dueDate) >= since);
  const recent = compact(reply.trainings ?? []).filter(isRecent);
  const trainings = sortedByUrgency(
    recent.map((one) => withDisplay(one, { now, employeeView: false })),
  );
  return {
    trainings,
    noTrainings: trainings.length === 0,
    allTrainingsCompleted: areAllCompleted(trainings),
    employeeView: false,
    ...flagsOf(reply),
  };
}

/** Returns a text such as "in 3 days" or "6 days ago". */
export const relativeTimeText = (instant: string): string =>
  create({ locale: inject(LocaleService).getLocaleId() }).toRelativeDateTime(Date.now(), instant);
export const dateText = (instant: string): string => quon.formats.date.display(instant) ?? '';
export const timeText = (instant: string): string => quon.formats.time.display(instant) ?? '';
/** Returns the date for use within a sentence, such as "today" instead of "Today". */
export const dateWithin = (instant: string): string =>
  dateText(instant).replace(/^(Today|Yesterday|Hoy|Ayer)$/, (word) => word.toLowerCase());

export const percentOf = ({ progress }: Training): number => clamp((progress || 0) * 100, 0, 100);
