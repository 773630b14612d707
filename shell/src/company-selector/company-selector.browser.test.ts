import { IVandrelDialogService } from '@vandrel/framework/dialogs';
import { provide } from '@vandrel/framework/injector';
import { expect, test } from 'vitest';
import { signInTestUser, testApp, testCompany } from '../frame/fixture';
import type { GlobalFrameController } from '../frame/global-frame-controller';
import { CompanySelectorController } from './company-selector-controller';

test('An employee of one company can switch to another company as its administrator', async () => {
  const help = testApp('HELP', { modes: undefined });
  const own = testApp('DASHBOARD_EMP', { modes: ['employee'] });
  const admin = testApp('DASHBOARD_ADM');
  const clients = [testCompany('A', [help, own]), testCompany('B', [help, admin])];
  const state = await signInTestUser([help, own, admin], clients);
  const homes = [state.getState()];
  for (const chosen of clients.toReversed()) {
    provide(IVandrelDialogService, { show: async () => [chosen] } as never);
    await new CompanySelectorController({ isExternal: true } as GlobalFrameController).choose();
    homes.push(state.getState());
  }
  expect(homes.map(({ mode, app: home }) => [mode, home?.id])).toEqual([
    ['employee', 'DASHBOARD_EMP'],
    ['admin', 'DASHBOARD_ADM'],
    ['employee', 'DASHBOARD_EMP'],
  ]);
});
