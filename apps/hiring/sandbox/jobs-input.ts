import { BigDecimal } from '@vandrel/framework/big-decimal';
import { createRefuseWith, pairedRefusalTranslator, type Refusal } from '@vandrel/sandbox/refusals';
import {
  applyMethods,
  jobCountry,
  jobStatuses,
  jobTypes,
  payPeriods,
  sponsorshipPlans,
} from '../src/job-board/codes';
import type { BudgetInput, JobInput } from '../src/job-board/records';
import type { Salary } from '../src/records';

const texts = {
  JOB101: ['Give the job a title.', 'Ponga un título al empleo.'],
  JOB102: ['Describe the job.', 'Describa el empleo.'],
  JOB103: [
    'The job board doesn’t know this place. Write it with its state, such as “Columbus, OH”.',
    'La bolsa de trabajo no conoce este lugar. Escríbalo con su estado, por ejemplo “Columbus, OH”.',
  ],
  JOB104: ['This address doesn’t work. Check it.', 'Esta dirección no funciona. Revísela.'],
  JOB105: [
    'Check the pay. Enter amounts above zero, the lower one first.',
    'Revise el pago. Escriba importes mayores que cero, primero el menor.',
  ],
  JOB111: [
    'The job board sponsors jobs from $5.00 a day or $150.00 a month.',
    'La bolsa de trabajo promociona empleos desde $5.00 al día o $150.00 al mes.',
  ],
  JOB112: [
    'The sponsorship can’t end before today.',
    'La promoción no puede terminar antes de hoy.',
  ],
  JOB121: [
    'The job board has locked this account because of an unpaid invoice. Pay it on the job board’s site.',
    'La bolsa de trabajo bloqueó esta cuenta porque hay una factura sin pagar. Páguela en el sitio de la bolsa.',
  ],
  JOB122: [
    'One of the jobs asks applicants for money, which isn’t allowed. Change it on the job board’s site.',
    'Uno de los empleos pide dinero a los candidatos, y eso no está permitido. Cámbielo en el sitio de la bolsa.',
  ],
} as const;
type Id = keyof typeof texts;
export const refuseWith = createRefuseWith(pairedRefusalTranslator(texts));

export const isOneOf = (codes: Record<string, string>, value: unknown) =>
  Object.values(codes).includes(`${value}`);
/** Amounts come without "$" and ",". */
const amountIn = (text: unknown) =>
  /^\d+(\.\d{1,2})?$/.test(`${text}`) ? new BigDecimal(`${text}`) : undefined;

/** True if a value can't come from the form. This is an error in the page, not of the user. */
export const isMalformed = ({
  country,
  status,
  jobType,
  isResumeRequired,
  applyMethod,
  salary,
}: Partial<JobInput>): boolean =>
  country !== jobCountry ||
  !isOneOf(jobStatuses, status) ||
  !isOneOf(jobTypes, jobType) ||
  typeof isResumeRequired !== 'boolean' ||
  !isOneOf(applyMethods, applyMethod?.type) ||
  (salary !== undefined && !isOneOf(payPeriods, salary.payPeriod));

export function isRightPay({
  minimumPay,
  maximumPay,
}: Pick<Salary, 'minimumPay' | 'maximumPay'>): boolean {
  const amounts = [minimumPay, maximumPay].filter(Boolean).map(amountIn);
  const [lowest, highest = lowest] = amounts;
  if (!lowest || !highest || amounts.includes(undefined)) return false;
  return lowest.isGreaterThan(BigDecimal.ZERO) && !highest.isLessThan(lowest);
}
const addresses = {
  [applyMethods.email]: /^[^\s@]+@[^\s@]+\.[^\s@]+$/,
  [applyMethods.url]: /^https?:\/\/./,
};

/** Returns the errors that the job board finds in the user's input. */
export function faultsIn({
  title,
  description,
  location,
  applyMethod,
  salary,
}: JobInput): Refusal<Id>[] {
  const checks: [keyof JobInput, Id, boolean][] = [
    ['title', 'JOB101', !!title?.trim()],
    ['description', 'JOB102', !!description?.trim()],
    ['location', 'JOB103', /,\s*\p{L}{2}|\d{5}/u.test(location ?? '')],
    ['applyMethod', 'JOB104', addresses[applyMethod.type].test(applyMethod.value)],
    ['salary', 'JOB105', !salary || isRightPay(salary)],
  ];
  return checks.flatMap(([field, id, isRight]) => (isRight ? [] : [{ id, field }]));
}

const minimumBudgets: Partial<Record<string, BigDecimal>> = {
  [sponsorshipPlans.daily]: new BigDecimal(5),
  [sponsorshipPlans.monthly]: new BigDecimal(150),
};

/** Returns undefined if the job board accepts the budget. */
export function budgetFault(
  { amount, plan, endDate }: BudgetInput,
  now: Date,
): Id | 'malformed' | undefined {
  const sum = amountIn(amount);
  const isMoment =
    endDate === undefined ||
    (/^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\dZ$/.test(endDate) && !Number.isNaN(Date.parse(endDate)));
  if (!sum || !isOneOf(sponsorshipPlans, plan) || !isMoment) return 'malformed';
  if (sum.isLessThan(minimumBudgets[plan!] ?? BigDecimal.ZERO)) return 'JOB111';
  // Allows one more day, because in some time zones it is still yesterday.
  return endDate && Date.parse(endDate) < now.getTime() - 86_400_000 ? 'JOB112' : undefined;
}
