import { companyService } from '@vandrel/company/client';
import type { LaborAssignment } from '@vandrel/company/records';
import { DrawerManager } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';

const oldRateType = { reportCode: 'NIGHT', name: 'Night rate' };

test.each<{
  what: string;
  rate: LaborAssignment['rate'];
  rateTypes?: object[];
  hiddenRight?: string;
}>([
  { what: 'an assignment without a rate gets none', rate: null },
  {
    what: 'an assignment without a rate can be saved if the company has no rate types',
    rate: null,
    rateTypes: [],
  },
  { what: 'a rate type that can’t be chosen any more stays', rate: oldRateType },
  {
    what: 'an amount that the user can’t see stays',
    rate: { amount: 31.5 },
    hiddenRight: 'V1_PAYRATE_SALARY_AMOUNTS',
  },
])(
  'Renaming an assignment doesn’t change its pay: $what',
  async ({ rate, rateTypes, hiddenRight = '' }) => {
    const { world, alter, bodiesSentTo, withdrawRights } = await openApplication(
      manifest,
      'COMPANY_HTML',
      'group',
      { caid: 'A10120' },
    );
    const [assignment] = world.book('company', 'A10120').laborAssignments.records;
    alter('/laborassignments', (answer) => {
      const lists = answer.content ?? answer;
      for (const one of lists.laborAssignments ?? []) one.rate = rate;
      if (rateTypes) lists.rateTypes = rateTypes;
    });
    withdrawRights(hiddenRight);
    const drawer = 'vandrel.app.company.drawers.laborDistribution.laborAssignment';
    await inject(DrawerManager).openDrawer(drawer, 'appDrawer', {
      assignment: { ...assignment!, rate },
    });
    await page.getByLabelText('Assignment', { exact: true }).fill('Quay House');
    await button('Save').click();
    await expect
      .poll(() => bodiesSentTo('/laborassignments'))
      .toMatchObject([{ laborAssignments: [{ name: 'Quay House', rate }] }]);
  },
);

test('A new assignment starts with the employee’s pay rate, which can be removed', async () => {
  await openApplication(manifest, 'COMPANY_HTML', 'group', { caid: 'A10120' });
  await inject(DrawerManager).openDrawer(
    'vandrel.app.company.drawers.laborDistribution.laborAssignment',
    'appDrawer',
    {},
  );
  const rate = page.getByLabelText('Rate', { exact: true });
  await expect.element(rate).toHaveDisplayValue('The employee’s pay rate');
  await rate.selectOptions('None selected');
  await expect.element(page.getByRole('textbox', { name: 'Amount' })).not.toBeInTheDocument();
});

test('A user who enters a rate is warned of a colleague’s new rate, even without the right to see it', async () => {
  const { world, bodiesSentTo, withdrawRights } = await openApplication(
    manifest,
    'COMPANY_HTML',
    'group',
    { caid: 'A10120' },
  );
  withdrawRights('V1_PAYRATE_SALARY_AMOUNTS');
  const { records } = world.book('company', 'A10120').laborAssignments;
  const assignment = records.find(({ rate }) => rate && 'reportCode' in rate)!;
  const colleagueSetsRate = (amount: number) => {
    assignment.rate = { amount };
  };
  const { laborAssignments } = await companyService.laborDistribution({ caid: 'A10120' });
  const shown = laborAssignments.find(({ name }) => name === assignment.name);
  const drawer = 'vandrel.app.company.drawers.laborDistribution.laborAssignment';
  await inject(DrawerManager).openDrawer(drawer, 'appDrawer', { assignment: shown });
  await page.getByLabelText('Rate', { exact: true }).selectOptions('Custom rate');
  await page.getByLabelText('Amount').fill('20');
  colleagueSetsRate(30);
  await button('Save').click();
  await expect.element(page.getByText('••••••')).toBeVisible();
  expect(bodiesSentTo('/laborassignments')).toEqual([]);
  await button('Save').click();
  await expect
    .poll(() => bodiesSentTo('/laborassignments'))
    .toMatchObject([{ laborAssignments: [{ rate: { amount: 20 } }] }]);
});

test('A user who replaces an amount with a rate type is warned that a colleague has raised the amount', async () => {
  const { world, bodiesSentTo } = await openApplication(manifest, 'COMPANY_HTML', 'group', {
    caid: 'A10120',
  });
  const [assignment] = world.book('company', world.company('A10120')!).laborAssignments.records;
  const colleagueSetsRate = (amount: number) => {
    assignment!.rate = { amount };
  };
  colleagueSetsRate(20);
  const drawer = 'vandrel.app.company.drawers.laborDistribution.laborAssignment';
  await inject(DrawerManager).openDrawer(drawer, 'appDrawer', { assignment: assignment! });
  await page.getByLabelText('Rate', { exact: true }).selectOptions('The employee’s pay rate');
  colleagueSetsRate(25);
  await button('Save').click();
  await expect.element(page.getByText(/^Someone else changed this while/)).toBeVisible();
  expect(bodiesSentTo('/laborassignments')).toEqual([]);
});

test('An assignment counts as ended even if the response is lost', async () => {
  const { conditions } = await openApplication(manifest, 'COMPANY_HTML', 'group', {
    caid: 'A10120',
  });
  const { laborAssignments: [assignment] = [] } = await companyService.laborDistribution({
    caid: 'A10120',
  });
  const drawer = 'vandrel.app.company.drawers.laborDistribution.laborAssignment';
  await inject(DrawerManager).openDrawer(drawer, 'appDrawer', { assignment });
  const end = button('End');
  await end.click();
  await expect.element(page.getByText('nothing can be charged to')).toBeVisible();
  // The assignment ends, but the response is lost.
  conditions.add({
    address: '/laborassignments',
    method: 'POST',
    status: 502,
    isDone: true,
    times: 1,
  });
  await end.last().click();
  await expect.element(page.getByText('The assignment has ended.')).toBeVisible();
});
