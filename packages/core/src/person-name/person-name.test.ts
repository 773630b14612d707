/*
 * Checks the three name formatters against one table, so that each row shows how the same first,
 * middle and last name come out in every format. Names that are missing, empty or only spaces must
 * leave no stray separator.
 */
import { expect, test } from 'vitest';
import { initials, lastNameFirst, standardFormatName } from './person-name';

test.each([
  {
    first: 'Ana',
    middle: 'M',
    last: 'Ruiz',
    standard: 'Ana M Ruiz',
    lastFirst: 'Ruiz, Ana M',
    letters: 'AR',
  },
  {
    first: 'Ana',
    middle: undefined,
    last: 'Ruiz',
    standard: 'Ana Ruiz',
    lastFirst: 'Ruiz, Ana',
    letters: 'AR',
  },
  { first: ' Ana ', middle: ' ', last: null, standard: 'Ana', lastFirst: 'Ana', letters: 'A' },
  {
    first: '',
    middle: 'M',
    last: 'de la Cruz',
    standard: 'M de la Cruz',
    lastFirst: 'de la Cruz, M',
    letters: 'd',
  },
  { first: '𝒜na', middle: '', last: 'Ñu', standard: '𝒜na Ñu', lastFirst: 'Ñu, 𝒜na', letters: '𝒜Ñ' },
  {
    first: undefined,
    middle: undefined,
    last: undefined,
    standard: '',
    lastFirst: '',
    letters: '',
  },
])(
  'Formats the name and initials of $first, $middle, $last',
  ({ first, middle, last, standard, lastFirst, letters }) => {
    expect(standardFormatName(first, middle, last)).toBe(standard);
    expect(lastNameFirst(last, first, middle)).toBe(lastFirst);
    // Takes the first code point of each trimmed name and keeps its case: "de la Cruz" gives "d".
    expect(initials(first, last)).toBe(letters);
  },
);
