import { expect, test } from 'vitest';
import type { AccountAddress } from '../records/records';
import { inOneLine, isValidOrgRoleType, withLineBreaks } from './delivery';

test.each([
  ['Leave it with Maria at the side door', 'Leave it with Maria at the\nside door'],
  ['x'.repeat(65), ['x'.repeat(30), 'x'.repeat(30), 'x'.repeat(5)].join('\n')],
  ['A\r\n\nB', 'A\nB'],
  ['\n\n', ''],
])('%j is kept in short lines', (written, kept) => {
  expect(withLineBreaks(written)).toBe(kept);
});

test('however often an instruction is read and saved again, its words stay whole', () => {
  const written = 'Leave it with Maria at the side door, or ring twice';
  expect(inOneLine(withLineBreaks(inOneLine(withLineBreaks(written))))).toBe(written);
});

test('a package can go to every address of a company but its agent’s, whatever a service calls its role', () => {
  const roles = [undefined, 'LEGAL', 'BRANCH', 'AGENT'];
  expect(roles.filter((role) => isValidOrgRoleType({ organizationRoleType: role as AccountAddress['organizationRoleType'] }))).toEqual([
    undefined,
    'LEGAL',
    'BRANCH',
  ]);
});
