import type { GlobalStateService } from '@vandrel/framework/global-state';
import { provide } from '@vandrel/framework/injector';
import { pageVariables } from '@vandrel/framework/page';
import { SideNav } from '@vandrel/framework/panels';
import { RuntimeConfigService } from '@vandrel/framework/runtime-config';
import { delay } from 'es-toolkit';
import { expect, test, vi } from 'vitest';
import { signInTestUser, testApp, testCompany } from './fixture';
import { GlobalFrameController } from './global-frame-controller';
import { GlobalFrameService } from './global-frame-service';

const apps = [
  testApp('DASHBOARD_ADM'),
  testApp('DASHBOARD_CPA'),
  testApp('PAYROLL_REMEDIATION'),
  testApp('FOLLOWS', { globalClientSelector: true, multiSelect: 'MULTI_SELECT' }),
  testApp('SEARCHES', { multiSelect: 'CLIENT_SEARCH' }),
];

/** Opens an application, and returns what the frame around it shows. */
async function frameAround(
  id: string,
  { companies = 2, isStaff = false, isHealthView = false } = {},
) {
  pageVariables.publish({ isPayrollHealthView: String(isHealthView) });
  provide(RuntimeConfigService, { isInternalUser: () => isStaff, isExternalUser: () => !isStaff });
  provide(GlobalFrameService, {
    attachToController: () => undefined,
    buildDelayedToggler: () => () => undefined,
  });
  const clients = ['A', 'B'].slice(0, companies).map((caid) => testCompany(caid, apps));
  const state: GlobalStateService = await signInTestUser(apps, clients);
  const frame = new GlobalFrameController();
  const end = frame.connect();
  await state.setState({ app: id });
  await expect.poll(() => frame.app?.id).toBe(id);
  end();
  const classes = ['hide-left-nav', 'kvx-view', 'kvx-app-view'].filter((name) =>
    document.body.classList.contains(name),
  );
  pageVariables.publish({ isPayrollHealthView: undefined });
  return { selector: frame.showCompanySelector, search: frame.displayClientSearchIcon, classes };
}

test.each([
  ['DASHBOARD_ADM', {}, { selector: true, search: false, classes: [] }],
  ['DASHBOARD_CPA', {}, { selector: false, search: false, classes: ['hide-left-nav'] }],
  ['FOLLOWS', { isStaff: true }, { selector: true, search: false, classes: [] }],
  ['SEARCHES', {}, { selector: false, search: false, classes: [] }],
  ['SEARCHES', { isStaff: true }, { selector: false, search: true, classes: [] }],
  [
    'PAYROLL_REMEDIATION',
    {},
    { selector: true, search: false, classes: ['hide-left-nav', 'kvx-view', 'kvx-app-view'] },
  ],
  [
    'PAYROLL_REMEDIATION',
    { companies: 1 },
    { selector: false, search: false, classes: ['hide-left-nav', 'kvx-view', 'kvx-app-view'] },
  ],
  [
    'PAYROLL_REMEDIATION',
    { isHealthView: true },
    { selector: false, search: false, classes: ['hide-left-nav', 'kvx-app-view'] },
  ],
  [
    'DASHBOARD_ADM',
    { isHealthView: true },
    { selector: false, search: false, classes: ['hide-left-nav'] },
  ],
])('The frame around %s with %o shows the right controls', async (id, circumstances, shown) => {
  expect(await frameAround(id, circumstances)).toEqual(shown);
});

test('Opening another company or application scrolls the page to the top', async () => {
  provide(GlobalFrameService, {
    attachToController: () => undefined,
    buildDelayedToggler: () => () => undefined,
  });
  const state = await signInTestUser(apps, [testCompany('A', apps), testCompany('B', apps)]);
  const end = new GlobalFrameController().connect();
  const container = document.body.appendChild(
    Object.assign(document.createElement('div'), { id: 'appContainer' }),
  );
  container.style.cssText = 'height: 100px; overflow: auto';
  container.append(Object.assign(document.createElement('div'), { style: 'height: 900px' }));
  container.scrollTop = 300;
  await state.setState({ clients: ['B'] });
  expect(container.scrollTop).toBe(0);
  container.scrollTop = 300;
  await state.setState({ app: 'FOLLOWS' });
  expect(container.scrollTop).toBe(0);
  end();
});

test('Clicking the menu button several times quickly toggles the navigation only once', async () => {
  const toggle = vi.fn(async () => undefined);
  provide(SideNav, { toggle, isOpen: () => true, onClose: () => () => undefined } as never);
  const toggler = new GlobalFrameService().buildDelayedToggler();
  for (let click = 0; click < 3; click += 1) toggler();
  await expect.poll(() => toggle).toHaveBeenCalled();
  await delay(200);
  expect(toggle).toHaveBeenCalledOnce();
});
