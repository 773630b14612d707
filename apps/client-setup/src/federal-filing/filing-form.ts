import type { Day } from '@vandrel/core/day';
import { isEqual, isNotNil, mapValues, pickBy } from 'es-toolkit';
import { monthsSinceYearZero } from './filing-dates';
import type { FederalFiling, Quarter } from './filing-service';

/** The client's answers. Undefined means not answered yet. */
export interface FilingForm {
  seasonalEmployer?: boolean;
  /** True if the company is exempt from the federal unemployment tax. */
  exemptFromFUTA?: boolean;
  /** The name of the reason, not its id. */
  exemptFromFUTAReason: string;
  oweMoreThan1000?: boolean;
  /** True for employers of farm workers. */
  needsToFile943?: boolean;
  otherDetails: string;
  signingFilingYear?: number;
  signingFilingQuarter?: Quarter;
  depositMonth?: number;
  depositYear?: number;
  taxYearW2And1099?: number;
}

/**
 * Returns the form on which the company reports wages. Employers of farm workers use 943. Small
 * employers use 944, once a year.
 */
export function wageForm({ needsToFile943, oweMoreThan1000 }: FilingForm): '941' | '943' | '944' {
  if (needsToFile943) return '943';
  return oweMoreThan1000 ? '941' : '944';
}

export const isWageFormKnown = ({ needsToFile943, oweMoreThan1000 }: FilingForm): boolean =>
  needsToFile943 === true || oweMoreThan1000 !== undefined;

/** False if the company pays its taxes once a year. It then needs no month. */
export const paysByMonth = (form: FilingForm): boolean =>
  form.exemptFromFUTA !== true || wageForm(form) !== '944';

/** True if the first payday is before the firm starts to file and pay the taxes. */
export function beginsAfter(form: FilingForm, payday: Day): boolean {
  const { signingFilingYear, signingFilingQuarter, depositYear, depositMonth } = form;
  const isAfterPayday = (year: number | undefined, month = 1) =>
    year !== undefined && monthsSinceYearZero(`${year}-${month}`) > monthsSinceYearZero(payday);
  const isQuarterly = wageForm(form) === '941';
  const filingMonth = isQuarterly && signingFilingQuarter ? firstMonthOf(signingFilingQuarter) : 1;
  return (
    isAfterPayday(signingFilingYear, filingMonth) ||
    isAfterPayday(depositYear, depositMonth) ||
    isAfterPayday(form.taxYearW2And1099)
  );
}
const firstMonthOf = (quarter: Quarter) => Number(quarter.slice(1)) * 3 - 2;

export function formOf(filing: FederalFiling, exemptReason = ''): FilingForm {
  const { needsToFile940, needsToFile941, needsToFile944 } = filing;
  return {
    seasonalEmployer: filing.seasonalER,
    exemptFromFUTA: needsToFile940 === undefined ? undefined : !needsToFile940,
    exemptFromFUTAReason: exemptReason,
    oweMoreThan1000: needsToFile944 ? false : needsToFile941 || undefined,
    needsToFile943: filing.needsToFile943,
    otherDetails: filing.otherTaxInfo ?? '',
    signingFilingYear:
      filing.fileYear940 ?? filing.fileYear941 ?? filing.fileYear943 ?? filing.fileYear944,
    signingFilingQuarter: filing.fileQuarter941,
    depositMonth: filing.depositMonth940 ?? filing.depositMonth941 ?? filing.depositMonth943,
    depositYear:
      filing.depositYear940 ??
      filing.depositYear941 ??
      filing.depositYear943 ??
      filing.depositYear944,
    taxYearW2And1099: filing.taxYearW2And1099,
  };
}

export function filingOf(form: FilingForm): FederalFiling {
  const {
    signingFilingYear: year,
    signingFilingQuarter: quarter,
    depositMonth,
    depositYear,
  } = form;
  const noWageForm = { needsToFile941: false, needsToFile943: false, needsToFile944: false };
  const filingByWageForm: Record<ReturnType<typeof wageForm>, FederalFiling> = {
    941: {
      needsToFile941: true,
      fileYear941: year,
      fileQuarter941: quarter,
      depositMonth941: depositMonth,
      depositYear941: depositYear,
    },
    943: {
      needsToFile943: true,
      fileYear943: year,
      depositMonth943: depositMonth,
      depositYear943: depositYear,
    },
    944: { needsToFile944: true, fileYear944: year, depositYear944: depositYear },
  };
  const filing: FederalFiling = {
    seasonalER: form.seasonalEmployer,
    agriculturalEmployees: form.needsToFile943 ? 'ALL' : 'NONE',
    taxYearW2And1099: form.taxYearW2And1099,
    otherTaxInfo: form.otherDetails.trim(),
    ...(form.exemptFromFUTA
      ? { needsToFile940: false }
      : {
          needsToFile940: true,
          fileYear940: year,
          depositMonth940: depositMonth,
          depositYear940: depositYear,
        }),
    ...noWageForm,
    ...filingByWageForm[wageForm(form)],
  };
  return pickBy(filing, isNotNil);
}

/**
 * Applies the answers to the stored record. Values that the user didn't change stay as stored,
 * because staff may have set a different year for each form.
 */
export function changedFiling(storedFiling: FederalFiling, form: FilingForm): FederalFiling {
  const unchangedFiling = filingOf(formOf(storedFiling));
  return mapValues(filingOf(form), (value, name) => {
    const isUnchanged = typeof value !== 'boolean' && isEqual(value, unchangedFiling[name]);
    return isUnchanged ? (storedFiling[name] ?? value) : value;
  }) as FederalFiling;
}
