import { expect, test } from 'vitest';
import { dashboardAddress } from './dashboard-address';

test.each([
  [
    '/?PayrollHealthView=true#/issues?app=PAY&PayrollHealthView=true',
    ['DASHBOARD_EMP'],
    '/#?app=DASHBOARD_EMP',
  ],
  [
    '/?lang=es&PayrollHealthView=true#?clients=A&app=PAY',
    ['DASHBOARD_ADM'],
    '/?lang=es#?clients=A&app=DASHBOARD_ADM',
  ],
  ['/', [], '/#?app=DASHBOARD_EMP'],
])('Leaving the payroll health view from %s opens the dashboard', (page, apps, address) => {
  expect(dashboardAddress({ href: `http://portal${page}` }, new Set(apps))).toBe(
    `http://portal${address}`,
  );
});
