import { expect, test } from 'vitest';
import { initials, lastNameFirst, standardFormatName } from './person-name';

test.each([
  ['Ana', 'M', 'Ruiz', 'Ana M Ruiz', 'Ruiz, Ana M', 'AR'],
  ['Ana', undefined, 'Ruiz', 'Ana Ruiz', 'Ruiz, Ana', 'AR'],
  [' Ana ', ' ', null, 'Ana', 'Ana', 'A'],
  ['', 'M', 'de la Cruz', 'M de la Cruz', 'de la Cruz, M', 'd'],
  ['𝒜na', '', 'Ñu', '𝒜na Ñu', 'Ñu, 𝒜na', '𝒜Ñ'],
  [undefined, undefined, undefined, '', '', ''],
])(
  'Formats the name and initials of %s, %s, %s',
  (first, middle, last, standard, lastFirst, letters) => {
    expect(standardFormatName(first, middle, last)).toBe(standard);
    expect(lastNameFirst(last, first, middle)).toBe(lastFirst);
    expect(initials(first, last)).toBe(letters);
  },
);
