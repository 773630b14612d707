import { mustBeTold } from '@vandrel/framework/errors';
import { tellChange } from '@vandrel/framework/eventing';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { type Place, stillHereCheck } from '@vandrel/framework/place';
import { isStaff } from '@vandrel/framework/runtime-config';
import { toast } from '@vandrel/framework/toasts';
import { Tracker } from '@vandrel/framework/tracking';
import { UserInfoHelper } from '@vandrel/framework/user';
import { keepScreenState, keptScreenState } from '@vandrel/framework/way-back';
import { clientIdAt, plansAt } from './client';
import type { Participant, PlanCompany, RetirementPlan } from './records';
import { onReturn } from './returning';
import type { Key } from './texts/en';

/** What a page works on: a plan, one of its companies, and perhaps one of its people. */
export interface CurrentSelection {
  plan: RetirementPlan;
  company: PlanCompany;
  employee?: Participant;
}

/** Whoever shows something of a plan follows this: another company or person is open. */
export const CURRENT_SELECTION_CHANGED = 'vandrel.app.retirement.current.changed';

/** What is kept of it. It names people, and holds no number of theirs but the plan’s own. */
interface Chosen {
  planId: string;
  companyId: number;
  employee?: Participant;
}

const name = 'retirement.current';
/** For as long as the header stays at its company: whoever chooses one there means that one here, too. */
const chosenUnder = new WeakMap<object, Chosen>();
function choiceOfHeader(): object {
  const { selectedInternalClient, clients } = inject(GlobalStateService).getComingState();
  return selectedInternalClient ?? clients;
}

/** Which of its plans somebody has opened for a company that the portal knows: it may have several. By the company's id. */
const openedPlans = new Map<number, string>();

/** For the next page that is opened, and for whoever comes back to this one. */
function choose(place: Place, chosen: Chosen) {
  chosenUnder.set(choiceOfHeader(), chosen);
  keepScreenState(name, place, chosen);
}

/**
 * What the page at this place is about. Whoever comes back to it finds it as it was; what is opened anew shows what was chosen last, or
 * else the portal’s company. A company without a plan has nothing.
 */
export async function currentSelectionAt(place: Place): Promise<CurrentSelection | undefined> {
  const chosen = keptScreenState<Chosen>(name, place) ?? chosenUnder.get(choiceOfHeader());
  if (chosen) choose(place, chosen);
  const { plansList } = await plansAt(place);
  const all = plansList.flatMap((plan) => plan.companies.map((company) => ({ plan, company })));
  const found = chosen && all.find(({ plan, company }) => plan.id === chosen.planId && company.companyId === chosen.companyId);
  if (found) return { ...found, ...(chosen.employee && { employee: { ...chosen.employee, hidden: found.company.hidden } }) };
  const ownPlans = all.filter(({ company }) => `${company.companyId}` === clientIdAt(place));
  const own = ownPlans.find(({ plan, company }) => plan.id === openedPlans.get(company.companyId)) ?? ownPlans[0];
  // Whoever opens another one from here comes back to this one.
  if (own) keepScreenState(name, place, { planId: own.plan.id, companyId: own.company.companyId } satisfies Chosen);
  return own;
}

/** For the page of a person, whom the browser’s buttons may change for another one. */
export const onSelectionReturn = (place: Place, returned: () => void) => onReturn(name, place, returned);

export function chooseCompany(place: Place, plan: RetirementPlan, { companyId }: PlanCompany): void {
  choose(place, { planId: plan.id, companyId });
  tellChange(CURRENT_SELECTION_CHANGED);
}

/** How the firm’s staff turn to a client. */
interface InternalClientService {
  doSearch(request: { criteria: 'PAYROLL_NUM'; input: string }): Promise<{ clientList: { clientNumber: string }[] }>;
  openClient(displayId: string, appId: string, from: string): Promise<void>;
}

async function isClient({ clientPrNumber: input = '' }: PlanCompany): Promise<boolean> {
  const digitsOf = (number: string) => number.replace(/\D/g, '');
  if (!digitsOf(input)) return false;
  const { clientList } = await inject<InternalClientService>('InternalClientService').doSearch({ criteria: 'PAYROLL_NUM', input });
  return clientList.some(({ clientNumber }) => digitsOf(clientNumber) === digitsOf(input));
}

/**
 * Opens a page for another company of a plan, and the whole portal turns to that company with it. Only those that the portal doesn’t know
 * are open here alone.
 */
export const openForCompany = (...given: Parameters<typeof turnTo>): void =>
  void turnTo(...given).catch((error) => {
    if (!mustBeTold(error)) return;
    Tracker.errors.log(error);
    void toast('retirement.notOpened');
  });

async function turnTo(place: Place, plan: RetirementPlan, company: PlanCompany, app: string, context?: object): Promise<void> {
  const state = inject(GlobalStateService);
  const client = UserInfoHelper.helper.getAllClients().find((one) => clientIdAt({ company: one }) === `${company.companyId}`);
  if (client && state.isAppAvailable(app, { ...state.getState(), clients: [client] })) {
    openedPlans.set(company.companyId, plan.id);
    await state.setState({ app, clients: [client] }, context);
    return;
  }
  const isHere = stillHereCheck();
  const isOther = !context && isStaff() && (await isClient(company));
  if (!isHere()) return;
  if (isOther)
    return inject<InternalClientService>('InternalClientService').openClient(
      company.clientPrNumber!,
      app,
      'retirement.page.plan' satisfies Key,
    );
  chooseCompany(place, plan, company);
  if (app !== place.id) await state.setState({ app }, context);
}

/** Whose pages are opened next. */
export function chooseEmployee(
  place: Place,
  { plan, company }: CurrentSelection,
  { employeeNumber, payrollNumber, firstName, lastName, links }: Participant,
): void {
  const employee = { employeeNumber, payrollNumber, firstName, lastName, links };
  choose(place, { planId: plan.id, companyId: company.companyId, employee });
  tellChange(CURRENT_SELECTION_CHANGED);
}
