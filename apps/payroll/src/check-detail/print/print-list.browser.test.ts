import { printService } from '@vandrel/payroll/printing';
import type { ServiceCondition } from '@vandrel/sandbox/conditions';
import { answerDialogsWith } from '@vandrel/sandbox/for-tests';
import { button } from '@vandrel/sandbox/screen-for-tests';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { builders, catering } from '../../companies-for-tests';
import { openPayroll } from '../../payroll-for-tests';
import { showDrawers } from '../../screens-for-tests';

test('A check that a colleague has printed is printed again only after confirmation', async () => {
  const { book, state, bodiesSentTo } = await openPayroll({ client: catering });
  const askUser = answerDialogsWith('CANCEL');
  const openWindow = vi.spyOn(window, 'open').mockReturnValue({} as Window);
  await showDrawers().openPrintListDrawer({});
  await page.getByRole('tab', { name: 'Processed payrolls' }).click();
  await page
    .getByRole('checkbox', { name: /^Select .+, / })
    .first()
    .click();

  const lastPayPeriod = book.payPeriods.findLast(
    ({ payPeriodStatusType }) => payPeriodStatusType.id === 'RELEASED',
  )!;
  const checkIds = book.allChecks(lastPayPeriod).map(({ check }) => check.id.entityKey);
  const colleaguePrintsAll = () =>
    printService.postPrintedCheckIds({
      clientId: state.key.clientId,
      payPeriodId: lastPayPeriod.primaryId.entityKey,
      printedThirdPartyCheckPks: '',
      printedWorkerCheckPks: checkIds.join(),
    });
  await colleaguePrintsAll();
  const print = button('Print 1 check');
  await print.click();
  await expect.poll(() => askUser.mock.calls.length).toBe(1);
  await expect.element(print).not.toHaveAttribute('aria-busy');
  expect(bodiesSentTo('onsiteChecksPDF')).toEqual([]);
  askUser.mockResolvedValue({ value: 'CONFIRM' });
  await print.click();
  await expect.poll(() => openWindow.mock.calls.length).toBe(1);
  expect(bodiesSentTo('onsiteChecksPDF').length).toBe(1);
});

test.each<[string, ServiceCondition]>([
  ['couldn’t record that', { address: 'printedPostOnsiteChecks', status: 502 }],
  ['never returns that it is printed', { withoutSandboxOnly: true }],
])(
  'A printed check is printed again only after confirmation, even if the service %s',
  async (_, condition) => {
    const { conditions, bodiesSentTo } = await openPayroll({ client: catering });
    const askUser = answerDialogsWith('CANCEL');
    vi.spyOn(window, 'open').mockReturnValue({} as Window);
    await showDrawers().openPrintListDrawer({});
    await page.getByRole('tab', { name: 'Processed payrolls' }).click();
    const payroll = page.getByLabelText('Payroll', { exact: true });
    await expect.element(payroll).toHaveTextContent(/Check date Dec 18, 2026/);
    await payroll.selectOptions((payroll.element() as HTMLSelectElement).options[1]!.value);
    const firstCheck = page.getByRole('checkbox', { name: /^Select .+, / }).first();
    const print = button('Print 1 check');

    conditions.add(condition);
    await firstCheck.click();
    await print.click();
    await expect.element(page.getByText('Printed', { exact: true })).toBeVisible();
    // The check date of the payroll, although it was a week ago.
    expect(bodiesSentTo('onsiteChecksPDF')[0].printDate).toMatch(/^2026-12-18T/);
    await firstCheck.click();
    await print.click();
    await expect.poll(() => askUser.mock.calls.length).toBe(1);
    expect(bodiesSentTo('onsiteChecksPDF').length).toBe(1);

    // Opening the list again sends the missing print records. After that, none are left to send.
    conditions.clear();
    const reopenList = async () => {
      await page.getByRole('tab', { name: 'This payroll' }).click();
      await page.getByRole('tab', { name: 'Processed payrolls' }).click();
      await expect.element(page.getByText('Printed', { exact: true })).toBeVisible();
    };
    await reopenList();
    const recordCount = bodiesSentTo('printedPostOnsiteChecks').length;
    await reopenList();
    expect(bodiesSentTo('printedPostOnsiteChecks')).toHaveLength(recordCount);
  },
);

test('Vendor checks aren’t printed if the page can’t load which ones colleagues have printed', async () => {
  const { conditions, bodiesSentTo } = await openPayroll({ username: 'group', client: builders });
  vi.spyOn(window, 'open').mockReturnValue({} as Window);
  await showDrawers().openPrintListDrawer({});
  await page.getByRole('tab', { name: 'Processed payrolls' }).click();
  await page.getByRole('checkbox', { name: 'Select Harbor Savings' }).click();
  conditions.add({ address: '/printlog', status: 503 });
  await button('Print 1 check').click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  expect(bodiesSentTo('onsiteChecksPDF')).toEqual([]);
  conditions.clear();
  await button('Print 1 check').click();
  await expect.poll(() => bodiesSentTo('onsiteChecksPDF').length).toBe(1);
});

test('A processed payroll lists everyone it paid, including former employees and inactive vendors', async () => {
  const { alter } = await openPayroll({
    client: catering,
    prepare: ({ world }) => {
      const company = world.company(catering.caid)!;
      const [abara, ...colleagues] = company.people;
      abara!.status = 'left';
      company.people = colleagues;
      company.inactivePeople = [...company.inactivePeople, abara!];
    },
  });
  await showDrawers().openPrintListDrawer({});
  await page.getByRole('tab', { name: 'Processed payrolls' }).click();
  await expect.element(page.getByRole('checkbox', { name: /^Select Abara, / })).toBeVisible();
  await expect.element(page.getByText('Vendors')).not.toBeInTheDocument();
  // Another payroll may have the same dates.
  const payroll = page.getByLabelText('Payroll', { exact: true });
  await expect
    .element(payroll)
    .toHaveTextContent(/^Dec 14 – 20 · Check date Dec 24, 2026 · Weekly/);

  alter('/processedPayroll/thirdPartyChecks', (answer) => {
    answer.data = [
      { checkId: '9', clientThirdPartyAgencyId: '9', vendorName: 'County Court', amount: null },
    ];
    answer.metaData.pagination = { totalElements: 1 };
  });
  await payroll.selectOptions((payroll.element() as HTMLSelectElement).options[1]!.value);
  await expect.element(page.getByRole('checkbox', { name: /^Select County Court/ })).toBeVisible();
});

test('Voiding checks aren’t offered for printing if the service sends the kinds of checks as numbers', async () => {
  const { alter } = await openPayroll({ client: catering });
  alter('/loadCheckEarningTotals/', ({ data }) => {
    for (const check of data.checkTotals) check.checkTypeId = 7;
  });
  alter('/checks', ({ data: [abara] }) => {
    abara.checks[0].checkType.value = 'VOID';
  });
  await showDrawers().openPrintListDrawer({});
  await page.getByRole('tab', { name: 'Processed payrolls' }).click();
  await expect.element(page.getByRole('row', { name: /^Select Brandt.* Regular/ })).toBeVisible();
  await expect.element(page.getByRole('row', { name: /Abara/ })).not.toBeInTheDocument();
});

test('The print list shows current vendor checks, and asks before one is printed again', async () => {
  const { alter, bodiesSentTo } = await openPayroll({ username: 'group', client: builders });
  const askUser = answerDialogsWith('CANCEL');
  vi.spyOn(window, 'open').mockImplementation((address) => {
    void fetch(address!);
    return {} as Window;
  });
  const drawers = showDrawers();
  const openProcessedPayrolls = async () => {
    await drawers.openPrintListDrawer({});
    await page.getByRole('tab', { name: 'Processed payrolls' }).click();
  };
  await openProcessedPayrolls();
  const harborSavings = page.getByRole('checkbox', { name: 'Select Harbor Savings' });
  await expect.element(harborSavings).toBeVisible();
  await button('Close').click();
  await expect.element(harborSavings).not.toBeInTheDocument();
  alter('/processedPayroll/thirdPartyChecks', ({ data }) => {
    for (const row of data) row.amount = 1234;
  });
  await openProcessedPayrolls();
  await expect.element(page.getByRole('row', { name: /Harbor Savings \$1,234.00/ })).toBeVisible();

  const print = button('Print 1 check');
  await harborSavings.click();
  await print.click();
  await expect.element(harborSavings).not.toBeChecked();
  await harborSavings.click();
  await print.click();
  await expect.poll(() => askUser.mock.calls.length).toBe(1);
  expect(bodiesSentTo('onsiteChecksPDF').length).toBe(1);
});
