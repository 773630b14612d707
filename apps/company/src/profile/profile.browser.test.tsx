import { type ClientInformation, companyProfile } from '@vandrel/company/profile';
import { FormManager } from '@vandrel/framework/forms';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { lazyScreen } from '@vandrel/framework/manifests';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';
import { ClientInfo } from './client-info';

test('The display name is checked when it changes, and choosing another month clears the day', async () => {
  vi.stubGlobal('vandrelDynamic', { landing: { featureSwitches: { CLIENT_AI_SEA_TOGGLE: true } } });
  // The season of this company ends on October 31.
  const { world } = await openApplication(manifest, 'CompanyProfileEdit', 'admin', {
    caid: 'A10088',
  });
  const name = page.getByLabelText('Display name');
  await name.fill('Café');
  await page.getByLabelText('Month').last().selectOptions('June');
  await expect.element(page.getByLabelText('Day').last()).toHaveValue('');
  await button('Save').click();
  await expect.element(page.getByText('Use only letters (no accents)')).toBeVisible();
  await expect.element(page.getByText('Choose a day.')).toBeVisible();
  await name.fill('Finch & Co');
  await page.getByLabelText('Day').last().selectOptions('30');
  await button('Save').click();
  const profile = () => world.book('company', 'A10088').profile.demographics('en');
  const seasonalBusiness = {
    seasonalBusiness: true,
    beginMonth: '04',
    beginDay: 15,
    endMonth: '06',
    endDay: 30,
  };
  await expect.poll(profile).toMatchObject({ displayName: 'Finch & Co', seasonalBusiness });
});

test('A user who switches to another company while the profile is being saved stays there', async () => {
  const { user, conditions } = await openApplication(manifest, 'CompanyProfileEdit', 'admin', {
    caid: 'A10088',
  });
  const state = inject(GlobalStateService);
  onTestFinished(
    state.registerStateChangeHandler(
      'clients',
      { execute: () => inject(FormManager).mayLeave() },
      0,
    ),
  );
  conditions.add({ address: '/clientdemographics/client', delay: 300 });
  await page.getByLabelText('Display name').fill('Finch & Co');
  await button('Save').click();
  const setState = vi.spyOn(state, 'setState');
  await state.setState({ clients: [user.clients.find(({ caid }) => caid === 'A10071')!] });
  expect(setState).toHaveBeenCalledOnce();
});

/** Mocks the data that only staff get. The user in these tests isn't one of them. */
function mockClientInformation(information: ClientInformation) {
  vi.spyOn(companyProfile, 'clientInformation').mockResolvedValue(information);
  return vi.spyOn(companyProfile, 'changeClientInformation').mockResolvedValue(undefined);
}

test('Two former numbers are shown at first, and a message says when a number can’t be copied', async () => {
  mockClientInformation({
    payrollNumber: '0071-4482',
    reloadPredecessors: ['1101', '1102', '1103', '1104', '1105'],
  });
  const applications = { ClientInfo: lazyScreen(async () => ClientInfo) };
  await openApplication({ ...manifest, applications }, 'ClientInfo');
  await button('Show 3 more').click();
  await expect.element(page.getByText('1105')).toBeVisible();
  await button('Show fewer').click();
  await expect.element(page.getByText('1103')).not.toBeInTheDocument();
  vi.spyOn(navigator.clipboard, 'writeText').mockRejectedValue(new Error('Not allowed.'));
  await button('Copy Payroll number').click();
  await expect.element(page.getByText('It couldn’t be copied')).toBeVisible();
  await expect.element(button('Copy Payroll number')).toBeDisabled();
});

test('Saving a client’s internal details sends only the changed ones', async () => {
  const change = mockClientInformation({ clientType: 'Payroll', payCluster: 'C1' });
  await openApplication(manifest, 'ClientInfoEdit');
  await page.getByLabelText('Pay cluster').fill(' C9 ');
  await button('Save').click();
  await expect.poll(() => change).toHaveBeenCalledWith({ caid: 'A10071' }, { payCluster: 'C9' });
});
