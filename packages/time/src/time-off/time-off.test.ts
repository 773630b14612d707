import { expect, test } from 'vitest';
import { shownRequest, type TimeOffRequest } from './time-off';

test.each([
  ['Cancellation Approved', 'CancellationApproved'],
  ['CANCELLATION_REQUESTED', 'CancellationRequested'],
  ['PENDING', 'Requested'],
])('a request that is %j has one name for all of its days', (StatusType, status) => {
  const asked = { StatusType, GetTimeOffRequestDetails: [{ StartDateTime: '2026-03-05T09:00:00' }] } as TimeOffRequest;
  expect(shownRequest(asked)).toMatchObject({ StatusType: status, days: [{ status }] });
});
