import { expect, test } from 'vitest';
import { ledgerLine, shownRequest, type TimeOffRequest } from './time-off';

test.each([
  ['Cancellation Approved', 'CancellationApproved'],
  ['CANCELLATION_REQUESTED', 'CancellationRequested'],
  ['PENDING', 'Requested'],
])('a request that is %j has one name for all of its days', (StatusType, status) => {
  const asked = { StatusType, GetTimeOffRequestDetails: [{ StartDateTime: '2026-03-05T09:00:00' }] } as TimeOffRequest;
  expect(shownRequest(asked)).toMatchObject({ StatusType: status, days: [{ status }] });
});

test('a line of the ledger has our name for what has happened', () => {
  const line = { ActionType: 'Adjustment', AdjustmentType: 'MANUAL_ADJUSTMENT', DurationSecs: 3600 };
  expect(ledgerLine(line as never)).toEqual({ ActionType: 'ADJUSTMENT', AdjustmentType: 'MANUALADJUSTMENT', DurationSecs: 3600 });
});
