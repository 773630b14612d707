import { punchTypes, statusTypes } from '@vandrel/time/codes';
import type { EmployeeStatus } from '@vandrel/time/records';
import { expect, test } from 'vitest';
import { type LostPunch, lostPunchResult } from './lost-punch';

const formerPunchTime = '2026-03-05T09:00:00Z';
const place = { LaborLevelDetailID: 111, JobCostingDetailID: -1, LaborDistributionDetailID: -1 };
const transfer: LostPunch = {
  type: punchTypes.TRANSFER,
  workDetails: { LaborLevelDetailID: 112, JobCostingDetailID: 0, LaborDistributionDetailID: 0 },
  note: '',
  sentAt: Date.parse('2026-03-05T12:00:00.700Z'),
  previousPunchTime: formerPunchTime,
  arrivesUntil: 0,
};
const working = {
  ...place,
  StatusType: statusTypes.WORKING,
  TransactionUTCDateTime: '2026-03-05T12:00:00Z',
};

test.each<[what: string, status: Partial<EmployeeStatus>, result: string]>([
  ['the status has its department', { ...working, LaborLevelDetailID: 112 }, 'saved'],
  ['the status has no department', { ...working, LaborLevelDetailID: undefined }, 'saved'],
  [
    'the last punch is still the former one',
    { ...working, TransactionUTCDateTime: formerPunchTime },
    'notSaved',
  ],
  [
    'the employee has transferred elsewhere in another window',
    { ...working, LaborLevelDetailID: 113 },
    'notSaved',
  ],
  [
    'the employee has clocked out at a time clock',
    { ...working, LaborLevelDetailID: 112, StatusType: statusTypes.OUT },
    'notSaved',
  ],
  [
    'the same transfer was made earlier',
    { ...working, LaborLevelDetailID: 112, TransactionUTCDateTime: '2026-03-05T11:58:00Z' },
    'uncertain',
  ],
])('Checks whether a transfer with a lost response was saved: %s', (_what, status, result) => {
  expect(lostPunchResult(transfer, status as EmployeeStatus)).toBe(result);
});
