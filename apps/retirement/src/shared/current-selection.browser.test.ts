import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { placeOf } from '@vandrel/framework/place';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test, vi } from 'vitest';
import { clientIdAt } from './client';
import { retirementApps } from './codes';
import {
  chooseCompany,
  chooseEmployee,
  loadCurrentSelection,
  openForCompany,
} from './current-selection';
import type { PlanCompany, RetirementPlan } from './records';

const id = retirementApps.employees;
function open() {
  const visitor = signInToSandbox('admin');
  const { clients } = visitor.user;
  Object.assign(inject(GlobalStateService), {
    state: { clients: clients.slice(0, 1), app: { id } },
  });
  history.replaceState({}, '', `#?app=${id}&clients=${clients[0]!.caid}`);
  return { ...visitor, place: placeOf(id) };
}

test('Returning to a page restores its company, even if another one was opened elsewhere', async () => {
  const { place } = open();
  const { plan, company } = (await loadCurrentSelection(place))!;
  const otherCompany = plan.companies.find(({ companyId }) => companyId !== company.companyId)!;
  chooseCompany({ ...place, id: retirementApps.landing }, plan, otherCompany);
  const dashboard = { ...place, id: retirementApps.dashboard };
  expect(await loadCurrentSelection(dashboard)).toMatchObject({ company: otherCompany });
  expect(await loadCurrentSelection(place)).toMatchObject({ company });
});

test('If a company has two plans, the one that the user selects opens', async () => {
  const { place, conditions } = open();
  const company = { companyId: Number(clientIdAt(place)) };
  const firstPlan = { id: '411871', companies: [company] };
  const secondPlan = { id: '522000', companies: [company] };
  conditions.add({
    address: '/retirement-rem/plans',
    body: { content: { plansList: [firstPlan, secondPlan] } },
  });
  const initial = await loadCurrentSelection(place);
  expect(initial!.plan.id).toBe(firstPlan.id);

  vi.spyOn(GlobalStateService.prototype, 'isAppAvailable').mockReturnValue(true);
  const setState = vi
    .spyOn(GlobalStateService.prototype, 'setState')
    .mockResolvedValue(undefined as never);
  const dashboard = { ...place, id: retirementApps.dashboard };
  openForCompany(place, secondPlan as RetirementPlan, company as PlanCompany, dashboard.id);
  await expect.poll(() => setState.mock.calls.length).toBe(1);
  // After the switch, the portal has a new object for the selected company.
  Object.assign(inject(GlobalStateService), {
    state: { clients: [place.company], app: { id: dashboard.id } },
  });
  const selected = await loadCurrentSelection(dashboard);
  expect(selected!.plan.id).toBe(secondPlan.id);
});

test('Data that a company now hides is also hidden for an employee who was selected before', async () => {
  const { place, withdrawRights } = open();
  const initial = (await loadCurrentSelection(place))!;
  chooseEmployee(place, initial, { employeeNumber: 7 });
  withdrawRights('V1_PAYRATE_SALARY_AMOUNTS');
  const selected = (await loadCurrentSelection(place))!;
  expect(selected.employee).toMatchObject({ employeeNumber: 7, hidden: ['pay'] });
});
