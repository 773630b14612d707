import type { Day } from '@vandrel/core/day';
import type { OneOf } from '@vandrel/core/one-of';
import { BigDecimal } from '@vandrel/framework/big-decimal';
import { typedFigure } from '@vandrel/framework/money';
import {
  applyMethods,
  jobCountry,
  jobStatuses,
  jobTypes,
  payPeriods,
  type sponsorshipPlans,
} from './codes';
import type { BudgetInput, JobInput } from './records';

/** What the company pays to show a job more often. */
export interface Sponsorship {
  /** The amount as the user typed it. */
  amount: string;
  plan: OneOf<typeof sponsorshipPlans>;
  /** If empty, the sponsorship has no end. */
  endDate: Day;
}

/** The values of the form. Amounts are as the user typed them. */
export interface JobForm {
  title: string;
  description: string;
  jobLocation: string;
  jobType: OneOf<typeof jobTypes>;
  isResumeRequired: boolean;
  applyMethod: OneOf<typeof applyMethods>;
  applyAddress: string;
  hasSalary: boolean;
  payPeriod: OneOf<typeof payPeriods>;
  minimumPay: string;
  maximumPay: string;
  jobSponsorship?: Sponsorship;
}

export const noSalary = { payPeriod: payPeriods.hour, minimumPay: '', maximumPay: '' } as const;
export const emptyJob = (): JobForm => ({
  title: '',
  description: '',
  jobLocation: '',
  jobType: jobTypes.fullTime,
  isResumeRequired: true,
  applyMethod: applyMethods.email,
  applyAddress: '',
  hasSalary: false,
  ...noSalary,
});

/**
 * Converts a typed amount, so "$1,200" becomes "1200". Returns undefined if it isn't a valid amount
 * in dollars and cents.
 */
export function amountIn(typed: string): string | undefined {
  const figure = typedFigure(typed);
  if (figure === undefined) return undefined;
  const [, cents = ''] = figure.split('.');
  return cents.length > 2 ? undefined : new BigDecimal(figure).toString(cents.length);
}
const figureIn = (typed: string): BigDecimal | undefined => {
  const amount = amountIn(typed);
  return amount === undefined ? undefined : new BigDecimal(amount);
};

export type PayField = 'minimumPay' | 'maximumPay';
export type PayFault = 'parse' | 'zero' | 'gt';

/**
 * Returns the error in an amount. If the minimum is above the maximum, only the field that was
 * typed last gets the error.
 */
export function payFault(
  form: Pick<JobForm, PayField>,
  field: PayField,
  lastTyped: PayField,
): PayFault | undefined {
  if (form[field].trim() === '') return undefined;
  const pay = figureIn(form[field]);
  if (!pay) return 'parse';
  if (!pay.isGreaterThan(BigDecimal.ZERO)) return 'zero';
  if (field !== lastTyped) return undefined;
  const minimum = figureIn(form.minimumPay);
  const maximum = figureIn(form.maximumPay);
  return minimum && maximum && minimum.isGreaterThan(maximum) ? 'gt' : undefined;
}

/**
 * Part of the `pattern` for email addresses. The job board accepts letters, digits and these
 * characters before the "@", and needs a dot in the domain.
 */
const domainPart = '(?:-?[a-zA-Z0-9])+';
export const addressPatterns = {
  [applyMethods.email]: `[a-zA-Z0-9!'#$%&*+\\-.=@\\|?_~\\{\\}\\/\\^\`]+@${domainPart}(?:\\.${domainPart})+`,
  [applyMethods.url]: 'https?:\\/\\/.+',
} as const;

/** Returns the job as the service needs it. The budget is sent in a separate request. */
export function prepareJobDetails(form: JobForm, company: string): JobInput {
  const {
    title,
    description,
    jobLocation,
    jobType,
    isResumeRequired,
    applyMethod,
    applyAddress,
    hasSalary,
  } = form;
  return {
    company,
    country: jobCountry,
    status: jobStatuses.active,
    title: title.trim(),
    description: description.trim(),
    location: jobLocation.trim(),
    jobType,
    isResumeRequired,
    applyMethod: { type: applyMethod, value: applyAddress.trim() },
    ...(hasSalary && { salary: salaryOf(form) }),
  };
}

function salaryOf({ payPeriod, minimumPay, maximumPay }: JobForm): NonNullable<JobInput['salary']> {
  const minimum = figureIn(minimumPay);
  const maximum = figureIn(maximumPay);
  const isFixed = minimum && maximum ? minimum.equals(maximum) : minimum === maximum;
  return {
    payPeriod,
    minimumPay: amountIn(minimumPay) ?? '',
    ...(!isFixed && { maximumPay: amountIn(maximumPay) ?? '' }),
  };
}

/** Returns an empty object if the job isn't sponsored. */
export function prepareBudgetDetails({
  jobSponsorship,
}: Pick<JobForm, 'jobSponsorship'>): BudgetInput {
  const amount = jobSponsorship && figureIn(jobSponsorship.amount);
  if (!amount || !jobSponsorship.plan) return {};
  const { plan, endDate } = jobSponsorship;
  return {
    amount: amount.toString(2),
    plan: plan.toUpperCase() as BudgetInput['plan'],
    // The day starts in the browser's time zone.
    ...(endDate && {
      endDate: new Date(`${endDate}T00:00:00`).toISOString().replace('.000Z', 'Z'),
    }),
  };
}
