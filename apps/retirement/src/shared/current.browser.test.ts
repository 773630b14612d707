import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { placeOf } from '@vandrel/framework/place';
import { signIn } from '@vandrel/sandbox/for-tests';
import { afterEach, expect, test } from 'vitest';
import { retirementApps } from './codes';
import { chooseCompany, chooseEmployee, currentAt } from './current';

afterEach(() => {
  sessionStorage.clear();
  history.replaceState({}, '', '#');
});

const id = retirementApps.employees;
function open() {
  const visitor = signIn('admin');
  const { clients } = visitor.user;
  Object.assign(inject(GlobalStateService), { state: { clients: clients.slice(0, 1), app: { id } } });
  history.replaceState({}, '', `#?app=${id}&clients=${clients[0]!.caid}`);
  return { ...visitor, place: placeOf(id) };
}

test('whoever comes back to a page finds its company, whichever has been opened elsewhere meanwhile', async () => {
  const { place } = open();
  const { plan, company } = (await currentAt(place))!;
  const other = plan.companies.find((one) => one.companyId !== company.companyId)!;
  chooseCompany({ ...place, id: retirementApps.landing }, plan, other);
  expect(await currentAt({ ...place, id: retirementApps.dashboard })).toMatchObject({ company: other });
  expect(await currentAt(place)).toMatchObject({ company });
});

test('what a company hides by now is hidden of whoever was chosen before, too', async () => {
  const { place, closeRights } = open();
  chooseEmployee(place, (await currentAt(place))!, { employeeNumber: 7 });
  closeRights('V1_PAYRATE_SALARY_AMOUNTS');
  expect((await currentAt(place))!.employee).toMatchObject({ employeeNumber: 7, hidden: ['pay'] });
});
