import { CalendarDate } from '@vandrel/framework/calendar-date';
import { ClientEntitlementsService } from '@vandrel/framework/entitlements';
import { broadcast } from '@vandrel/framework/eventing';
import { type ApplicationInfo, GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { DashboardTiles } from '@vandrel/framework/kit/dashboard-tiles';
import { QelZrtLazyload } from '@vandrel/framework/kit/zrt-lazyload';
import { type AppManifest, findScreen, lazyScreen as screen } from '@vandrel/framework/manifests';
import { PAY_PERIODS_CHANGED } from '@vandrel/payroll/service';
import { answerLazyload } from '@vandrel/quon/answer-lazyload';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { entitlementsByCompany } from '@vandrel/sandbox/services/landing';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';

const { texts, tiles } = manifest;
const dashboard: AppManifest = {
  texts,
  tiles,
  applications: { DASHBOARD_ADM: screen(async () => () => <DashboardTiles />) },
};

/** Opens the dashboard for a user who can run payroll. */
function openDashboard() {
  vi.spyOn(inject(GlobalStateService), 'getAvailable').mockReturnValue([
    { id: 'PAYROLL_HTML' } as ApplicationInfo,
  ] as never);
  return openApplication(dashboard, 'DASHBOARD_ADM');
}

const shows = (text: string) => expect.element(page.getByText(text).first()).toBeVisible();

test('A dashboard section fails and recovers independently of the others', async () => {
  const { conditions } = await openDashboard();
  await shows('Not started');
  await shows('Federal bank holiday');

  conditions.add({ address: 'payrolltile', status: 503, times: 2 });
  broadcast('PAYROLL_SUBMITTED');
  await shows('Your current payroll didn’t load.');
  await shows('Federal bank holiday');
  await button('Upcoming').click();
  await shows('The upcoming payrolls didn’t load.');
  await button('Try again').last().click();
  await shows('Bonuses');
  await button('Close').click();
  await shows('Not started');
});

test('A holiday sent with a time and time zone appears on its own date', async () => {
  const { conditions } = await openDashboard();
  await shows('Federal bank holiday');
  conditions.alter('upcoming-dates', ({ content }) =>
    content.splice(0, Infinity, {
      name: 'NEW_YEAR',
      dateType: 'HOLIDAY',
      actualDate: '2027-01-01T00:00:00+14:00',
    }),
  );
  broadcast('PAYROLL_SUBMITTED');
  await expect
    .element(page.getByRole('listitem').filter({ hasText: 'New Year’s Day' }).last())
    .toHaveTextContent(/^Jan 1New/);
});

test('Only users who can see payroll totals see the total debit', async () => {
  const { conditions, world } = await openDashboard();
  await shows('Not started');
  conditions.alter('payrolltile', ({ content }) =>
    Object.assign(content.payPeriods[0], { totalCashRequired: 9120 }),
  );
  broadcast('PAYROLL_SUBMITTED');
  await shows('Total debit:');
  const { components } = entitlementsByCompany(world, world.users[0]!)['A10071']!;
  const rights = { ...components, V1_COMPANY_CALCULATED_AMOUNTS_TOTALS: { visible: false } };
  inject(ClientEntitlementsService).setComponentPermissions({ A10071: { components: rights } });
  broadcast('PAYROLL_SUBMITTED');
  await expect.element(page.getByText('Total debit:')).not.toBeInTheDocument();
  await shows('Not started');
});

test('Releasing a payroll asks for confirmation with its dates, and a failure is announced', async () => {
  const { conditions } = await openDashboard();
  const held = {
    payPeriodStatusId: 'SUBMITTED',
    startDate: '2026-12-14',
    endDate: '2026-12-27',
    holds: [{ type: 'RELEASE' }],
  };
  await shows('Not started');
  conditions.alter('payrolltile', ({ content }) => Object.assign(content.payPeriods[0], held));
  broadcast('PAYROLL_SUBMITTED');
  await button('Release payroll').click();
  await shows('Payroll for Dec 14 – 27');

  // Screen readers announce a text only if its status element was there before the text.
  const status = document.querySelector<HTMLElement>('.payroll-card-action [role=status]');
  conditions.add({ address: '/payrolls/release', status: 503 });
  await button('Release payroll').last().click();
  await expect.element(status).toHaveTextContent('Your payroll wasn’t released. Try again.');
});

test('A check date changed in another tab is updated on the dashboard', async () => {
  const { world } = await openDashboard();
  await shows('Not started');
  const book = world.book('payroll', 'A10071');
  const payPeriod = book.payPeriods.find((one) => one.payPeriodStatusType.id === 'INITIAL')!;
  book.changePayPeriod(payPeriod, { ...payPeriod, checkDate: CalendarDate.of('2027-01-04') });
  const tab = new BroadcastChannel('vandrel.changes');
  onTestFinished(() => tab.close());
  tab.postMessage(PAY_PERIODS_CHANGED);
  await shows('Check date Monday, January 4');
});

test('Other pages can embed the payroll dashboard as a standalone component', async () => {
  const other = screen(async () => () => <QelZrtLazyload component="PayrollDashboardStandalone" />);
  onTestFinished(answerLazyload(document, (id) => findScreen('components', id)));
  await openApplication({ ...manifest, applications: { OTHER: other } }, 'OTHER');
  await shows('Not started');
});
