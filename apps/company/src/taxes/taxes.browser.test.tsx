import { placeService } from '@vandrel/company/places';
import type { TaxInfoGroup } from '@vandrel/company/taxes';
import { plain } from '@vandrel/framework/contracts';
import { GlobalStateService, markAsLinked } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { button, menuitem, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';
import { taxesOf } from './state-taxes';

const caid = 'A10071';
const louisville = {
  locationName: 'Riverside',
  address: {
    addressLine1: '8 Canal Street',
    city: 'Louisville',
    countrySubdivision: 'US-KY',
    postalCode: '40202',
    countryCodeISO: 'US',
  },
};

test('A new location adds the taxes of its state, which can then be edited, added and deleted', async () => {
  const { bodiesSentTo, world, conditions, loseNextAnswer } = await openApplication(
    manifest,
    'COMPANY_HTML',
    'admin',
    {
      caid,
      context: {
        tab: 'taxes',
      },
    },
  );
  const { taxes } = world.book('company', caid);
  const kentuckyTaxes = () => {
    const { stateAndLocalTaxes } = taxes.summary();
    return stateAndLocalTaxes!.find(({ stateGeoAreaType: { name } }) => name === 'Kentucky');
  };
  await expect.element(button(/^Ohio/)).toBeVisible();
  await placeService.save({ caid }, { companyLocation: louisville, skipAddressCleanse: true });
  await expect.element(button(/^Kentucky.*Riverside.*New.*Tax ID missing/)).toBeVisible();

  await button(/^Kentucky/).click();
  await button('Edit').click();
  const income = page.getByRole('group', { name: 'Kentucky Income Tax' }).getByLabelText('Tax ID');
  await income.fill('12');
  await button('Save').click();
  await expect.element(income).toHaveAccessibleDescription(/9 digits/);
  await income.fill('123456789');
  const rate = page
    .getByRole('group', { name: 'Kentucky Unemployment' })
    .getByLabelText('Rate in percent');
  await rate.fill('2.95%');
  await expect.element(rate).toHaveValue('2.95');
  conditions.add({ address: 'saveClientTaxes', body: {}, times: 1 });
  await button('Save').click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  await button('Save').click();
  await expect.element(page.getByText('123456789')).toBeVisible();

  await page.getByRole('tab', { name: 'Local' }).click();
  await button('Add local taxes').click();
  await page.getByRole('treeitem', { name: 'Lexington Occupational Tax' }).click();
  loseNextAnswer('addLocalTaxes', 500);
  await button('Apply').click();
  await expect.element(page.getByText('Tax added')).toBeVisible();
  await expect
    .element(page.getByRole('heading', { name: 'Lexington Occupational Tax' }))
    .toBeVisible();

  await page.getByRole('tab', { name: 'State' }).click();
  await button('More for Kentucky Unemployment').click();
  await menuitem('Delete').click();
  await expect
    .element(page.getByText('Your company will no longer pay this: Kentucky Unemployment.'))
    .toBeVisible();
  loseNextAnswer('deleteClientTaxes', 500);
  await button('Delete').last().click();
  await expect
    .element(page.getByRole('heading', { name: 'Kentucky Unemployment' }))
    .not.toBeInTheDocument();
  expect(page.getByText('Something went wrong').elements()).toEqual([]);
  // The taxes are sent in the same form in which they were loaded.
  const { taxInfoGroup } = plain(bodiesSentTo('deleteClientTaxes')[0]) as {
    taxInfoGroup: TaxInfoGroup;
  };
  expect(taxesOf(taxInfoGroup, 'state').map(({ taxId }) => taxId)).toEqual(['KY-2', 'KY-3']);
  expect(taxesOf(taxInfoGroup, 'local')).toEqual([]);
  expect(kentuckyTaxes()!.state!.taxList!.map(({ taxId }) => taxId)).toEqual(['KY-1']);
});

test('Each change of a filing schedule has its own reason', async () => {
  const { world } = await openApplication(manifest, 'COMPANY_HTML', 'admin', {
    caid,
    context: {
      tab: 'taxes',
    },
  });
  const { taxes } = world.book('company', caid);
  const reasons = () =>
    taxes.find('OHIO', 'stateIncomeTax')!.scheduleHistory?.map(({ reason }) => reason);
  const income = page.getByRole('group', { name: 'Ohio Income Tax' });
  await button(/^Ohio/).click();
  await button('Edit').click();
  // An existing filing schedule can be changed, but not removed.
  await expect.element(income.getByRole('option', { name: 'Choose one' })).not.toBeInTheDocument();
  await income.getByLabelText('Filing schedule').selectOptions('Monthly');
  await income.getByLabelText('Why the schedule changes').fill('Fewer people');
  await button('Save').click();
  await expect.poll(reasons).toEqual(['Fewer people']);
  // The reason is kept as long as the schedule stays the same.
  await button('Edit').click();
  for (const schedule of ['Semiweekly', 'Monthly'])
    await income.getByLabelText('Filing schedule').selectOptions(schedule);
  await button('Save').click();
  await expect.element(income.getByLabelText('Filing schedule')).not.toBeInTheDocument();
  expect(
    taxes.find('OHIO', 'stateIncomeTax')!.depositFilingRequirement!.filingScheduleChangeReason,
  ).toBe('Fewer people');
  await button('Edit').click();
  await income.getByLabelText('Filing schedule').selectOptions('Semiweekly');
  await expect.element(income.getByLabelText('Why the schedule changes')).toHaveValue('');
  await button('Save').click();
  await expect.poll(reasons).toEqual([undefined, 'Fewer people']);
});

test('Finishing the taxes completes the setup task and leaves the page, unless the request fails', async () => {
  const context = {
    appContext: { caid, cltAcctNbr: '1' },
    stateAndLocalTaxInformationTask: { id: 'T7', status: 'In Progress' },
    hasMSABeenSent: true,
    sourceApp: 'COMPANY_HTML',
  };
  const { bodiesSentTo, conditions } = await openApplication(
    manifest,
    'StateAndLocalTaxes',
    'admin',
    { caid, context },
  );
  await expect.element(page.getByText(/service agreement has already been sent/)).toBeVisible();
  conditions.add({ address: '/company-tasks', status: 500, times: 1 });
  conditions.add({ address: '/company-tasks', status: 200, body: {} });
  const openPage = vi.spyOn(inject(GlobalStateService), 'setState').mockResolvedValue({} as never);
  await button('Finish').click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  expect(openPage).not.toHaveBeenCalled();
  await button('Finish').click();
  await expect.poll(() => openPage).toHaveBeenCalledWith({ app: 'COMPANY_HTML' });
  expect(bodiesSentTo('/company-tasks').at(-1)).toEqual([
    { companyTaskId: 'T7', patches: [{ op: 'replace', path: '/status', value: 'COMPLETED' }] },
  ]);
});

test('A link can’t choose the setup task to finish, or give access to the taxes', async () => {
  const context = markAsLinked({
    sourceApp: 'COMPANY_HTML',
    stateAndLocalTaxInformationTask: { id: 'T8' },
  });
  const { withdrawRights } = await openApplication(manifest, 'StateAndLocalTaxes', 'admin', {
    caid,
    context,
  });
  await expect.element(button(/^Ohio/)).toBeVisible();
  expect(button('Finish').query()).toBeNull();
  withdrawRights('V1_COMPANY_TAXES');
  await expect.element(button(/^Ohio/)).not.toBeInTheDocument();
});
