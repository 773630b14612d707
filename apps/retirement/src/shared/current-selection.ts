import { mustBeShown } from '@vandrel/framework/errors';
import { tellChange } from '@vandrel/framework/eventing';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { type Place, stillHereCheck } from '@vandrel/framework/place';
import { isStaff } from '@vandrel/framework/runtime-config';
import { toast } from '@vandrel/framework/toasts';
import { Tracker } from '@vandrel/framework/tracking';
import { UserInfoHelper } from '@vandrel/framework/user';
import { keepScreenState, keptScreenState } from '@vandrel/framework/way-back';
import { clientIdAt, loadPlans } from './client';
import type { Participant, PlanCompany, RetirementPlan } from './records';
import { onReturn } from './returning';
import type { Key } from './texts/en';

/** The plan and company that a page shows, and the employee for pages about one. */
export interface CurrentSelection {
  plan: RetirementPlan;
  company: PlanCompany;
  employee?: Participant;
}

/** Sent when another company or employee was selected. Pages of the plan load their data again. */
export const CURRENT_SELECTION_CHANGED = 'vandrel.app.retirement.current.changed';

/**
 * The part that is stored. It has the employee's name, but no number except those of the plan and
 * the employer.
 */
interface StoredSelection {
  planId: string;
  companyId: number;
  employee?: Participant;
}

const stateKey = 'retirement.current';
/**
 * The selection by the company in the portal's header. When the user selects another company there,
 * the old selection no longer applies.
 */
const selectionByHeaderCompany = new WeakMap<object, StoredSelection>();
function headerCompany(): object {
  const { selectedInternalClient, clients } = inject(GlobalStateService).getComingState();
  return selectedInternalClient ?? clients;
}

/**
 * The plan that the user last opened for each company, by company id. A company can have several
 * plans.
 */
const openedPlans = new Map<number, string>();

/** Stores the selection for the next pages, and for when the user comes back to this one. */
function storeSelection(place: Place, selection: StoredSelection) {
  selectionByHeaderCompany.set(headerCompany(), selection);
  keepScreenState(stateKey, place, selection);
}

/**
 * Returns what a page shows. If the user comes back to a page, it is the same as before. A new page
 * shows the latest selection, or else the company in the portal's header. Returns undefined if the
 * company has no plan.
 */
export async function loadCurrentSelection(place: Place): Promise<CurrentSelection | undefined> {
  const storedSelection =
    keptScreenState<StoredSelection>(stateKey, place) ??
    selectionByHeaderCompany.get(headerCompany());
  if (storedSelection) storeSelection(place, storedSelection);
  const { plansList } = await loadPlans(place);
  const selectable = plansList.flatMap((plan) =>
    plan.companies.map((company) => ({ plan, company })),
  );

  const selected = selectable.find(
    ({ plan, company }) =>
      plan.id === storedSelection?.planId && company.companyId === storedSelection.companyId,
  );
  if (selected) {
    if (!storedSelection?.employee) return selected;
    return {
      ...selected,
      employee: { ...storedSelection.employee, hidden: selected.company.hidden },
    };
  }

  const ofHeaderCompany = selectable.filter(
    ({ company }) => `${company.companyId}` === clientIdAt(place),
  );
  const lastOpened = ofHeaderCompany.find(
    ({ plan, company }) => plan.id === openedPlans.get(company.companyId),
  );
  const initial = lastOpened ?? ofHeaderCompany[0];
  // If the user opens another company from here and comes back, this one is shown again.
  if (initial)
    keepScreenState(stateKey, place, {
      planId: initial.plan.id,
      companyId: initial.company.companyId,
    } satisfies StoredSelection);
  return initial;
}

/** Calls `returned` when the browser's back or forward button changes the selected employee. */
export const onSelectionReturn = (place: Place, returned: () => void) =>
  onReturn(stateKey, place, returned);

export function chooseCompany(
  place: Place,
  plan: RetirementPlan,
  { companyId }: PlanCompany,
): void {
  storeSelection(place, { planId: plan.id, companyId });
  tellChange(CURRENT_SELECTION_CHANGED);
}

/** The service with which the firm's staff switch to another client. */
interface InternalClientService {
  doSearch(request: {
    criteria: 'PAYROLL_NUM';
    input: string;
  }): Promise<{ clientList: { clientNumber: string }[] }>;
  openClient(displayId: string, appId: string, from: string): Promise<void>;
}

/** Returns true if the firm's staff can switch to the company, as it is a client of the firm. */
async function isClient({ clientPrNumber: input = '' }: PlanCompany): Promise<boolean> {
  const digitsOf = (number: string) => number.replace(/\D/g, '');
  if (!digitsOf(input)) return false;
  const { clientList } = await inject<InternalClientService>('InternalClientService').doSearch({
    criteria: 'PAYROLL_NUM',
    input,
  });
  return clientList.some(({ clientNumber }) => digitsOf(clientNumber) === digitsOf(input));
}

/**
 * Opens a page for another company of a plan, and selects that company in the whole portal. If the
 * portal doesn't know the company, it is only selected in the pages of the plan.
 */
export function openForCompany(...options: Parameters<typeof switchToCompany>): void {
  switchToCompany(...options).catch((error) => {
    if (!mustBeShown(error)) return;
    Tracker.errors.log(error);
    void toast('retirement.notOpened');
  });
}

async function switchToCompany(
  place: Place,
  plan: RetirementPlan,
  company: PlanCompany,
  app: string,
  context?: object,
): Promise<void> {
  const state = inject(GlobalStateService);
  const clients = UserInfoHelper.helper.getAllClients();
  const client = clients.find((one) => clientIdAt({ company: one }) === `${company.companyId}`);
  if (client && state.isAppAvailable(app, { ...state.getState(), clients: [client] })) {
    openedPlans.set(company.companyId, plan.id);
    await state.setState({ app, clients: [client] }, context);
    return;
  }
  const isStillHere = stillHereCheck();
  const canSwitchClient = !context && isStaff() && (await isClient(company));
  if (!isStillHere()) return;
  if (canSwitchClient)
    return inject<InternalClientService>('InternalClientService').openClient(
      company.clientPrNumber!,
      app,
      'retirement.page.plan' satisfies Key,
    );
  chooseCompany(place, plan, company);
  if (app !== place.id) await state.setState({ app }, context);
}

/** Selects the employee that the next pages show. */
export function chooseEmployee(
  place: Place,
  { plan, company }: CurrentSelection,
  { employeeNumber, payrollNumber, firstName, lastName, links }: Participant,
): void {
  const employee = { employeeNumber, payrollNumber, firstName, lastName, links };
  storeSelection(place, { planId: plan.id, companyId: company.companyId, employee });
  tellChange(CURRENT_SELECTION_CHANGED);
}
