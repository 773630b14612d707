import { createSandbox } from '@vandrel/sandbox';
import { askAs } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { importColumns } from '../src/data/assessment-codes';
import type { ImportedReview, ImportFile } from '../src/data/assessments';
import type { ReviewSummary } from '../src/data/review-records';
import { checkImportRows, rowsIn } from './imports-rows';

test('An import reports each invalid cell, adds the valid rows and appears among the closed reviews', async () => {
  const sandbox = createSandbox('admin');
  const read = async <T>(request: string, sent?: object): Promise<T> => {
    const address = request.replace(' ', ' /rest_performancemanagement/companies/A10071');
    const answer = await askAs(sandbox, 'admin', address, sent);
    const { content } = await answer.json();
    return content;
  };
  const upload = (reviewId: number, ...rows: string[]) => {
    const form = new FormData();
    form.append(
      'file',
      new File([[Object.values(importColumns).join(), ...rows].join('\r\n')], 'reviews.csv'),
    );
    return read<ImportFile>(`POST /imports/${reviewId}/files`, form);
  };
  const passSeconds = (count: number) => sandbox.world.advanceClock(count * 1000);

  const { reviewId } = await read<ImportedReview>('POST /imports', {
    title: 'Before us',
    reviewPeriod: { startDate: '2024-01-01', endDate: '2024-12-31' },
    reviewTypes: { Manager: 10, Self: 5 },
  });
  const validRows = ['101,3/15/2024,Manager,8,"105"', '101,2024-03-15,Self,4,'];
  const invalidRows = [
    '999,2/30/2024,Boss,8,105',
    '102,3/15/2023,Self,6,',
    '103,3/15/2024,Manager,,103',
  ];
  const { id, status } = await upload(reviewId!, ...validRows, ...invalidRows);
  expect(status).toBe('Validating');
  passSeconds(5);

  const { validRecordCount, errorRecords } = await read<ImportFile>(`GET /import-files/${id}`);
  const cells = errorRecords.map((row) => [
    row.rowNumber,
    ...Object.keys(importColumns).filter(
      (field) => !row[`${field as keyof typeof importColumns}Valid`],
    ),
  ]);
  expect(validRecordCount).toBe(2);
  expect(cells).toEqual([
    [4, 'employeeId', 'reviewDate', 'reviewerType', 'score'],
    [5, 'reviewDate', 'score'],
    [6, 'score', 'reviewerId'],
  ]);

  await read(`PUT /import-files/${id}/post`);
  passSeconds(5);
  const { imports } = await read<ImportedReview>(`GET /imports/${reviewId}`);
  expect(imports!.map((file) => file.status)).toEqual(['Completed']);
  const closed = await read<ReviewSummary[]>('GET /reviews?reviewState=Closed');
  expect(closed.find((review) => review.reviewId === reviewId)).toMatchObject({
    isImported: true,
    assessmentCount: 2,
  });
});

test('An import reads a file that a spreadsheet program saved with Spanish settings', () => {
  const rows = rowsIn(
    [Object.values(importColumns).join(';'), '101;03/15/24;"Self";4,5;'].join('\r\n'),
  )!;
  const review = {
    reviewPeriod: { startDate: '2024-01-01', endDate: '2024-12-31' },
    reviewTypes: { Self: 5 },
  } as ImportedReview;
  const { validRows } = checkImportRows(
    rows,
    review,
    createSandbox('admin').world.company('A10071')!.people,
    '2026-12-24',
  );
  expect(validRows).toMatchObject([{ day: '2024-03-15', score: { value: 4.5 } }]);
});
