import { addDays } from '@vandrel/core/day';
import { createSandbox } from '@vandrel/sandbox';
import { sumBy } from 'es-toolkit';
import { expect, test } from 'vitest';
import { datamarts } from '../src/codes/codes';
import type {
  DemographicField,
  DemographicRequest,
  MonthlyTurnover,
  RecentTurnover,
  TurnoverRequest,
} from '../src/records/records';

const signIn = (username = 'admin') => {
  const sandbox = createSandbox(username);
  const summary = async (
    datamart: string,
    body: TurnoverRequest | DemographicRequest,
    caid = 'A10071',
  ): Promise<any[]> => {
    const answer = await sandbox.fetch(
      `/livereports-rem/internal/v2/datamart/${datamart}/summary?qelCaid=${caid}`,
      {
        method: 'POST',
        headers: {
          accept: 'application/vnd.vandrel-v1.0+json',
          'content-type': 'application/json',
        },
        body: JSON.stringify(body),
      },
    );
    expect(answer.status).toBe(200);
    return (await answer.json()).content;
  };
  return { ...sandbox, summary };
};

test('Headcount and turnover are calculated from the start and end dates of the employees', async () => {
  const { world, summary } = signIn();
  const company = world.company('A10071')!;
  const { today } = world.book('people', company);
  const [recent]: RecentTurnover[] = await summary(datamarts.hiringAndTurnover, {
    period: 'LAST_30_DAYS',
  });
  // Pavel Novák was still employed on the first six of the thirty days.
  expect(recent).toEqual({
    averageHeadcount: 24 + 6 / 30,
    endingHeadcount: 24,
    turnoverRatio: 1 / (24 + 6 / 30),
  });

  const months: MonthlyTurnover[] = await summary(datamarts.hiringAndTurnover, {
    period: 'LAST_12_MONTHS',
  });
  expect(months).toHaveLength(12);
  expect(months.at(-1)).toMatchObject({ month: today.slice(0, 7), count: 24 });
  const monthOfTermination = addDays(today, -24).slice(0, 7);
  const monthsWithTurnover = months.filter(({ turnover = 0 }) => turnover > 0);
  expect(monthsWithTurnover.map(({ month }) => month)).toEqual([monthOfTermination]);
});

test.each<DemographicField>([
  'wrkrGenrtn',
  'waWorkCatgTypeNm',
  'wrkrTypeNm',
  'wrkrBenfClssTypeNm',
  'wrkrGender',
  'wrkrAge',
])('Every employee is counted once if they are grouped by %s', async (groupBy) => {
  const { summary } = signIn('group');
  const rows = await summary(datamarts.employees, { groupBy }, 'A10120');
  expect(sumBy(rows, ({ count }) => count)).toBe(500);
});
