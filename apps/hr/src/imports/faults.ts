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
const types: Partial<Record<string, FaultyCell['reviewerType']>> = {
  manager: 'manager',
  self: 'self',
};

/** Returns the cells with errors in the latest file. Errors in earlier files no longer matter. */
export function faultsIn({
  imports = [],
  reviewTypes,
}: Pick<ImportedReview, 'imports' | 'reviewTypes'>): FaultyCell[] {
  const highest = { manager: reviewTypes.Manager, self: reviewTypes.Self };
  const cells = (row: ImportErrorRow) => {
    const type = types[(row.reviewerType ?? '').trim().toLowerCase()];
    const isWrong: Record<ImportField, boolean> = {
      employeeId: !row.employeeIdValid,
      reviewDate: !row.reviewDateValid,
      reviewerType: !row.reviewerTypeValid,
      // The highest possible score depends on the reviewer type, so it can't be checked without
      // one.
      score: row.reviewerTypeValid && !row.scoreValid,
      // Self-reviews don't need the number of a reviewer.
      reviewerId: !row.reviewerIdValid && type !== 'self',
    };
    return (Object.keys(columns) as ImportField[])
      .filter((fieldId) => isWrong[fieldId])
      .map((fieldId): FaultyCell => {
        const data = (row[fieldId] ?? '').trim();
        const { familyName, givenName } = row.worker ?? {};
        return {
          fieldId,
          rowNumber: row.rowNumber,
          column: columns[fieldId],
          employee: lastNameFirst(familyName, givenName),
          data,
          reviewerType: type,
          ...(fieldId === 'score' && data && type && { highest: highest[type] }),
        };
      });
  };
  return sortBy((imports.at(-1)?.errorRecords ?? []).flatMap(cells), ['rowNumber', 'column']);
}
