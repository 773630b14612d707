import type { Day } from '@vandrel/core/day';
import type { OneOf } from '@vandrel/core/one-of';
import { BigDecimal } from '@vandrel/framework/big-decimal';
import { typedFigure } from '@vandrel/framework/money';
import { applyMethods, jobCountry, jobStatuses, jobTypes, payPeriods, type sponsorshipPlans } from './codes';
import type { BudgetInput, JobInput } from './records';

/** What somebody pays for a job to be seen more often. */
export interface Sponsorship {
  /** As it was entered. */
  amount: string;
  plan: OneOf<typeof sponsorshipPlans>;
  /** Empty, it goes on. */
  endDate: Day;
}

/** What somebody writes of a job. Amounts are as they were typed. */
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

/** What somebody has typed, as dollars and cents: "$1,200" as "1200". Nothing for what nobody can pay. */
export function amountIn(typed: string): string | undefined {
  const figure = typedFigure(typed);
  const [, cents = ''] = figure?.split('.') ?? [];
  return figure === undefined || cents.length > 2 ? undefined : new BigDecimal(figure).toString(cents.length);
}
const figureIn = (typed: string): BigDecimal | undefined => {
  const amount = amountIn(typed);
  return amount === undefined ? undefined : new BigDecimal(amount);
};

export type PayField = 'minimumPay' | 'maximumPay';
export type PayFault = 'parse' | 'zero' | 'gt';

/** What is wrong with an amount. That the range is the wrong way round, the one says that was typed last. */
export function payFault(form: Pick<JobForm, PayField>, field: PayField, last: PayField): PayFault | undefined {
  if (form[field].trim() === '') return undefined;
  const pay = figureIn(form[field]);
  if (!pay) return 'parse';
  if (!pay.isGreaterThan(BigDecimal.ZERO)) return 'zero';
  const lowest = figureIn(form.minimumPay);
  const highest = figureIn(form.maximumPay);
  return field === last && lowest && highest && lowest.isGreaterThan(highest) ? 'gt' : undefined;
}

/** For the `pattern` of an input. The job board takes letters, digits and these signs before the "@", and a domain with a dot. */
const unit = '(?:-?[a-zA-Z0-9])+';
export const addressPatterns = {
  [applyMethods.email]: `[a-zA-Z0-9!'#$%&*+\\-.=@\\|?_~\\{\\}\\/\\^\`]+@${unit}(?:\\.${unit})+`,
  [applyMethods.url]: 'https?:\\/\\/.+',
} as const;

/** What is posted. What is paid for it travels by itself. */
export function prepareJobDetails(form: JobForm, company: string): JobInput {
  const { title, description, jobLocation, jobType, isResumeRequired, applyMethod, applyAddress, hasSalary } = form;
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
  const lowest = figureIn(minimumPay);
  const highest = figureIn(maximumPay);
  const isOne = lowest && highest ? lowest.equals(highest) : lowest === highest;
  return { payPeriod, minimumPay: amountIn(minimumPay) ?? '', ...(!isOne && { maximumPay: amountIn(maximumPay) ?? '' }) };
}

/** Empty where nobody pays for it. */
export function prepareBudgetDetails({ jobSponsorship }: Pick<JobForm, 'jobSponsorship'>): BudgetInput {
  const typed = jobSponsorship && figureIn(jobSponsorship.amount);
  if (!typed || !jobSponsorship.plan) return {};
  const { plan, endDate } = jobSponsorship;
  return {
    amount: typed.toString(2),
    plan: plan.toUpperCase() as BudgetInput['plan'],
    // The day begins where the browser stands.
    ...(endDate && { endDate: new Date(`${endDate}T00:00:00`).toISOString().replace('.000Z', 'Z') }),
  };
}
