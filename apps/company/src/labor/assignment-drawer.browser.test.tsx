import { companyService } from '@vandrel/company/client';
import type { LaborAssignment } from '@vandrel/company/records';
import { DrawerManager } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';

const ended = { reportCode: 'NIGHT', name: 'Night rate' };

test.each<[string, LaborAssignment['rate'], object[] | undefined, string?]>([
  ['one without a rate gets none', null, undefined],
  ['one without a rate can be saved where there are no rate types', null, []],
  ['a rate type that no other can have any more stays', ended, undefined],
  [
    'an amount that they may not see stays',
    { amount: 31.5 },
    undefined,
    'V1_PAYRATE_SALARY_AMOUNTS',
  ],
])(
  'Renaming an assignment doesn’t change its pay: %s',
  async (_case, rate, rateTypes, hidden = '') => {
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
    withdrawRights(hidden);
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
  const assignment = world
    .book('company', 'A10120')
    .laborAssignments.records.find(({ rate }) => rate && 'reportCode' in rate)!;
  const { laborAssignments } = await companyService.laborDistribution({ caid: 'A10120' });
  const shown = laborAssignments.find(({ name }) => name === assignment.name);
  const drawer = 'vandrel.app.company.drawers.laborDistribution.laborAssignment';
  await inject(DrawerManager).openDrawer(drawer, 'appDrawer', { assignment: shown });
  await page.getByLabelText('Rate', { exact: true }).selectOptions('Custom rate');
  await page.getByLabelText('Amount').fill('20');
  assignment.rate = { amount: 30 };
  const save = button('Save');
  await save.click();
  await expect.element(page.getByText('••••••')).toBeVisible();
  expect(bodiesSentTo('/laborassignments')).toEqual([]);
  await save.click();
  await expect
    .poll(() => bodiesSentTo('/laborassignments'))
    .toMatchObject([{ laborAssignments: [{ rate: { amount: 20 } }] }]);
});

test('A user who replaces an amount with a rate type is warned that a colleague has raised the amount', async () => {
  const { world, bodiesSentTo } = await openApplication(manifest, 'COMPANY_HTML', 'group', {
    caid: 'A10120',
  });
  const [assignment] = world.book('company', world.company('A10120')!).laborAssignments.records;
  assignment!.rate = { amount: 20 };
  const drawer = 'vandrel.app.company.drawers.laborDistribution.laborAssignment';
  await inject(DrawerManager).openDrawer(drawer, 'appDrawer', { assignment: assignment! });
  await page.getByLabelText('Rate', { exact: true }).selectOptions('The employee’s pay rate');
  assignment!.rate = { amount: 25 };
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
