import { addDays, type Day } from '@vandrel/core/day';
import { typedFigure } from '@vandrel/framework/money';
import { markSandboxOnly } from '@vandrel/sandbox/area';
import { groupBy, sumBy } from 'es-toolkit';
import type {
  ClientPayComponent,
  ImportPreviewCheck,
  ImportPreviewPayComponent,
  ImportPreviewWorker,
} from '../src/records/records';
import type { KeptPayPeriod } from './pay-periods';

/** The column headings that identify workers. */
const heads = {
  number: /^((employee|worker|payroll) )?(number|no\.?|id|#)$/i,
  name: /^((employee|worker|full) )?name$|^(employee|worker)$/i,
  first: /^first name$/i,
  last: /^(last name|surname)$/i,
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
const isMeant = ({ workerName }: ImportPreviewWorker, written: string) => {
  const known = wordsOf(workerName).split(' ');
  return wordsOf(written)
    .split(' ')
    .every((word) => known.some((one) => one.startsWith(word)));
};

/** Matches columns with the days of work. Dates of hire, birth or payment are excluded. */
const workdays = /^(?!.*(birth|hire|check|pay ?date|payday)).*\b(date|day|week|period)\b/i;
const dayIn = (text: string): Day | undefined => {
  const [, month, date, year] = /^(\d{1,2})\/(\d{1,2})\/(?:20)?(\d\d)$/.exec(text) ?? [];
  return year
    ? `20${year}-${month!.padStart(2, '0')}-${date!.padStart(2, '0')}`
    : /^\d{4}-\d\d-\d\d/.exec(text)?.[0];
};
/**
 * Returns the first and last date in the file if one is outside the pay period. A night shift may
 * end one day after it.
 */
export function daysOutsidePayPeriod(
  [head = [], ...lines]: readonly string[][],
  { startDate, endDate }: Pick<KeptPayPeriod, 'startDate' | 'endDate'>,
) {
  const columns = head.flatMap((name, index) => (workdays.test(name) ? index : []));
  const days = lines
    .flatMap((cells) => columns.flatMap((at) => dayIn(cells[at] ?? '') ?? []))
    .sort();
  const first = days[0];
  const last = days.at(-1);
  if (!first || !last || (first >= startDate.day && last <= addDays(endDate.day, 1)))
    return undefined;
  return { startDate: first, endDate: last };
}

interface Line {
  writtenName: string;
  worker: ImportPreviewWorker | null;
  values: string[];
}

/**
 * Returns the checks that the file would create: one for each person, even with several lines.
 * Undefined if no column identifies people.
 */
export function readTime(
  [head = [], ...lines]: readonly string[][],
  workers: readonly ImportPreviewWorker[],
  components: readonly ClientPayComponent[],
): ImportPreviewCheck[] | undefined {
  const columnOf = (pattern: RegExp) => head.findIndex((name) => pattern.test(name));
  const [number, name, first, last] = [heads.number, heads.name, heads.first, heads.last].map(
    columnOf,
  ) as [number, number, number, number];
  if (Math.max(number, name, last) < 0) return undefined;

  // Some workers have no number.
  const byNumber = new Map(
    workers.flatMap((worker) => (worker.refNbr ? [[worker.refNbr, worker] as const] : [])),
  );
  const namesakesOf = groupBy(workers, ({ workerName }) => wordsOf(workerName));
  const read = (cells: readonly string[]): Line => {
    const full = cells[name] || [cells[first], cells[last]].filter(Boolean).join(' ');
    const namesakes = namesakesOf[wordsOf(full)] ?? [];
    const numbered = byNumber.get(cells[number] ?? '');
    const isSomebodyElse = numbered !== undefined && !isMeant(numbered, full);
    const worker = isSomebodyElse
      ? null
      : (numbered ?? (namesakes.length === 1 ? namesakes[0]! : null));
    return {
      writtenName: full || cells[number] || '',
      worker,
      values: head.map((_, index) => cells[index] ?? ''),
    };
  };

  const people = new Set([number, name, first, last]);
  const columns = head.flatMap((text, index) => {
    const values = lines.map((cells) => cells[index] ?? '').filter(Boolean);
    const component = componentOf(text, components);
    // True if the column contains pay. Other columns have departments or dates, for example.
    const isPay =
      component || (values.length > 0 && values.filter(isFigure).length * 2 > values.length);
    return !people.has(index) && text && isPay ? [{ at: index, component, text }] : [];
  });
  // Columns for the same earning, such as "Regular" and "Regular hours", are combined.
  const byName = Object.values(
    groupBy(columns, ({ component, text }) => `${component?.name ?? text} `),
  );
  // The keys start with a text, because an object would put numeric keys first.
  const byPerson = Object.values(
    groupBy(
      lines.map(read),
      ({ worker, writtenName }) => `${worker ? `#${worker.id}` : wordsOf(writtenName)} `,
    ),
  );
  return byPerson.map((some, index) => {
    const { writtenName, worker } = some[0]!;
    const payComponents = byName.map((alike): ImportPreviewPayComponent => {
      const { component, text } = alike[0]!;
      const value = together(some.flatMap(({ values }) => alike.map(({ at }) => values[at]!)));
      if (!component)
        return { name: text, measure: /amount|\$/i.test(text) ? 'AMOUNT' : 'HOURS', value };
      return { ...earningOf(component), value };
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

const measured = {
  HOUR: /[\s(]*(hours|hrs)\)?$/i,
  UNIT: /[\s(]*units\)?$/i,
  AMOUNT: /[\s(]*(amount|\$)\)?$/i,
} as const;

/**
 * Returns the earning for a column. "Overtime hours" and "Overtime (hrs)" mean "Overtime".
 * "Overtime amount" doesn't, because its dollars would be paid as hours.
 */
const componentOf = (head: string, components: readonly ClientPayComponent[]) =>
  components.find(({ kind, name, payRateTypeId }) => {
    const heads = [head, head.replace(measured[payRateTypeId], '')].map((text) =>
      text.toLowerCase(),
    );
    return kind === 'earning' && heads.includes(name.toLowerCase());
  });

/** Reads a number from texts such as "7:20", "38:30:00", "38.5" and "$1,200.00". */
function numberIn(text: string): number {
  const [, sign, hours, minutes, seconds = 0] =
    /^(-?)(\d*):([0-5]\d)(?::([0-5]\d))?$/.exec(text) ?? [];
  if (minutes === undefined) return Number(typedFigure(text, 4, false) ?? Number.NaN);
  return Number(`${sign}1`) * (Number(hours) + Number(minutes) / 60 + Number(seconds) / 3600);
}

/** Returns the sum of several values. If one isn't a number, returns all texts joined. */
function together(values: readonly string[]): string | null {
  const written = values.filter(Boolean);
  if (written.length < 2) return written[0] ?? null;
  const total = sumBy(written, numberIn);
  return Number.isNaN(total) ? written.join(' + ') : `${Number(total.toFixed(4))}`;
}
