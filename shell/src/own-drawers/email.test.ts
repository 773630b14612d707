import { expect, test } from 'vitest';
import { emailPattern } from './email';

// The pattern as browsers compile it for an input field.
const pattern = new RegExp(`^(?:${emailPattern})$`, 'v');

test.each([
  ['nora.okafor@bakery.example.com', true],
  ['"nora at home"@example.com', true],
  ['nora@[10.0.0.1]', true],
  ['nora@localhost', false],
  ['nora@example.c', false],
  ['nora@[10.0.0]', false],
  ['nora..okafor@example.com', false],
  ['nora okafor@example.com', false],
])('%s is accepted as an email address: %s', (address, isOne) => {
  expect(pattern.test(address)).toBe(isOne);
});
