import { expect, test } from 'vitest';
import { beginsAfter, changedFiling, type FilingForm, filingOf, formOf } from './filing-form';
import type { FederalFiling } from './filing-service';

const dates = {
  signingFilingYear: 2027,
  signingFilingQuarter: 'Q1',
  depositMonth: 2,
  depositYear: 2027,
  taxYearW2And1099: 2027,
} as const;
const form: FilingForm = {
  seasonalEmployer: false,
  exemptFromFUTAReason: '',
  otherDetails: ' None. ',
  ...dates,
};
const common = { seasonalER: false, taxYearW2And1099: 2027, otherTaxInfo: 'None.' };
const pays940 = {
  needsToFile940: true,
  fileYear940: 2027,
  depositMonth940: 2,
  depositYear940: 2027,
};

test.each<[what: string, answers: Partial<FilingForm>, filing: FederalFiling]>([
  [
    'a small employer',
    { exemptFromFUTA: false, oweMoreThan1000: false, needsToFile943: false },
    {
      ...pays940,
      agriculturalEmployees: 'NONE',
      needsToFile944: true,
      fileYear944: 2027,
      depositYear944: 2027,
      needsToFile941: false,
      needsToFile943: false,
    },
  ],
  [
    'an employer who is exempt',
    { exemptFromFUTA: true, oweMoreThan1000: true, needsToFile943: false },
    {
      needsToFile940: false,
      agriculturalEmployees: 'NONE',
      needsToFile941: true,
      fileYear941: 2027,
      fileQuarter941: 'Q1',
      depositMonth941: 2,
      depositYear941: 2027,
      needsToFile943: false,
      needsToFile944: false,
    },
  ],
  [
    'a farm, whatever it owes',
    { oweMoreThan1000: true, needsToFile943: true },
    {
      ...pays940,
      agriculturalEmployees: 'ALL',
      needsToFile943: true,
      fileYear943: 2027,
      depositMonth943: 2,
      depositYear943: 2027,
      needsToFile941: false,
      needsToFile944: false,
    },
  ],
])('Converts the answers for saving: %s', (_, answers, filing) => {
  expect(filingOf({ ...form, ...answers })).toEqual({ ...common, ...filing });
});

test.each<[what: string, filing: FederalFiling, answers: Partial<FilingForm>]>([
  [
    'nothing yet',
    {},
    {
      exemptFromFUTA: undefined,
      oweMoreThan1000: undefined,
      signingFilingYear: undefined,
      otherDetails: '',
    },
  ],
  [
    'Form 944',
    { needsToFile944: true, needsToFile941: false, fileYear944: 2027 },
    { oweMoreThan1000: false, signingFilingYear: 2027 },
  ],
  [
    'Form 941',
    { needsToFile941: true, fileQuarter941: 'Q2', depositMonth941: 5 },
    { oweMoreThan1000: true, signingFilingQuarter: 'Q2', depositMonth: 5 },
  ],
  [
    'an exemption',
    { needsToFile940: false, needsToFile943: true },
    { exemptFromFUTA: true, needsToFile943: true, exemptFromFUTAReason: 'Tribe' },
  ],
  [
    'both years',
    { needsToFile940: true, fileYear940: 2026, fileYear941: 2027 },
    { exemptFromFUTA: false, signingFilingYear: 2026 },
  ],
])('Fills the form with the saved federal filing: %s', (_, filing, answers) => {
  expect(formOf(filing, 'Tribe')).toMatchObject(answers);
});

test('Filing years that differ between forms are kept when another answer changes', () => {
  const storedFiling: FederalFiling = {
    ...filingOf({ ...form, exemptFromFUTA: false, oweMoreThan1000: true }),
    fileYear940: 2026,
    depositMonth940: 1,
  };
  const answered = formOf(storedFiling);
  expect(changedFiling(storedFiling, answered)).toEqual(storedFiling);
  expect(changedFiling(storedFiling, { ...answered, otherDetails: 'Cash' })).toEqual({
    ...storedFiling,
    otherTaxInfo: 'Cash',
  });
  const onceAYear = { ...answered, oweMoreThan1000: false, signingFilingYear: 2028 };
  expect(changedFiling(storedFiling, onceAYear)).toEqual({
    ...filingOf(onceAYear),
    depositMonth940: 1,
  });
});

test.each<[payday: string, answers: Partial<FilingForm>, isTooLate: boolean]>([
  ['2026-12-31', {}, true],
  ['2027-02-05', {}, false],
  ['2027-01-29', {}, true],
  ['2027-01-29', { depositMonth: 1 }, false],
  ['2027-03-31', { signingFilingQuarter: 'Q2' }, true],
  // Yearly forms ignore the quarter.
  ['2027-03-31', { signingFilingQuarter: 'Q2', oweMoreThan1000: false }, false],
  ['2027-03-31', { taxYearW2And1099: 2028 }, true],
  ['2027-03-31', { signingFilingYear: undefined, depositYear: undefined }, false],
])(
  'With a payday on %s and the answers %o, filing would start too late: %s',
  (payday, answers, isTooLate) => {
    expect(beginsAfter({ ...form, oweMoreThan1000: true, ...answers }, payday)).toBe(isTooLate);
  },
);
