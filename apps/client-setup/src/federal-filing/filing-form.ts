import type { Day } from '@vandrel/core/day';
import { isEqual, isNotNil, mapValues, pickBy } from 'es-toolkit';
import { monthsSinceYearZero } from './filing-dates';
import type { FederalFiling, Quarter } from './filing-service';

/** What a client answers. Whatever isn’t answered yet is undefined. */
export interface FilingForm {
  seasonalEmployer?: boolean;
  /** Of the federal unemployment tax. */
  exemptFromFUTA?: boolean;
  /** By its name. */
  exemptFromFUTAReason: string;
  oweMoreThan1000?: boolean;
  /** For people who work on a farm. */
  needsToFile943?: boolean;
  otherDetails: string;
  signingFilingYear?: number;
  signingFilingQuarter?: Quarter;
  depositMonth?: number;
  depositYear?: number;
  taxYearW2And1099?: number;
}

/** On which form wages are reported: farms have one of their own, and small employers report once a year. */
export function wageForm({ needsToFile943, oweMoreThan1000 }: FilingForm): '941' | '943' | '944' {
  if (needsToFile943) return '943';
  return oweMoreThan1000 ? '941' : '944';
}

export const isWageFormKnown = ({ needsToFile943, oweMoreThan1000 }: FilingForm): boolean =>
  needsToFile943 === true || oweMoreThan1000 !== undefined;

/** Whoever pays once a year tells no month. */
export const paysByMonth = (form: FilingForm): boolean => form.exemptFromFUTA !== true || wageForm(form) !== '944';

/** People would be paid before the firm files and pays the taxes on it. */
export function beginsAfter(form: FilingForm, payday: Day): boolean {
  const { signingFilingYear, signingFilingQuarter, depositYear, depositMonth = 1, taxYearW2And1099 } = form;
  const firstOfQuarter = wageForm(form) === '941' && signingFilingQuarter ? Number(signingFilingQuarter[1]) * 3 - 2 : 1;
  const starts = [[signingFilingYear, firstOfQuarter] as const, [depositYear, depositMonth] as const, [taxYearW2And1099, 1] as const];
  return starts.some(([year, month]) => year !== undefined && monthsSinceYearZero(`${year}-${month}`) > monthsSinceYearZero(payday));
}

export function formOf(filing: FederalFiling, exemptReason = ''): FilingForm {
  const { needsToFile940, needsToFile941, needsToFile944 } = filing;
  return {
    seasonalEmployer: filing.seasonalER,
    exemptFromFUTA: needsToFile940 === undefined ? undefined : !needsToFile940,
    exemptFromFUTAReason: exemptReason,
    oweMoreThan1000: needsToFile944 ? false : needsToFile941 || undefined,
    needsToFile943: filing.needsToFile943,
    otherDetails: filing.otherTaxInfo ?? '',
    signingFilingYear: filing.fileYear940 ?? filing.fileYear941 ?? filing.fileYear943 ?? filing.fileYear944,
    signingFilingQuarter: filing.fileQuarter941,
    depositMonth: filing.depositMonth940 ?? filing.depositMonth941 ?? filing.depositMonth943,
    depositYear: filing.depositYear940 ?? filing.depositYear941 ?? filing.depositYear943 ?? filing.depositYear944,
    taxYearW2And1099: filing.taxYearW2And1099,
  };
}

export function filingOf(form: FilingForm): FederalFiling {
  const { signingFilingYear: year, signingFilingQuarter: quarter, depositMonth, depositYear } = form;
  const others = { needsToFile941: false, needsToFile943: false, needsToFile944: false };
  const wages: Record<ReturnType<typeof wageForm>, FederalFiling> = {
    941: { needsToFile941: true, fileYear941: year, fileQuarter941: quarter, depositMonth941: depositMonth, depositYear941: depositYear },
    943: { needsToFile943: true, fileYear943: year, depositMonth943: depositMonth, depositYear943: depositYear },
    944: { needsToFile944: true, fileYear944: year, depositYear944: depositYear },
  };
  const filing: FederalFiling = {
    seasonalER: form.seasonalEmployer,
    agriculturalEmployees: form.needsToFile943 ? 'ALL' : 'NONE',
    taxYearW2And1099: form.taxYearW2And1099,
    otherTaxInfo: form.otherDetails.trim(),
    ...(form.exemptFromFUTA
      ? { needsToFile940: false }
      : { needsToFile940: true, fileYear940: year, depositMonth940: depositMonth, depositYear940: depositYear }),
    ...others,
    ...wages[wageForm(form)],
  };
  return pickBy(filing, isNotNil);
}

/** What no answer has changed stays as it is stored: staff may have given each form a year of its own. */
export function changedFiling(stored: FederalFiling, form: FilingForm): FederalFiling {
  const before = filingOf(formOf(stored));
  const isKept = (name: keyof FederalFiling, value: unknown) => typeof value !== 'boolean' && isEqual(value, before[name]);
  return mapValues(filingOf(form), (value, name) => (isKept(name, value) ? (stored[name] ?? value) : value)) as FederalFiling;
}
