import { expect, test } from 'vitest';
import { type AutoCheckTexts, autoCheckSummaryOf, autoCheckTextNames } from './auto-checks';

const texts = {
  ...Object.fromEntries(autoCheckTextNames.map((piece) => [piece, piece])),
  andText: 'and',
} as AutoCheckTexts;

/** S and H: employees with a salary or hourly pay. s and h: contractors. R: recurring earnings. */
test.each([
  ['SH', 'using employee salary and standardHours.'],
  ['SsHhR', 'using employeeAndContractor salary, standardHours, and recurringHours.'],
  ['Sh', 'using employee salary and contractor standardHours.'],
  ['SsHR', 'using employee salary and standardHours, contractor salary, and recurringHours.'],
  ['sR', 'using contractor salary and recurringHours.'],
  ['R', 'using recurringHours.'],
  ['', 'noDefaultPayPreferences'],
  ['sh', 'noDefaultPayPreferences', true],
  ['SsHh', 'using employee salary and standardHours.', true],
])(
  'The automatic check preferences "%s" are described as "%s"',
  (chosen, sentence, isPEOClient = false) => {
    const preferences = {
      isAutoCheckForPaySalary: chosen.includes('S'),
      isAutoCheckForPayHourly: chosen.includes('H'),
      isAutoCheckForPaySalariedContractors: chosen.includes('s'),
      isAutoCheckForPayHourlyContractors: chosen.includes('h'),
      isAutoCheckForRecurringEarnings: chosen.includes('R'),
    };
    expect(autoCheckSummaryOf(preferences, isPEOClient, texts)).toEqual({
      generatedPreferencesLabel: sentence,
      somethingIsChecked: sentence.startsWith('using'),
    });
  },
);
