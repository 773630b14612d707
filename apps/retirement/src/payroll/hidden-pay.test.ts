import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test, vi } from 'vitest';
import { sandboxClientFor } from '../../sandbox/for-tests';
import { loadPlans } from '../shared/client';
import { rels } from '../shared/codes';
import { loadTotals } from './payrolls';

test.each([
  ['A10071', 'Juniper & Finch Bakery', true],
  ['A10088', 'Finch Street Catering', false],
])('An accountant sees pay only if the company allows it: %s', async (caid, name, seesPay) => {
  const visitor = signInToSandbox('advisor');
  vi.stubGlobal('location', new URL('https://portal.example/'));
  const { findCompany, follow } = sandboxClientFor('advisor', visitor);
  const answer = await follow(await findCompany(name), rels.payrolls, '/totals');
  const content = await answer.text();
  expect(content.includes('"salary"')).toBe(seesPay);

  const clients = visitor.user.clients.filter((client) => client.caid === caid);
  Object.assign(inject(GlobalStateService), { state: { clients } });
  // Some services don't hide pay, so the page has to.
  visitor.alter('/totals', ({ content }) =>
    content.map((one: object) => Object.assign(one, { salary: 61_000 })),
  );
  const { plansList } = await loadPlans({ company: clients[0] });
  const companies = plansList.flatMap((plan) => plan.companies);
  const company = companies.find(({ companyName }) => companyName === name)!;
  const [totals] = await loadTotals(company, 2026);
  expect(totals?.salary).toBe(seesPay ? 61_000 : undefined);
});
