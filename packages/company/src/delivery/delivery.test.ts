import { expect, test } from 'vitest';
import type { AccountAddress } from '../records/records';
import { inOneLine, isValidOrgRoleType, withLineBreaks } from './delivery';

test.each([
  ['Leave it with Maria at the side door', 'Leave it with Maria at the\nside door'],
  ['x'.repeat(65), ['x'.repeat(30), 'x'.repeat(30), 'x'.repeat(5)].join('\n')],
  ['A\r\n\nB', 'A\nB'],
  ['\n\n', ''],
])('Saves the delivery instruction %j in short lines', (instruction, stored) => {
  expect(withLineBreaks(instruction)).toBe(stored);
});

test('Delivery instructions stay intact when they are loaded and saved repeatedly', () => {
  const saveAndLoad = (instruction: string) => inOneLine(withLineBreaks(instruction));
  const instruction = 'Leave it with Maria at the side door, or ring twice';
  expect(saveAndLoad(saveAndLoad(instruction))).toBe(instruction);
});

test('A package can go to any address of a company except its agent’s', () => {
  const isPossible = (role: string | undefined) =>
    isValidOrgRoleType({ organizationRoleType: role as AccountAddress['organizationRoleType'] });
  const roles = [undefined, 'LEGAL', 'BRANCH', 'AGENT'];
  expect(roles.filter(isPossible)).toEqual([undefined, 'LEGAL', 'BRANCH']);
});
