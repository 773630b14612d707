import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';

test('An address is saved once and as typed despite lost responses, with the people who work there', async () => {
  const { conditions, fetch, world } = await openApplication(manifest, 'COMPANY_HTML', 'admin', {
    caid: 'A10071',
    context: { tab: 'addresses' },
  });
  const company = world.company('A10071')!;
  await button('Add address').click();
  await page.getByLabelText('Name', { exact: true }).fill('Riverside');
  await page.getByLabelText('Street and number').fill('8 Canal Street');
  await page.getByLabelText('City').fill('Covingtin');
  await page.getByLabelText('State').selectOptions('Kentucky');
  await page.getByLabelText('ZIP or postal code').fill('41011');
  await button('Choose who works here').click();
  await page.getByRole('checkbox').nth(1).click();
  await button('Choose people').click();

  await button('Save').click();
  await button('Edit address').click();
  await expect.element(page.getByText('Nothing is saved yet.')).toBeVisible();
  await button('Save').click();
  await page.getByText('As you typed it').click();
  const service = fetch.getMockImplementation()!;
  const loseNextSave = () =>
    fetch.mockImplementation(async (address, init) => {
      const response = await service(address, init);
      if (init?.method !== 'POST' || !`${address}`.endsWith('/locations')) return response;
      fetch.mockImplementation(service);
      throw new TypeError('Failed to fetch');
    });
  loseNextSave();
  conditions.add({ address: '/workers', status: 500, times: 1 });
  await button('Use this address').click();
  await expect.element(page.getByText('the list of who works there may not be')).toBeVisible();
  await button('Save').click();

  const { places } = world.book('company', company);
  const addedPlaces = () =>
    places.allPlaces.filter(({ locationName }) => locationName === 'Riverside');
  await expect
    .poll(() => places.withWorkerCounts(addedPlaces(), places.locationOf))
    .toMatchObject([{ address: { city: 'Covingtin' }, workerCount: 1 }]);
  await expect.element(page.getByText('8 Canal Street, Covingtin, KY 41011')).toBeVisible();
});

test('An address where people work can’t be deleted or ended', async () => {
  const { bodiesSentTo, fetch } = await openApplication(manifest, 'COMPANY_HTML', 'admin', {
    caid: 'A10071',
    context: { tab: 'addresses' },
  });
  await page.getByText('Main Street').first().click();
  await button('Delete').click();
  await button('Delete').last().click();
  await expect.element(page.getByText('People still work here.')).toBeVisible();
  await page.getByLabelText('Ends').fill('2026-12-01');
  await button('Save').click();
  await expect.element(page.getByText('People still work here.')).toBeVisible();
  expect(bodiesSentTo('/locations/')).toEqual([]);
  expect(fetch.mock.calls.filter(([, init]) => init?.method === 'DELETE')).toEqual([]);
});

test.each([{ isResponseLost: false }, { isResponseLost: true }])(
  'An address where nobody works can be deleted (response lost: $isResponseLost)',
  async ({ isResponseLost }) => {
    const { conditions, world } = await openApplication(manifest, 'COMPANY_HTML', 'admin', {
      caid: 'A10071',
      context: {
        tab: 'addresses',
      },
    });
    const company = world.company('A10071')!;
    const { placeEditor, places } = world.book('company', company);
    placeEditor.save(
      { ...places.allPlaces[0]!, primaryId: undefined, locationName: 'Kiosk' },
      { isAddressConfirmed: true },
    );
    // Changing the tab loads the list again.
    for (const name of ['Positions', 'Addresses']) await page.getByRole('tab', { name }).click();
    await page.getByText('Kiosk').click();
    await button('Delete').click();
    if (isResponseLost)
      conditions.add({
        address: '/locations/',
        method: 'DELETE',
        status: 500,
        isDone: true,
        times: 1,
      });
    await button('Delete').last().click();
    await expect.element(page.getByText('The address is deleted.')).toBeVisible();
    expect(places.allPlaces.map(({ locationName }) => locationName)).not.toContain('Kiosk');
  },
);
