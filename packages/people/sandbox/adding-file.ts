import { asSearchText } from '@vandrel/core/search-text';
import type { ServerMessage } from '@vandrel/framework/messages';
import { mapValues, range } from 'es-toolkit';
import {
  type NewWorker,
  type WorkerFault,
  type WorkerRow,
  workerFileColumns,
} from '../src/adding/adding';
import { digitsIn, faultsIn, isRealDay, message, type Refusal } from './adding-input';
import type { PeopleBook } from './book';

type Column = keyof typeof workerFileColumns;
const maxRowCount = 1000;

/**
 * Other titles that users give to the columns. If a file has several of them, the first one in this
 * list is used.
 */
const otherTitles: Readonly<Record<Column, readonly string[]>> = {
  workerType: ['Worker type', 'Employee type', 'Employment type'],
  firstName: ['First', 'Given name', 'Legal first name'],
  middleName: ['Middle', 'Middle initial', 'Legal middle name'],
  lastName: ['Last', 'Surname', 'Family name', 'Legal last name'],
  companyName: ['Business name'],
  taxId: [
    'SSN',
    'SS#',
    'Social',
    'Social Security',
    'Social Security number',
    'Social Security no.',
    'TIN',
    'EIN',
    'Taxpayer ID',
    'SSN/EIN',
  ],
  birthDate: ['Date of birth', 'DOB', 'Birthday'],
  email: ['Email address', 'Personal email', 'Work email'],
  phone: [
    'Phone number',
    'Telephone',
    'Mobile',
    'Mobile phone',
    'Mobile number',
    'Cell',
    'Cell phone',
    'Cell number',
  ],
  hireDate: [
    'Hire date',
    'Hired',
    'Date hired',
    'Date of hire',
    'Started',
    'Start date',
    'Starting date',
    'First day at work',
  ],
  jobTitle: ['Job', 'Title', 'Position', 'Role'],
  pay: [
    'Pay rate',
    'Rate',
    'Wage',
    'Salary',
    ...['Hourly', 'Annual', 'Yearly'].flatMap((per) => [
      `${per} rate`,
      `${per} pay`,
      `${per} wage`,
      `${per} salary`,
    ]),
  ],
  per: ['Per', 'Paid per', 'Pay type', 'Rate type', 'Hour or year'],
};
/**
 * Simplifies a column title: "E-Mail *" becomes "email", and "Date of birth (MM/DD/YYYY)" becomes
 * "dateofbirth".
 */
const simplified = (title: string) =>
  asSearchText(title.replace(/\(.*?\)/g, '')).replace(/[^a-z0-9]/g, '');
const titlesOf = mapValues(workerFileColumns, (title, column) =>
  [title, ...otherTitles[column]].map(simplified),
);

export const workerFault = ({ messageText = '', entityIdList }: ServerMessage): WorkerFault => ({
  text: messageText,
  ...(entityIdList?.[0]?.entityKey && { field: entityIdList[0].entityKey }),
});

const kinds: readonly [RegExp, NewWorker['workerType']][] = [
  [/contractor|1099/i, 'CONTRACTOR'],
  [/^$|employee|w-?2/i, 'EMPLOYEE'],
];
const kindOf = (text: string) => kinds.find(([pattern]) => pattern.test(text))?.[1];
function payPeriodIn(text: string): 'HOUR' | 'YEAR' | undefined {
  if (/hour|^hr/i.test(text)) return 'HOUR';
  return /year|annual/i.test(text) ? 'YEAR' : undefined;
}
/**
 * Returns whether a cell in the column for the pay period says "salary" or "salaried". The amount
 * is then the yearly salary. In the title of the amount column, "Salary" says nothing about the
 * period.
 */
const isSalaried = (text: string) => /^salar(y|ied)$/i.test(text);
const months = ['jan', 'feb', 'mar', 'apr', 'may', 'jun', 'jul', 'aug', 'sep', 'oct', 'nov', 'dec'];
const monthOf = (name: string) => months.indexOf(name.slice(0, 3).toLowerCase()) + 1;
/**
 * Converts dates with the name of a month: "14-Mar-1990", which spreadsheets write, and "March 14,
 * 1990" become "3/14/1990".
 */
const withNumericMonth = (text: string): string =>
  text
    .replace(/^(\d{1,2})[\s-]([a-z]{3,9})[\s-]/i, (_, day, month) => `${monthOf(month)}/${day}/`)
    .replace(/^([a-z]{3,9})\s(\d{1,2}),?\s/i, (_, month, day) => `${monthOf(month)}/${day}/`);
/**
 * Converts a date to the format of the service. Text that isn't a date stays the same, and is
 * refused later. Two-digit years are read as spreadsheets read them.
 */
function dayIn(text: string): string {
  const [, month = '', day = '', year = ''] =
    /^(\d{1,2})[/-](\d{1,2})[/-](\d{4}|\d{2})$/.exec(withNumericMonth(text)) ?? [];
  const century = Number(year) < 30 ? '20' : '19';
  const fullYear = year.length === 4 ? year : `${century}${year}`;
  const date = `${fullYear}-${month.padStart(2, '0')}-${day.padStart(2, '0')}`;
  return isRealDay(date) ? date : text;
}
/** Removes commas between thousands. Other commas stay, so that "18,75" is refused. */
function amountIn(text: string): string {
  const amount = text.replace(/[$\s]/g, '');
  return /^\d{1,3}(,\d{3})+(\.\d*)?$/.test(amount) ? amount.replaceAll(',', '') : amount;
}

/**
 * Reads one row, and returns the person and the values that weren't understood. The title of the
 * pay column may contain the period, such as "Hourly rate".
 */
function readRow(
  cells: Readonly<Record<Column, string>>,
  payTitle = '',
): { worker: NewWorker; refusals: Refusal[] } {
  const { workerType, taxId, birthDate, hireDate, pay, per, ...texts } = cells;
  const kind = kindOf(workerType);
  const payPeriod = isSalaried(per) ? 'YEAR' : payPeriodIn(per || payTitle);
  const isPayPeriodMissing = pay && !payPeriod && kind !== 'CONTRACTOR';
  const refusals: Refusal[] = [];
  if (!kind) refusals.push({ id: 'PEOPLE216', args: [workerType], field: 'workerType' });
  if (isPayPeriodMissing) refusals.push({ id: 'PEOPLE217', field: 'pay' });
  const readTexts = {
    ...texts,
    phone: cells.phone.replace(/^\+?1(?=(\D*\d){10}\D*$)/, '').trim(),
    taxId: /^[\d\s-]+$/.test(taxId) ? digitsIn(taxId) : taxId,
    birthDate: dayIn(birthDate),
    hireDate: dayIn(hireDate),
  };
  return {
    worker: {
      workerType: kind ?? 'EMPLOYEE',
      ...mapValues(readTexts, (text) => text || undefined),
      ...(pay && { pay: { amount: amountIn(pay), per: payPeriod ?? 'HOUR' } }),
    },
    refusals,
  };
}

interface FoundRows {
  rows: WorkerRow[];
  /** The titles of these columns. Columns without a title are named by their letter. */
  unreadColumns: string[];
}

/**
 * Returns the people in a table with their errors. The first row has to contain the column titles.
 * If the table can't be read, returns the reason.
 */
export function rowsIn(
  table: readonly string[][] | undefined,
  book: PeopleBook,
  language: string,
): FoundRows | Refusal {
  if (!table) return { id: 'PEOPLE221' };
  const [titles = [], ...lines] = table;
  const simplifiedTitles = titles.map(simplified);
  const indexOf = mapValues(titlesOf, (possibleTitles) => {
    const title = possibleTitles.find((possible) => simplifiedTitles.includes(possible));
    return title === undefined ? -1 : simplifiedTitles.indexOf(title);
  });
  // A file without a column for names doesn't contain people.
  if (indexOf.lastName < 0 && indexOf.companyName < 0)
    return { id: 'PEOPLE224', args: [workerFileColumns.lastName] };
  if (lines.length === 0) return { id: 'PEOPLE222' };
  if (lines.length > maxRowCount) return { id: 'PEOPLE223', args: [`${maxRowCount}`] };

  const taxIdsAbove = new Set<string>();
  const rows = lines.map((line, index) => {
    const cells = mapValues(indexOf, (column) => line[column] ?? '');
    const { worker, refusals } = readRow(cells, titles[indexOf.pay]);
    const messages = [
      ...refusals.map((refusal) => message(refusal, language)),
      ...faultsIn(worker, book, language),
    ];
    if (worker.taxId && taxIdsAbove.has(worker.taxId))
      messages.push(message({ id: 'PEOPLE218', field: 'taxId' }, language));
    if (worker.taxId) taxIdsAbove.add(worker.taxId);
    const faults = messages.map(workerFault);
    // The first line has the titles.
    return { line: index + 2, worker, ...(faults.length > 0 && { faults }) };
  });

  const columnCount = Math.max(...table.map(({ length }) => length));
  const readColumns = Object.values(indexOf);
  const unreadColumns = range(columnCount).filter(
    (column) => !readColumns.includes(column) && lines.some((line) => line[column]),
  );
  return {
    rows,
    unreadColumns: unreadColumns.map(
      (column) => titles[column] || String.fromCharCode(65 + column),
    ),
  };
}
