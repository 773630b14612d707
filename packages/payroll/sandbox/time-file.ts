import { addDays, type Day } from '@vandrel/core/day';
import { typedFigure } from '@vandrel/framework/money';
import { markSandboxOnly } from '@vandrel/sandbox/area';
import { compact, groupBy, mapValues, sumBy } from 'es-toolkit';
import type {
  ClientPayComponent,
  ImportPreviewCheck,
  ImportPreviewPayComponent,
  ImportPreviewWorker,
} from '../src/records/records';
import type { KeptPayPeriod } from './pay-periods';

/** The column headings that identify workers. */
const headings = {
  number: /^((employee|worker|payroll) )?(number|no\.?|id|#)$/i,
  name: /^((employee|worker|full) )?name$|^(employee|worker)$/i,
  firstName: /^first name$/i,
  lastName: /^(last name|surname)$/i,
};
const isFigure = (text: string) =>
  /^-?\$?[\d,]*\.?\d+$/.test(text) || /^-?\d*(:\d\d){1,2}$/.test(text);

/** Normalizes a name, so that "Quispe, Hana" equals "Hana Quispe", with or without accents. */
const wordsOf = (name: string) =>
  name
    .normalize('NFD')
    .replace(/\p{M}/gu, '')
    .toLowerCase()
    .split(/[^\p{L}\d]+/u)
    .filter(Boolean)
    .toSorted()
    .join(' ');

/** True if the written name fits the worker. It may be shortened. */
const fitsWorker = ({ workerName }: ImportPreviewWorker, written: string) => {
  const nameWords = wordsOf(workerName).split(' ');
  const writtenWords = wordsOf(written).split(' ');
  return writtenWords.every((word) => nameWords.some((nameWord) => nameWord.startsWith(word)));
};

/** Matches columns with the days of work. Dates of hire, birth or payment are excluded. */
const workdays = /^(?!.*(birth|hire|check|pay ?date|payday)).*\b(date|day|week|period)\b/i;
const dayIn = (text: string): Day | undefined => {
  const [, month, date, year] = /^(\d{1,2})\/(\d{1,2})\/(?:20)?(\d\d)$/.exec(text) ?? [];
  if (year) return `20${year}-${month!.padStart(2, '0')}-${date!.padStart(2, '0')}`;
  return /^\d{4}-\d\d-\d\d/.exec(text)?.[0];
};
/**
 * Returns the first and last date in the file if one is outside the pay period. A night shift may
 * end one day after it.
 */
export function daysOutsidePayPeriod(
  [titles = [], ...rows]: readonly string[][],
  { startDate, endDate }: Pick<KeptPayPeriod, 'startDate' | 'endDate'>,
) {
  const dayCells = rows.flatMap((cells) =>
    cells.filter((_, column) => workdays.test(titles[column] ?? '')),
  );
  const days = compact(dayCells.map(dayIn)).sort();
  const first = days[0];
  const last = days.at(-1);
  if (!first || !last) return undefined;
  const isWithinPayPeriod = first >= startDate.day && last <= addDays(endDate.day, 1);
  return isWithinPayPeriod ? undefined : { startDate: first, endDate: last };
}

interface WorkerRow {
  writtenName: string;
  worker: ImportPreviewWorker | null;
  cells: readonly string[];
}

/**
 * Returns the checks that the file would create: one for each person, even with several rows.
 * Undefined if no column identifies people.
 */
export function readTime(
  [titles = [], ...rows]: readonly string[][],
  workers: readonly ImportPreviewWorker[],
  components: readonly ClientPayComponent[],
): ImportPreviewCheck[] | undefined {
  const columnOf = (heading: RegExp) => titles.findIndex((title) => heading.test(title));
  const columns = mapValues(headings, columnOf);
  if (Math.max(columns.number, columns.name, columns.lastName) < 0) return undefined;

  // Some workers have no number.
  const workersWithNumber = workers.filter(({ refNbr }) => refNbr);
  const workerByNumber = new Map(workersWithNumber.map((worker) => [worker.refNbr, worker]));
  const workersByName = groupBy(workers, ({ workerName }) => wordsOf(workerName));
  const workerFor = (number: string, name: string): ImportPreviewWorker | null => {
    const numberedWorker = workerByNumber.get(number);
    if (numberedWorker) return fitsWorker(numberedWorker, name) ? numberedWorker : null;
    const [namedWorker, ...namesakes] = workersByName[wordsOf(name)] ?? [];
    return namedWorker && namesakes.length === 0 ? namedWorker : null;
  };
  const workerRows = rows.map((cells): WorkerRow => {
    const number = cells[columns.number] ?? '';
    const name =
      cells[columns.name] || compact([cells[columns.firstName], cells[columns.lastName]]).join(' ');
    return { writtenName: name || number, worker: workerFor(number, name), cells };
  });
  // The keys start with a text, because an object would put numeric keys first.
  const rowsByPerson = groupBy(
    workerRows,
    ({ worker, writtenName }) => `${worker ? `#${worker.id}` : wordsOf(writtenName)} `,
  );

  const payColumns = payColumnsIn(titles, rows, components).filter(
    ({ index }) => !Object.values(columns).includes(index),
  );
  // Columns for the same earning, such as "Regular" and "Regular hours", are combined.
  const columnsByEarning = groupBy(
    payColumns,
    ({ component, title }) => `${component?.name ?? title} `,
  );
  return Object.values(rowsByPerson).map((rowsOfPerson, index) => {
    const { writtenName, worker } = rowsOfPerson[0]!;
    const payComponents = Object.values(columnsByEarning).map((sameEarning) => {
      const values = rowsOfPerson.flatMap(({ cells }) =>
        sameEarning.map((column) => cells[column.index] ?? ''),
      );
      return { ...earningIn(sameEarning[0]!), value: combined(values) };
    });
    return markSandboxOnly(
      {
        id: `${index + 1}`,
        writtenName,
        worker,
        isSalary: worker?.paidBy === 'SALARY',
        payComponents,
      },
      'writtenName',
    );
  });
}

interface PayColumn {
  index: number;
  title: string;
  /** Missing if the company has no such earning. */
  component: ClientPayComponent | undefined;
}

/** Returns the columns with pay. Other columns have departments or dates, for example. */
function payColumnsIn(
  titles: readonly string[],
  rows: readonly string[][],
  components: readonly ClientPayComponent[],
): PayColumn[] {
  const columns = titles.map((title, index) => ({
    index,
    title,
    component: componentOf(title, components),
  }));
  return columns.filter(({ index, title, component }) => {
    const values = compact(rows.map((cells) => cells[index]));
    const hasMostlyFigures = values.filter(isFigure).length * 2 > values.length;
    return title && (component || hasMostlyFigures);
  });
}

const earningIn = ({ component, title }: PayColumn): Omit<ImportPreviewPayComponent, 'value'> =>
  component
    ? earningOf(component)
    : { name: title, measure: /amount|\$/i.test(title) ? 'AMOUNT' : 'HOURS' };

const measures = { HOUR: 'HOURS', UNIT: 'UNITS', AMOUNT: 'AMOUNT' } as const;
export const earningOf = ({
  clientPayComponentId,
  name,
  payRateTypeId,
}: ClientPayComponent): Omit<ImportPreviewPayComponent, 'value'> => ({
  cltPcId: clientPayComponentId.entityKey,
  name,
  measure: measures[payRateTypeId],
});

const measureSuffixes = {
  HOUR: /[\s(]*(hours|hrs)\)?$/i,
  UNIT: /[\s(]*units\)?$/i,
  AMOUNT: /[\s(]*(amount|\$)\)?$/i,
} as const;

/**
 * Returns the earning for a column. "Overtime hours" and "Overtime (hrs)" mean "Overtime".
 * "Overtime amount" doesn't, because its dollars would be paid as hours.
 */
const componentOf = (title: string, components: readonly ClientPayComponent[]) =>
  components.find(({ kind, name, payRateTypeId }) => {
    const titleWithoutMeasure = title.replace(measureSuffixes[payRateTypeId], '');
    const possibleNames = [title, titleWithoutMeasure].map((text) => text.toLowerCase());
    return kind === 'earning' && possibleNames.includes(name.toLowerCase());
  });

/** Reads a number from texts such as "7:20", "38:30:00", "38.5" and "$1,200.00". */
function numberIn(text: string): number {
  const [, sign, hours, minutes, seconds = 0] =
    /^(-?)(\d*):([0-5]\d)(?::([0-5]\d))?$/.exec(text) ?? [];
  if (minutes === undefined) return Number(typedFigure(text, 4, false) ?? Number.NaN);
  return Number(`${sign}1`) * (Number(hours) + Number(minutes) / 60 + Number(seconds) / 3600);
}

/** Returns the sum of several values. If one isn't a number, returns all texts joined. */
function combined(values: readonly string[]): string | null {
  const texts = values.filter(Boolean);
  if (texts.length < 2) return texts[0] ?? null;
  const total = sumBy(texts, numberIn);
  return Number.isNaN(total) ? texts.join(' + ') : `${Number(total.toFixed(4))}`;
}
