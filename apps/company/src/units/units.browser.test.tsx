import { customPayRateId, type OrganizationUnit } from '@vandrel/company/organizations';
import type { SentContract } from '@vandrel/framework/contracts';
import { DrawerManager } from '@vandrel/framework/drawers';
import { ClientEntitlementsService } from '@vandrel/framework/entitlements';
import { inject } from '@vandrel/framework/injector';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { entitlementsByCompany } from '@vandrel/sandbox/services/landing';
import { pick } from 'es-toolkit';
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { expectAccessible } from '../accessible-for-tests';
import { manifest } from '../manifest';

const unit = (name: string | RegExp) => page.getByRole('treeitem', { name });

test('Only selected people are assigned, even if a search hides them, and a unit with people can’t be ended', async () => {
  const { alter, world, bodiesSentTo, loseNextAnswer } = await openApplication(
    manifest,
    'COMPANY_HTML',
    'admin',
    {
      context: {
        tab: 'orgs',
      },
    },
  );
  // One record in the response doesn't say who the person is.
  alter('/employees', ({ partyItems }) => partyItems?.unshift({}));
  let hasColleagueAssigned = false;
  const removeCounts = (record: any): void => {
    if (typeof record !== 'object' || record === null) return;
    if ('workerCount' in record) record.workerCount = 0;
    for (const one of Object.values(record)) removeCounts(one);
  };
  alter('includeWorkerCount=true', (answer) => hasColleagueAssigned || removeCounts(answer));
  await page.getByRole('searchbox').fill('deliver');
  await expectAccessible();
  await unit('Deliveries').click();
  await expect.element(button('End organization')).toBeVisible();
  hasColleagueAssigned = true;
  await button('End organization').click();
  await page.getByText('People are still assigned to it').click();
  await button(/ok/i).click();
  await page.getByRole('tab', { name: 'People' }).click();
  await expect.element(page.getByRole('alert')).toHaveTextContent('can’t be shown');
  await button('Assign people').click();
  await page.getByRole('checkbox', { name: /Alvarez/ }).click();
  await page.getByRole('searchbox').last().fill('dubois');
  await page.getByRole('checkbox', { name: /Dubois/ }).click();
  await expectAccessible();
  loseNextAnswer('/employees', 500);
  await button('Assign people').last().click();
  await expect.poll(() => bodiesSentTo('/employees')).toHaveLength(1);
  const selectedPeople = world.companies[0]!.people.filter(({ lastName }) =>
    ['Alvarez', 'Dubois'].includes(lastName),
  );
  const sentItems: SentContract[] = bodiesSentTo('/employees')[0].items;
  const sentIds = sentItems.map(({ attrs }) => {
    const id: any = attrs.find(({ name, changed }) => changed && name === 'workerId')?.value;
    return id?.entityKey ?? id;
  });
  expect(sentIds.sort()).toEqual(selectedPeople.map(({ weid }) => weid).sort());
  await expect.element(page.getByRole('checkbox', { name: /Dubois/ })).not.toBeInTheDocument();
  await expect.element(page.getByText('Dubois, Mathieu')).toBeVisible();
});

test('People assigned despite a lost response are named once when the user deselects them', async () => {
  const { conditions, bodiesSentTo } = await openApplication(manifest, 'COMPANY_HTML', 'admin', {
    context: { tab: 'orgs' },
  });
  await page.getByRole('searchbox').fill('deliver');
  await unit('Deliveries').click();
  await page.getByRole('tab', { name: 'People' }).click();
  await button('Assign people').click();
  await page.getByRole('checkbox', { name: /Alvarez/ }).click();
  await page.getByRole('checkbox', { name: /Dubois/ }).click();
  // The people are assigned, but all responses are lost.
  conditions.add({ address: '/employees', status: 500, isDone: true });
  await button('Assign people').last().click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  conditions.clear();
  await page.getByRole('checkbox', { name: /Dubois/ }).click();
  await button('Assign people').last().click();
  await expect
    .element(page.getByText('Already assigned in your earlier attempt: Dubois, Mathieu.'))
    .toBeVisible();
  expect(bodiesSentTo('/employees')).toHaveLength(1);
  await button('Assign people').last().click();
  await expect.element(page.getByText('The people are assigned.')).toBeVisible();
});

test('A new organization is shown even if it doesn’t match the earlier search', async () => {
  const { alter } = await openApplication(manifest, 'COMPANY_HTML', 'admin', {
    context: {
      tab: 'orgs',
    },
  });
  await page.getByRole('searchbox').fill('office');
  await expect.element(unit(/Harbor Market/)).not.toBeInTheDocument();
  alter('/organizations', ({ summary }) => {
    if (!summary) return;
    const [first, ...others] = summary.children as OrganizationUnit[];
    Object.assign(first!, { name: 'Old shop', endDate: first!.startDate, children: [] });
    summary.children = [first, ...others.filter(({ name }) => name === 'Kiosk')];
  });
  await button('Add organization').click();
  await page.getByLabelText('Name').fill('Kiosk');
  await button('Save').click();
  const shown = (name: string) => page.getByRole('option', { name });
  await expect.element(shown('Kiosk')).toBeVisible();
  await expect.element(shown('Old shop')).not.toBeInTheDocument();
  await button(/^Status/).click();
  await page.getByRole('option', { name: 'Ended' }).click();
  await button('Apply').click();
  await expect.element(shown('Old shop')).toBeVisible();
});

test('People can be assigned to a new organization only after it has a location', async () => {
  await openApplication(manifest, 'COMPANY_HTML', 'admin', { context: { tab: 'orgs' } });
  await button('Add organization').click();
  await page.getByLabelText('Name').fill('Kiosk');
  await button('Save').click();
  await unit('Kiosk').click();
  await page.getByRole('tab', { name: 'People' }).click();
  await expect.element(page.getByText('No locations yet')).toBeVisible();
  await button('Choose locations').click();
  await button('Locations: Select').click();
  await page.getByRole('option', { name: 'Main Street' }).click();
  await button('Apply').click();
  await button('Save').click();
  await expect.element(button('Assign people')).toBeVisible();
});

test.each([
  {
    who: 'a user who can see pay',
    right: {},
    shownRate: '$21.505',
    amountFields: 1,
    customPayRateAmount: '21.505',
  },
  {
    who: 'a user who can’t see pay',
    right: { V1_PAYRATE_SALARY_AMOUNTS: { visible: true, masked: true } },
    shownRate: 'Another rate',
    amountFields: 0,
    customPayRateAmount: 21.505,
  },
])(
  'Renaming a unit keeps its other data, even if only the tree contains them: $who',
  async ({ right, shownRate, amountFields, customPayRateAmount }) => {
    const { alter, bodiesSentTo, world } = await openApplication(
      manifest,
      'COMPANY_HTML',
      'admin',
      { context: { tab: 'orgs' } },
    );
    const { A10071: { components } = {} } = entitlementsByCompany(
      world,
      world.sessions.get('admin')!.user,
    );
    inject(ClientEntitlementsService).setComponentPermissions({
      A10071: { components: { ...components, ...right } },
    });
    const withRate = (one: OrganizationUnit) => {
      Object.assign(one, { payRateId: customPayRateId, customPayRateAmount: 21.505 });
      one.children.forEach(withRate);
    };
    alter('/organizations/', (answer) => {
      if (answer.summary) withRate(answer.summary);
      if (answer.organizationDetail)
        answer.organizationDetail = pick(answer.organizationDetail, ['primaryId', 'parent']);
      for (const one of answer.orgLocationAssociations ?? []) delete one.locationName;
    });
    await unit(/Harbor Market/).click();
    await expect.element(page.getByRole('dialog').getByText(shownRate)).toBeVisible();
    await page.getByRole('tab', { name: 'Locations' }).click();
    await expect
      .element(page.getByRole('listitem').filter({ hasText: 'Harbor Market' }))
      .toBeVisible();
    await button('Choose locations').click();
    await page.getByLabelText('Name').fill('Harbor Stalls');
    expect(page.getByLabelText('Amount').elements()).toHaveLength(amountFields);
    await button('Save').click();
    await expect.element(unit(/Harbor Stalls/)).toBeInTheDocument();
    const [{ organizationDetail }] = bodiesSentTo('/organizations/');
    expect(organizationDetail).toMatchObject({
      name: 'Harbor Stalls',
      payRateId: customPayRateId,
      customPayRateAmount,
    });
  },
);

test('A user who replaces a unit’s amount with a rate type is warned that a colleague has raised it', async () => {
  const { alter, bodiesSentTo } = await openApplication(manifest, 'COMPANY_HTML', 'admin', {
    context: { tab: 'orgs' },
  });
  let customPayRateAmount = 20;
  const colleagueSetsAmount = (amount: number) => {
    customPayRateAmount = amount;
  };
  alter(
    '/organizations/',
    ({ organizationDetail: one }) =>
      one && Object.assign(one, { payRateId: customPayRateId, customPayRateAmount }),
  );
  await unit(/Harbor Market/).click();
  await button('Edit').click();
  await page.getByLabelText('Pay rate').selectOptions('The employee’s pay rate');
  colleagueSetsAmount(25);
  await button('Save').click();
  await expect.element(page.getByText(/^Someone else changed this while/)).toBeVisible();
  expect(bodiesSentTo('/organizations/')).toEqual([]);
});

test('An organization’s own amount can be changed even if the company has no rate types', async () => {
  const { alter, bodiesSentTo } = await openApplication(manifest, 'COMPANY_HTML', 'admin', {
    context: { tab: 'orgs' },
  });
  alter('/payrates', (answer) => {
    answer.payRates = [];
  });
  alter(
    '/organizations/',
    ({ organizationDetail: one }) =>
      one && Object.assign(one, { payRateId: customPayRateId, customPayRateAmount: 20 }),
  );
  await unit(/Harbor Market/).click();
  await button('Edit').click();
  await page.getByLabelText('Amount').fill('25');
  await button('Save').click();
  await expect
    .poll(() => bodiesSentTo('/organizations/'))
    .toMatchObject([{ organizationDetail: { customPayRateAmount: '25' } }]);
});

test('On a phone, the user moves through the organizations level by level, also by keyboard', async () => {
  await page.viewport(390, 844);
  await openApplication(manifest, 'COMPANY_HTML', 'admin', { context: { tab: 'orgs' } });
  await unit(/Main Street/).click();
  await expect.element(unit(/Harbor Market/)).not.toBeInTheDocument();
  await unit(/Office/).click();
  await expect.poll(() => inject(DrawerManager).isOpen).toBe(true);
  await button('Close').click();
  await page.getByRole('link', { name: 'All organizations' }).click();
  await userEvent.keyboard('{ArrowUp}{Enter}');
  await expect.element(unit(/Harbor Market/)).toHaveAttribute('aria-expanded', 'true');
});

test('A moved organization is shown below its new parent', async () => {
  await page.viewport(390, 844);
  await openApplication(manifest, 'COMPANY_HTML', 'admin', { context: { tab: 'orgs' } });
  await unit(/Main Street/).click();
  await unit(/Deliveries/).click();
  await button('Edit').click();
  await button(/^Belongs to/).click();
  await page.getByRole('option', { name: 'Harbor Market' }).click();
  await button('Save').click();
  await expect.element(unit(/Harbor Market/)).toBeInTheDocument();
  await expect.element(unit(/Deliveries/)).toBeInTheDocument();
});

test.each([
  ['a user who can open the General Ledger gets a link to it', true],
  ['a user who can’t open the General Ledger learns whom to ask', false],
])('After organizations are added: %s', async (_case, canOpen) => {
  const { user } = await openApplication(manifest, 'COMPANY_HTML', 'group', {
    caid: 'A10140',
    context: {
      tab: 'orgs',
    },
  });
  const { products } = user.clients.find(({ caid }) => caid === 'A10140')!.getClientPlatformGroup();
  products!['GENERAL_LEDGER'] = [{}];
  if (canOpen)
    user.applications['GENERAL_LEDGER_HTML'] = {
      ...Object.values(user.applications)[0]!,
      id: 'GENERAL_LEDGER_HTML',
    };
  for (const name of ['Kiosk', 'Stall']) {
    await button('Add organization').click();
    await page.getByLabelText('Name').fill(name);
    await button('Save').click();
    await expect.element(unit(name)).toHaveAttribute('aria-selected', 'true');
  }
  await expect.element(page.getByText('2 Organizations added')).toBeVisible();
  expect(page.getByText('Contact your General Ledger administrator').elements()).toHaveLength(
    canOpen ? 0 : 1,
  );
  expect(button('Go to General Ledger').elements()).toHaveLength(canOpen ? 1 : 0);
});
