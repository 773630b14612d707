import { tellChange } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import { PAY_PERIODS_CHANGED } from '@vandrel/payroll/service';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, onTestFinished, test } from 'vitest';
import { page } from 'vitest/browser';
import { bakery, catering } from '../companies-for-tests';
import { PayrollApplicationConstants } from '../constants';
import { manifest } from '../manifest';
import { PayrollStage } from '../steps/payroll-stage';

test('Payroll opens with the pay period that another application names, and links to all payrolls', async () => {
  const { world } = signInToSandbox('admin');
  const { payPeriods } = world.book('payroll', bakery.caid);
  const { primaryId } = payPeriods.find((one) => one.payPeriodStatusType.id === 'INITIAL')!;
  await openApplication(manifest, 'PAYROLL_HTML', 'admin', {
    caid: bakery.caid,
    context: { payPeriod: { primaryId } },
  });
  const title = page.getByRole('heading', { level: 1 });
  await expect.element(title).toHaveTextContent(/^Payroll for /);
  // Two schedules may have the same dates.
  await expect.element(page.getByText(/^Biweekly · Check date/)).toBeVisible();
  await page.getByText('All payrolls').click();
  await expect.element(title).toHaveTextContent(/^Payroll$/);
});

test('A link to the time import opens the payroll start page if the import isn’t offered', async () => {
  const { world } = signInToSandbox('cbennett');
  const { payPeriods } = world.book('payroll', bakery.caid);
  const { primaryId } = payPeriods.find((one) => one.payPeriodStatusType.id === 'INITIAL')!;
  const payPeriodId = JSON.stringify(primaryId.entityKey);
  const route = encodeURIComponent(`payroll:PAYROLL_ITT_VIEW:${payPeriodId}`);
  history.replaceState(null, '', `#?app=PAYROLL_HTML&clients=${bakery.caid}&route=${route}`);
  onTestFinished(() => history.replaceState(null, '', '#'));
  await openApplication(manifest, 'PAYROLL_HTML', 'cbennett', { caid: bakery.caid });
  await expect.element(page.getByText('How do you want to start?')).toBeVisible();
});

test('The review names an employee who left during the pay period, and lets the user add and pay them', async () => {
  const { world } = await openApplication(manifest, 'PAYROLL_HTML', 'admin', { caid: bakery.caid });
  const company = world.company(bakery.caid)!;
  const book = world.book('payroll', company);
  const payPeriod = book.payPeriods.find((one) => one.payPeriodStatusType.id === 'INITIAL')!;
  const [marisol, ...colleagues] = company.people;
  book.payStandard(payPeriod, book.payees.get(colleagues[0]!.workerId)!);
  world.book('people', company).factsOf(marisol!).lastDay = payPeriod.startDate.day;
  marisol!.status = 'left';
  company.people = colleagues;
  company.inactivePeople = [...company.inactivePeople, marisol!];

  const stage = inject(PayrollStage);
  await stage.open(payPeriod.primaryId.entityKey);
  await stage.show(PayrollApplicationConstants.REVIEW_PAYROLL_VIEW);
  const marisolRow = page
    .getByRole('listitem')
    .filter({ hasText: /^Alvarez, Marisol 101 · No longer works here/ });
  await expect.element(marisolRow).toBeVisible();
  await button('Alvarez, Marisol').click();
  await button('Add to payroll').click();
  await expect.element(page.getByRole('group', { name: 'Alvarez, Marisol' })).toBeVisible();
});

test('A submitted payroll that is on hold shows as on hold in the list of payrolls', async () => {
  const { world } = await openApplication(manifest, 'PAYROLL_HTML', 'admin', {
    caid: catering.caid,
  });
  const { payPeriods, health } = world.book('payroll', catering.caid);
  const payPeriod = payPeriods.find((one) => one.payPeriodStatusType.id === 'INITIAL')!;
  payPeriod.payPeriodStatusType.id = 'SUBMITTED';
  tellChange(PAY_PERIODS_CHANGED);
  await expect.element(page.getByText('On hold')).toBeVisible();
  health.invoice!.paidAt = new Date().toISOString();
  tellChange(PAY_PERIODS_CHANGED);
  await expect.element(page.getByText('Submitted', { exact: true }).last()).toBeVisible();
  await expect.element(page.getByText('On hold')).not.toBeInTheDocument();
});

test('A payroll with an unknown status can be continued', async () => {
  const { world } = await openApplication(manifest, 'PAYROLL_HTML', 'admin', { caid: bakery.caid });
  const { payPeriods } = world.book('payroll', bakery.caid);
  const payPeriod = payPeriods.find((one) => one.payPeriodStatusType.id === 'INITIAL')!;
  payPeriod.payPeriodStatusType.id = 'REOPENED' as never;
  tellChange(PAY_PERIODS_CHANGED);
  await expect.element(button(/^Continue, /)).toBeVisible();
});
