import { addDays, type Day } from '@vandrel/core/day';
import type { TitledTable } from '@vandrel/sandbox/files';
import type { World } from '@vandrel/sandbox/world';
import type { PlanSummary } from '../src/shared/plan-records';
import type { PlanElections } from '../src/shared/records';
import type { Language } from './accounts/movement-texts';
import { termsOf } from './accounts/terms';
import type { Employer } from './plans';

/** The company whose plan has an amendment to approve. */
const amended = 'A10071';
const daysToDecide = 30;
const changes: Readonly<Record<Language, readonly string[]>> = {
  en: [
    'Employees can withdraw money twice a year instead of once.',
    'A withdrawal of up to $5,000 is possible after a birth or an adoption.',
    'Forfeitures pay the plan’s fees first.',
  ],
  es: [
    'Los empleados pueden retirar dinero dos veces al año en lugar de una.',
    'Se puede retirar hasta $5,000 después de un nacimiento o una adopción.',
    'Los fondos no adquiridos pagan primero las comisiones del plan.',
  ],
};

interface Amendment {
  createdDate: Day;
  effectiveDate: Day;
  deadline: Day;
  /** The confirmation number of the approval. */
  approvedAs?: string;
}

const amendmentOf = (world: World, employer: Employer): Amendment | undefined =>
  employer.parent.caid === amended
    ? world.sharedBook('retirement.amendment', (): Amendment => {
        const { today } = employer.parent;
        return {
          createdDate: addDays(today, -5),
          deadline: addDays(today, daysToDecide),
          effectiveDate: addDays(today, 2 * daysToDecide),
        };
      })
    : undefined;

export function electionsOf(world: World, employer: Employer, language: Language): PlanElections {
  const amendment = amendmentOf(world, employer);
  if (!amendment || amendment.approvedAs) return { doesPlanHaveAmendment: false };
  return {
    doesPlanHaveAmendment: true,
    amendmentApprovalDeadlineDate: amendment.deadline,
    effectiveDate: amendment.effectiveDate,
    planType: '401(k)',
    status: 'DRAFT',
    createdDate: amendment.createdDate,
    retirementPlanId: employer.planId,
    planChanges: [...changes[language]],
  };
}

/**
 * Approves the amendment and returns its confirmation number. A retry gets the same number. Returns
 * undefined if there is no amendment.
 */
export function approveAmendment(world: World, employer: Employer): string | undefined {
  const amendment = amendmentOf(world, employer);
  if (amendment) amendment.approvedAs ??= `PA${employer.planId}-1`;
  return amendment?.approvedAs;
}

export const amendmentSheet = (
  { effectiveDate, createdDate, planChanges = [] }: PlanElections,
  { parent, planId }: Employer,
): TitledTable => ({
  title: 'Draft adoption agreement',
  subtitle: `${parent.name} · ${planId} · ${createdDate}`,
  head: [`In force from ${effectiveDate}`],
  columns: ['What changes'],
  rows: planChanges.map((change) => [change]),
});

/** Returns what the plan allows today, and the day on which an approved amendment takes effect. */
export function planSummaryOf(world: World, employer: Employer): PlanSummary {
  const { summary } = termsOf(employer.planId);
  const amendment = amendmentOf(world, employer);
  if (!amendment?.approvedAs) return summary;
  const { effectiveDate } = amendment;
  if (effectiveDate > employer.parent.today)
    return { ...summary, futurePlanChangeEffectiveDate: effectiveDate };
  return {
    ...summary,
    withdrawals: {
      ...summary.withdrawals,
      numberOfWithdrawalsPerYear: 2,
      isBirthOrAdoptionAllowed: true,
    },
  };
}
