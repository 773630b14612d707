import { ClientEntitlementsService } from '@vandrel/framework/entitlements';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';
import { InvoicePayments } from './invoice-payments';

const openInvoice = (context?: object) =>
  openApplication(manifest, 'MakeAPaymentApp', 'admin', { caid: 'A10088', context });
const pay = button('Pay $486.20');
/** Presses the pay button, and then the button of the same name in the dialog that asks. */
async function payAndConfirm(payButton = pay) {
  await payButton.first().click();
  await expect.element(page.getByText('Pay this invoice?')).toBeVisible();
  await payButton.last().click();
}
const paidMessage = page.getByText('Finch Street Catering (0088 1720)');

test('Paying from another account shows its bank’s name and requires complete account numbers', async () => {
  const { bodiesSentTo } = await openInvoice();
  await page.getByText('Another account').click();
  await page.getByLabelText('Routing number').fill('021 000 021');
  await expect.element(page.getByText('First Orchard Bank')).toBeVisible();
  await page.getByLabelText('Account number').fill('12');
  await pay.click();
  await expect.element(page.getByText('Enter the account number: 4 to 17 digits')).toBeVisible();
  expect(bodiesSentTo('/invoicepayment')).toEqual([]);

  await page.getByLabelText('Account number').fill('12345678');
  await page.getByLabelText('Account type').selectOptions('Savings');
  await pay.click();
  await expect
    .element(page.getByText('We’ll debit $486.20 from First Orchard Bank, Savings •••• 5678.'))
    .toBeVisible();
  await button('Cancel').click();
  expect(bodiesSentTo('/invoicepayment')).toEqual([]);
  await payAndConfirm();
  await expect.element(paidMessage).toBeVisible();
  expect(bodiesSentTo('/invoicepayment')).toEqual([
    {
      clientAcctNbr: '0088 1720',
      paymentAmount: 486.2,
      holdId: 'AR-10088-1',
      paymentMethod: 'ACH',
      storeBankInformation: false,
      accountNumber: '12345678',
      routingNumber: '021000021',
      accountType: 'SAVINGS',
    },
  ]);
});

test.each([
  {
    title: 'payroll',
    context: {
      isFromPayrollTileView: true,
      payPeriod: { payPeriodId: 1 },
      destination: 'Review Payroll',
    },
    buttonText: 'Back to payroll review',
    expectedApp: 'PAYROLL_HTML',
  },
  {
    title: 'what keeps it from running',
    context: { isFromIssues: true },
    buttonText: 'Back to payroll health',
    expectedApp: 'PAYROLL_REMEDIATION',
  },
])(
  'The back button returns to the page that the user came from to pay: $title',
  async ({ context, buttonText, expectedApp }) => {
    await openInvoice(context);
    await payAndConfirm();
    const open = vi.spyOn(inject(GlobalStateService), 'setState').mockResolvedValue({} as never);
    await button(buttonText).click();
    expect(open).toHaveBeenCalledWith({ app: expectedApp }, expect.objectContaining(context));
  },
);

test('A changed invoice isn’t paid until the user has seen the new amount', async () => {
  const { world, bodiesSentTo } = await openInvoice();
  await expect.element(pay).toBeVisible();
  Object.assign(world.book('payroll', 'A10088').health.invoice!, {
    amount: 512.4,
    paymentMethod: 'WIRE',
  });
  await payAndConfirm();
  await expect.element(page.getByText('Someone else changed this, too.')).toBeVisible();
  await payAndConfirm(button('Pay $512.40'));
  await expect.element(paidMessage).toBeVisible();
  expect(bodiesSentTo('/invoicepayment')).toMatchObject([
    { paymentAmount: 512.4, paymentMethod: 'WIRE' },
  ]);
});

test('An invoice that a colleague has already paid isn’t paid again', async () => {
  const { world, bodiesSentTo } = await openInvoice();
  await expect.element(pay).toBeVisible();
  world.book('payroll', 'A10088').health.invoice!.paidAt = '2026-12-24T11:00:00Z';
  await payAndConfirm();
  await expect.element(paidMessage).toBeVisible();
  expect(bodiesSentTo('/invoicepayment')).toEqual([]);
});

test('The page asks for another bank account if the one on file has been removed', async () => {
  const { world } = await openInvoice();
  await expect.element(pay).toBeVisible();
  delete world.book('payroll', 'A10088').health.invoice!.existingBankAccount;
  await payAndConfirm();
  await page.getByLabelText('Routing number').fill('021 000 021');
  await page.getByLabelText('Account number').fill('12345678');
  await payAndConfirm();
  await expect.element(paidMessage).toBeVisible();
});

test('An invoice that changes while the user confirms the payment isn’t paid', async () => {
  const { world, bodiesSentTo } = await openInvoice();
  await pay.click();
  await expect.element(page.getByText('We’ll debit $486.20')).toBeVisible();
  world.book('payroll', 'A10088').health.invoice!.amount = 512.4;
  await inject(InvoicePayments).findOut('A10088');
  await pay.last().click();
  await expect.element(page.getByText('Someone else changed this, too.')).toBeVisible();
  expect(bodiesSentTo('/invoicepayment')).toEqual([]);
});

test('After a lost payment response, the page checks the payment status before offering to pay again', async () => {
  const { bodiesSentTo, conditions, loseNextAnswer } = await openInvoice();
  await expect.element(pay).toBeVisible();
  conditions.add({ address: '/invoicepayment', method: 'POST', status: 409, times: 1 });
  await payAndConfirm();
  await expect.element(button('Dismiss')).toBeVisible();
  await expect.element(paidMessage).not.toBeInTheDocument();

  conditions.add({ address: '/invoicepayment', method: 'POST', delay: 500, status: 503, times: 1 });
  await payAndConfirm();
  await expect.poll(() => bodiesSentTo('/invoicepayment').length).toBe(2);
  conditions.add({ address: '/invoicepayment', status: 503, times: 2 });
  await expect
    .element(page.getByText('We’re not sure whether your payment went through'))
    .toBeVisible();
  await expect.element(pay).not.toBeInTheDocument();
  await button('Check again').click();
  await expect.element(page.getByText('The invoice still shows as unpaid')).toBeVisible();
  loseNextAnswer();
  await payAndConfirm();
  await expect.element(paidMessage).toBeVisible();
  expect(new Set(bodiesSentTo('/invoicepayment').map(({ holdId }) => holdId)).size).toBe(1);
});

test.each([
  [{ visible: true, masked: true }, 'Harbor Savings, Checking'],
  [{ visible: false, partialMask: true }, 'Harbor Savings, Checking'],
  [{ visible: true }, 'Harbor Savings, Checking •••• 4418'],
])(
  'With account rights %j, the user sees %s and can still pay from that account',
  async (right, account) => {
    const { bodiesSentTo } = await openInvoice();
    const components = { V1_COMPANY_BANK_ACCOUNT_NUMBERS: right };
    inject(ClientEntitlementsService).setComponentPermissions({ A10088: { components } });
    await inject(InvoicePayments).findOut('A10088');
    await expect.element(page.getByText(account, { exact: true })).toBeVisible();
    await payAndConfirm();
    await expect.element(paidMessage).toBeVisible();
    expect(bodiesSentTo('/invoicepayment')).toMatchObject([
      { accountNumber: expect.stringContaining('4418'), accountType: 'CHECKING' },
    ]);
  },
);

test('Proof of account is sent only with a valid file, and another file can follow', async () => {
  const { requestsTo } = await openInvoice();
  const uploads = () => requestsTo('uploaddocument').length;
  const choose = (name: string, content: string) =>
    page.getByLabelText('Document').upload(new File([content], name));
  const send = button('Send');

  await button('Send proof of account').click();
  await choose('proof.exe', 'A');
  await expect.element(page.getByText('This type of file cannot be used here')).toBeVisible();
  await expect.element(send).toBeDisabled();
  await choose('proof.pdf', '');
  await send.click();
  await expect.element(page.getByText('The file is empty.')).toBeVisible();
  expect(uploads()).toBe(0);

  await choose('proof.pdf', 'EICAR-STANDARD-ANTIVIRUS-TEST-FILE');
  await send.click();
  await expect.element(page.getByText('We found a virus in this file')).toBeVisible();
  await choose('proof.pdf', 'A voided check');
  await send.click();
  await expect.element(page.getByText('Proof of account: proof.pdf')).toBeVisible();
  expect(uploads()).toBe(2);

  await button('Send proof of account').click();
  await choose('right.pdf', 'Another voided check');
  await send.click();
  await expect.element(page.getByText('Proof of account: right.pdf')).toBeVisible();
});
