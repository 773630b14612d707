import { lastNameFirst } from '@vandrel/core/person-name';
import { sortBy } from 'es-toolkit';
import type { ImportErrorRow, ImportedReview, ImportField } from '../data/assessments';

/** A cell of the file that speaks against its row. */
export interface FaultyCell {
  fieldId: ImportField;
  rowNumber: number;
  /** As spreadsheets name it. */
  column: string;
  /** Whom the row is about; empty where nobody has that number. */
  employee: string;
  data: string;
  reviewerType: 'manager' | 'self' | undefined;
  /** Of a score that is there: what it may be at most. */
  highest?: number;
}

const columns: Record<ImportField, string> = { employeeId: 'A', reviewDate: 'B', reviewerType: 'C', score: 'D', reviewerId: 'E' };
const types: Partial<Record<string, FaultyCell['reviewerType']>> = { manager: 'manager', self: 'self' };

/** Of the latest file only: what was wrong in earlier ones is done with. */
export function faultsIn({ imports = [], reviewTypes }: Pick<ImportedReview, 'imports' | 'reviewTypes'>): FaultyCell[] {
  const highest = { manager: reviewTypes.Manager, self: reviewTypes.Self };
  const cells = (row: ImportErrorRow) => {
    const type = types[(row.reviewerType ?? '').trim().toLowerCase()];
    const isWrong: Record<ImportField, boolean> = {
      employeeId: !row.employeeIdValid,
      reviewDate: !row.reviewDateValid,
      reviewerType: !row.reviewerTypeValid,
      // Without a type nobody knows what it may be.
      score: row.reviewerTypeValid && !row.scoreValid,
      // Whoever reviews themselves needs no number of a reviewer.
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
