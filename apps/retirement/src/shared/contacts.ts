import { rels } from './codes';
import type { PlanCompany, PlanContacts, Specialist } from './records';
import { ask, can } from './remote';

/**
 * Returns the person whom a company can ask about its plan. No request is sent if the company has
 * no link for it.
 */
export async function loadSpecialist(
  company: PlanCompany | undefined,
): Promise<Specialist | undefined> {
  if (!can(company, rels.contacts)) return undefined;
  const { specialist } = (await ask.maybe<PlanContacts>(company, rels.contacts)) ?? {};
  if (!specialist) return undefined;
  const { specialistType, ...contact } = specialist;
  return specialistType === '1' ? { ...contact, type: 'STRATEGIC' } : contact;
}
