import { lastNameFirst } from '@vandrel/core/person-name';
import { sortBy } from 'es-toolkit';
import type { ImportErrorRow, ImportedReview, ImportField } from '../data/assessments';

/** A cell with an error. Its row can't be posted. */
export interface FaultyCell {
  fieldId: ImportField;
  rowNumber: number;
  /** The letter of the column, as in a spreadsheet. */
  column: string;
  /** The name of the employee in this row. Empty if no employee has that number. */
  employee: string;
  data: string;
  reviewerType: 'manager' | 'self' | undefined;
  /** The highest possible score. Only set for a cell with a wrong score. */
  highest?: number;
}

const columns: Record<ImportField, string> = {
  employeeId: 'A',
  reviewDate: 'B',
  reviewerType: 'C',
  score: 'D',
  reviewerId: 'E',
};
const reviewerTypes: Partial<Record<string, FaultyCell['reviewerType']>> = {
  manager: 'manager',
  self: 'self',
};

/** Returns the cells with errors in the latest file. Errors in earlier files no longer matter. */
export function faultsIn({
  imports = [],
  reviewTypes,
}: Pick<ImportedReview, 'imports' | 'reviewTypes'>): FaultyCell[] {
  const rows = imports.at(-1)?.errorRecords ?? [];
  const cells = rows.flatMap((row) => faultyCellsIn(row, reviewTypes));
  return sortBy(cells, ['rowNumber', 'column']);
}

function faultyCellsIn(
  row: ImportErrorRow,
  highestScores: ImportedReview['reviewTypes'],
): FaultyCell[] {
  const reviewerType = reviewerTypes[(row.reviewerType ?? '').trim().toLowerCase()];
  const highest = reviewerType === 'manager' ? highestScores.Manager : highestScores.Self;
  const isWrong: Record<ImportField, boolean> = {
    employeeId: !row.employeeIdValid,
    reviewDate: !row.reviewDateValid,
    reviewerType: !row.reviewerTypeValid,
    // The highest possible score depends on the reviewer type, so it can't be checked without one.
    score: row.reviewerTypeValid && !row.scoreValid,
    // Self-reviews don't need the number of a reviewer.
    reviewerId: !row.reviewerIdValid && reviewerType !== 'self',
  };
  const { familyName, givenName } = row.worker ?? {};
  const wrongFields = (Object.keys(columns) as ImportField[]).filter((field) => isWrong[field]);
  return wrongFields.map((fieldId) => {
    const data = (row[fieldId] ?? '').trim();
    return {
      fieldId,
      rowNumber: row.rowNumber,
      column: columns[fieldId],
      employee: lastNameFirst(familyName, givenName),
      data,
      reviewerType,
      ...(fieldId === 'score' && data && reviewerType && { highest }),
    };
  });
}
