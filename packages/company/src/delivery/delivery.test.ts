import { expect, test } from 'vitest';
import type { AccountAddress } from '../records/records';
import { inOneLine, isValidOrgRoleType, withLineBreaks } from './delivery';

test.each([
  ['Leave it with Maria at the side door', 'Leave it with Maria at the\nside door'],
  ['x'.repeat(65), ['x'.repeat(30), 'x'.repeat(30), 'x'.repeat(5)].join('\n')],
  ['A\r\n\nB', 'A\nB'],
  ['\n\n', ''],
])('Saves the delivery instruction %j in short lines', (written, kept) => {
  expect(withLineBreaks(written)).toBe(kept);
});

test('Delivery instructions stay intact when they are loaded and saved repeatedly', () => {
  const written = 'Leave it with Maria at the side door, or ring twice';
  expect(inOneLine(withLineBreaks(inOneLine(withLineBreaks(written))))).toBe(written);
});

test('A package can go to any address of a company except its agent’s', () => {
  const roles = [undefined, 'LEGAL', 'BRANCH', 'AGENT'];
  expect(
    roles.filter((role) =>
      isValidOrgRoleType({ organizationRoleType: role as AccountAddress['organizationRoleType'] }),
    ),
  ).toEqual([undefined, 'LEGAL', 'BRANCH']);
});
