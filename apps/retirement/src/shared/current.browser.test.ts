import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { placeOf } from '@vandrel/framework/place';
import { signIn } from '@vandrel/sandbox/for-tests';
import { afterEach, expect, test } from 'vitest';
import { retirementApps } from './codes';
import { chooseCompany, currentAt } from './current';

afterEach(() => {
  sessionStorage.clear();
  history.replaceState({}, '', '#');
});

test('whoever comes back to a page finds its company, whichever has been opened elsewhere meanwhile', async () => {
  const { user } = signIn('admin');
  const { clients } = user;
  const id = retirementApps.employees;
  Object.assign(inject(GlobalStateService), { state: { clients: clients.slice(0, 1), app: { id } } });
  history.replaceState({}, '', `#?app=${id}&clients=${clients[0]!.caid}`);
  const place = placeOf(id);
  const { plan, company } = (await currentAt(place))!;
  const other = plan.companies.find((one) => one.companyId !== company.companyId)!;
  chooseCompany({ ...place, id: retirementApps.landing }, plan, other);
  expect(await currentAt({ ...place, id: retirementApps.dashboard })).toMatchObject({ company: other });
  expect(await currentAt(place)).toMatchObject({ company });
});
