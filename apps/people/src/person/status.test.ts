import { expect, test } from 'vitest';
import { statusIn } from './status';

test.each([
  ['INACTIVE', 'LEAVE'],
  ['PENDING_EMPLOYMENT', 'PENDING'],
  ['TERMINATED', 'TERMINATED'],
])('A person with the status %s is listed as %s', (statusType, shown) => {
  expect(
    statusIn({ worker: { caid: 'A', weid: 'W1', workerId: '1', currentStatus: { statusType } } }),
  ).toBe(shown);
});
