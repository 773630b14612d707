import { addDays, dayOf } from '@vandrel/core/day';
import type { World } from '@vandrel/sandbox/world';
import type { PlanContacts, PlanElections } from '../src/shared/records';
import type { Employer } from './plans';

/** By the parent: who has nobody asks whoever is there. */
const specialists: Readonly<Record<string, PlanContacts['specialist']>> = {
  A10071: { specialistType: '1', name: 'Henrike Solberg', phoneNumber: '6145550188', email: 'henrike.solberg@example.com' },
  A10140: { specialistType: '2', phoneNumber: '8005550142', email: 'pooled.plans@example.com' },
};
export const contactsOf = ({ parent }: Employer): PlanContacts => {
  const specialist = specialists[parent.caid];
  return specialist ? { specialist } : {};
};

/** Whose plan is to be changed. */
const amended = 'A10071';
const daysToDecide = 30;

export const electionsOf = (world: World, { parent, planId }: Employer): PlanElections => {
  if (parent.caid !== amended) return { doesPlanHaveAmendment: false };
  return world.part('retirement.amendment', () => {
    const today = dayOf(world.now(), parent.zone);
    return {
      doesPlanHaveAmendment: true,
      amendmentApprovalDeadlineDate: addDays(today, daysToDecide),
      effectiveDate: addDays(today, 2 * daysToDecide),
      planType: '401(k)',
      status: 'DRAFT',
      createdDate: addDays(today, -5),
      retirementPlanId: planId,
    };
  });
};
