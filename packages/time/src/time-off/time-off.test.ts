import { expect, test } from 'vitest';
import { ledgerLine, shownRequest, type TimeOffRequest } from './time-off';

test.each([
  ['Cancellation Approved', 'CancellationApproved'],
  ['CANCELLATION_REQUESTED', 'CancellationRequested'],
  ['PENDING', 'Requested'],
])(
  'A request with the status %j uses the same status name for all its days',
  (StatusType, status) => {
    const asked = {
      StatusType,
      GetTimeOffRequestDetails: [{ StartDateTime: '2026-03-05T09:00:00' }],
    } as TimeOffRequest;
    expect(shownRequest(asked)).toMatchObject({ StatusType: status, days: [{ status }] });
  },
);

test('A ledger line gets the portal’s names for its action and adjustment types', () => {
  const line = {
    ActionType: 'Adjustment',
    AdjustmentType: 'MANUAL_ADJUSTMENT',
    DurationSecs: 3600,
  };
  expect(ledgerLine(line as never)).toEqual({
    ActionType: 'ADJUSTMENT',
    AdjustmentType: 'MANUALADJUSTMENT',
    DurationSecs: 3600,
  });
});
