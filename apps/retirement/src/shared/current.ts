import { tellChange } from '@vandrel/framework/eventing';
import type { Place } from '@vandrel/framework/place';
import { keep, kept } from '@vandrel/framework/way-back';
import { clientIdAt, plansAt } from './client';
import type { Participant, PlanCompany, RetirementPlan } from './records';
import { onReturn } from './returning';

/** What a page works on: a plan, one of its companies, and perhaps one of its people. */
export interface Current {
  plan: RetirementPlan;
  company: PlanCompany;
  employee?: Participant;
}

/** Whoever shows something of a plan follows this: another company or person is open. */
export const CURRENT_CHANGED = 'vandrel.app.retirement.current.changed';

/** What is kept of it. It names people, and holds no number of theirs but the plan’s own. */
interface Chosen {
  planId: string;
  companyId: number;
  employee?: Participant;
}

const name = 'retirement.current';
const keyOf = ({ company }: Place) => `vandrel.${name}.${company?.caid}`;
const choiceAt = (place: Place): Chosen | undefined => JSON.parse(sessionStorage.getItem(keyOf(place)) ?? 'null') ?? undefined;

/** For the next page that is opened, and for whoever comes back to this one. */
function choose(place: Place, chosen: Chosen) {
  sessionStorage.setItem(keyOf(place), JSON.stringify(chosen));
  keep(name, place, chosen);
}

/**
 * What the page at this place is about. Whoever comes back to it finds it as it was; what is opened anew shows what was chosen last, or
 * else the portal’s company. A company without a plan has nothing.
 */
export async function currentAt(place: Place): Promise<Current | undefined> {
  const chosen = kept<Chosen>(name, place) ?? choiceAt(place);
  if (chosen) choose(place, chosen);
  const { plansList } = await plansAt(place);
  const all = plansList.flatMap((plan) => plan.companies.map((company) => ({ plan, company })));
  const found = chosen && all.find(({ plan, company }) => plan.id === chosen.planId && company.companyId === chosen.companyId);
  if (found) return { ...found, ...(chosen.employee && { employee: chosen.employee }) };
  const own = all.find(({ company }) => `${company.companyId}` === clientIdAt(place));
  // Whoever opens another one from here comes back to this one.
  if (own) keep(name, place, { planId: own.plan.id, companyId: own.company.companyId } satisfies Chosen);
  return own;
}

/** For the page of a person, whom the browser’s buttons may change for another one. */
export const onCurrentReturn = (place: Place, returned: () => void) => onReturn(name, place, returned);

export function chooseCompany(place: Place, plan: RetirementPlan, { companyId }: PlanCompany): void {
  choose(place, { planId: plan.id, companyId });
  tellChange(CURRENT_CHANGED);
}

/** Whose pages are opened next. */
export function chooseEmployee(
  place: Place,
  { plan, company }: Current,
  { employeeNumber, payrollNumber, firstName, lastName, links }: Participant,
): void {
  choose(place, { planId: plan.id, companyId: company.companyId, employee: { employeeNumber, payrollNumber, firstName, lastName, links } });
  tellChange(CURRENT_CHANGED);
}
