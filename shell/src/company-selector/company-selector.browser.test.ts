import { IVandrelDialogService } from '@vandrel/framework/dialogs';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { provide } from '@vandrel/framework/injector';
import { expect, test } from 'vitest';
import { signInTestUser, testApp, testCompany } from '../frame/fixture';
import type { GlobalFrameController } from '../frame/global-frame-controller';
import { CompanySelectorController } from './company-selector-controller';

test('An employee of one company can switch to another company as its administrator', async () => {
  const help = testApp('HELP', { modes: undefined });
  const employeeHome = testApp('DASHBOARD_EMP', { modes: ['employee'] });
  const adminHome = testApp('DASHBOARD_ADM');
  const employer = testCompany('A', [help, employeeHome]);
  const administered = testCompany('B', [help, adminHome]);
  const apps = [help, employeeHome, adminHome];
  const state = await signInTestUser(apps, [employer, administered]);
  const choose = async (company: ClientSelectionItem) => {
    provide(IVandrelDialogService, { show: async () => [company] } as never);
    await new CompanySelectorController({ isExternal: true } as GlobalFrameController).choose();
  };
  expect(state.getState()).toMatchObject({ mode: 'employee', app: { id: 'DASHBOARD_EMP' } });
  await choose(administered);
  expect(state.getState()).toMatchObject({ mode: 'admin', app: { id: 'DASHBOARD_ADM' } });
  await choose(employer);
  expect(state.getState()).toMatchObject({ mode: 'employee', app: { id: 'DASHBOARD_EMP' } });
});
