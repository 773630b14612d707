import { csvLinesOf, withFullYear } from '@vandrel/sandbox/cells';
import type { Person } from '@vandrel/sandbox/world';
import { mapValues } from 'es-toolkit';
import { importColumns } from '../src/data/assessment-codes';
import type { ImportErrorRow, ImportedReview, ImportField } from '../src/data/assessments';
import { dayIn } from './reviews/periods';
import type { Assessment } from './reviews/review-book';

type Cells = Record<ImportField, string>;
type GoodRow = Pick<Assessment, 'type' | 'reviewee' | 'reviewer'> & {
  day: string;
  score: { value: number; highest: number };
};
export interface CheckedImportRows {
  validRows: GoodRow[];
  errorRows: ImportErrorRow[];
}

const fields = Object.keys(importColumns) as ImportField[];

/** Returns the rows below the header, or undefined if the columns aren't those of past reviews. */
export function rowsIn(text: string): { rowNumber: number; cells: Cells }[] | undefined {
  const [names = [], ...lines] = csvLinesOf(text);
  if (
    !fields.every(
      (field, index) => names[index]?.toLowerCase() === importColumns[field].toLowerCase(),
    )
  )
    return undefined;
  return lines
    .map((line, index) => ({
      rowNumber: index + 2,
      cells: mapValues(importColumns, (_, field) => line[fields.indexOf(field)] ?? ''),
    }))
    .filter(({ cells }) => Object.values(cells).some(Boolean));
}

function dayOfReview(
  text: string,
  { startDate, endDate }: ImportedReview['reviewPeriod'],
  today: string,
): string | undefined {
  const day = dayIn(withFullYear(text));
  if (!day || new Date(`${day}T00:00:00Z`).toJSON()?.slice(0, 10) !== day) return undefined;
  const [from = day, to = day] = [dayIn(startDate), dayIn(endDate)];
  return from <= day && day <= to && day <= today ? day : undefined;
}

/**
 * Checks the rows of a file. Returns the assessments that can be posted, and the cells with errors.
 */
export function checkImportRows(
  rows: NonNullable<ReturnType<typeof rowsIn>>,
  { reviewTypes, reviewPeriod }: ImportedReview,
  people: readonly Person[],
  today: string,
): CheckedImportRows {
  const checked: CheckedImportRows = { validRows: [], errorRows: [] };
  const personBy = (number: string) =>
    people.find(({ employeeNumber }) => employeeNumber !== '' && employeeNumber === number);
  for (const { rowNumber, cells } of rows) {
    const reviewee = personBy(cells.employeeId);
    const type = cells.reviewerType.toLowerCase();
    const highest = { manager: reviewTypes.Manager, self: reviewTypes.Self }[type];
    const score = cells.score === '' ? Number.NaN : Number(cells.score.replace(',', '.'));
    const reviewer = type === 'self' ? reviewee : personBy(cells.reviewerId);
    const day = dayOfReview(cells.reviewDate, reviewPeriod, today);
    const valid = {
      employeeIdValid: reviewee !== undefined,
      reviewDateValid: day !== undefined,
      reviewerTypeValid: highest !== undefined,
      scoreValid: score >= 0 && score <= (highest ?? 0),
      reviewerIdValid: type === 'self' || (reviewer !== undefined && reviewer !== reviewee),
    };
    if (reviewee && day && highest !== undefined && Object.values(valid).every(Boolean))
      checked.validRows.push({
        type: type as GoodRow['type'],
        reviewee,
        reviewer,
        day,
        score: { value: score, highest },
      });
    else {
      const worker = reviewee && { familyName: reviewee.lastName, givenName: reviewee.firstName };
      checked.errorRows.push({ rowNumber, worker, ...cells, ...valid });
    }
  }
  return checked;
}
