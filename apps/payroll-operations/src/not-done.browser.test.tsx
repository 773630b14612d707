import type { AppManifest } from '@vandrel/framework/manifests';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest, staffManifest, voidManifest } from './manifest';

interface SavingScreen {
  manifest: AppManifest;
  app: string;
  user: string;
  caid?: string;
  /** Fills in the form, but doesn't send it. */
  prepare(): Promise<unknown>;
  /** The name of the button that saves. */
  send: string;
  /** True if a dialog asks for confirmation first. Its button has the same name. */
  needsConfirmation?: boolean;
  /** Part of the address that the request is sent to. */
  address: string;
  /** Text that appears once it is saved. */
  done: string;
}

const screens: Record<string, SavingScreen> = {
  'a pay rate': {
    manifest,
    app: 'MissingPayrateRemediationApp',
    user: 'group',
    caid: 'A10122',
    prepare: () => page.getByRole('textbox', { name: 'Pay rate in dollars' }).fill('21.50'),
    send: 'Save pay rate',
    address: 'savePayRate',
    done: 'All pay rates are entered',
  },
  'a bank change': {
    manifest,
    app: 'OutstandingApprovalsRemediationApp',
    user: 'group',
    caid: 'A10122',
    prepare: async () => undefined,
    send: 'Approve',
    address: 'approveDirectDeposit',
    done: 'All bank changes are reviewed',
  },
  'a payment': {
    manifest,
    app: 'MakeAPaymentApp',
    user: 'admin',
    caid: 'A10088',
    async prepare() {
      await page.getByText('Another account').click();
      await page.getByLabelText('Routing number').fill('021000021');
      await page.getByLabelText('Account number').fill('12345678');
    },
    send: 'Pay $486.20',
    needsConfirmation: true,
    address: '/invoicepayment',
    done: 'Finch Street Catering (0088 1720)',
  },
  'a document': {
    manifest,
    app: 'MakeAPaymentApp',
    user: 'admin',
    caid: 'A10088',
    async prepare() {
      await button('Send proof of account').click();
      await page.getByLabelText('Document').upload(new File(['A voided check'], 'proof.pdf'));
    },
    send: 'Send',
    address: 'uploaddocument',
    done: 'Proof of account: proof.pdf',
  },
  'a voided check': {
    manifest: voidManifest,
    app: 'VoidCheckStubApp',
    user: 'admin',
    async prepare() {
      await page.getByTestId('vandrel.app.voidCheck.payee').click();
      await page.getByRole('searchbox').fill('Alvarez');
      await page.getByRole('radio', { name: 'Alvarez' }).click();
      await page.getByRole('radio', { name: 'Direct deposit' }).first().click();
      await page.getByLabelText('Why are you voiding it?').selectOptions('Something else');
      await page.getByRole('checkbox').click();
    },
    send: 'Void this check',
    address: '/processedchecks/void',
    done: 'The direct deposit is voided',
  },
  'a saved filter': {
    manifest: staffManifest,
    app: 'PAYROLL_STATUS_MANAGER',
    user: 'staff',
    async prepare() {
      await button('Save as new').click();
      await page.getByLabelText('Name').fill('Mine');
    },
    send: 'Save filter',
    address: '/savedfilters',
    done: 'The filter is saved.',
  },
};

/** Responses after which nothing is saved. */
const failures = [
  { body: '<!doctype html><title>Sign in</title>' },
  { body: {} },
  { refusal: 'Not now.' },
];

test.each(Object.entries(screens))(
  '%s never counts as saved before it is; nothing typed is lost',
  async (_what, screen) => {
    const { conditions, bodiesSentTo } = await openApplication(
      screen.manifest,
      screen.app,
      screen.user,
      { caid: screen.caid },
    );
    await screen.prepare();
    const send = async () => {
      await button(screen.send).first().click();
      if (!screen.needsConfirmation) return;
      await expect.poll(() => button(screen.send).all().length).toBe(2);
      await button(screen.send).last().click();
    };
    for (const [index, failure] of failures.entries()) {
      conditions.add({ address: screen.address, method: 'POST', times: 1, ...failure });
      await send();
      await expect.poll(() => bodiesSentTo(screen.address).length).toBe(index + 1);
      await expect.poll(() => document.querySelector('zrt-notification')?.textContent).toBeTruthy();
      await expect.element(page.getByText(screen.done)).not.toBeInTheDocument();
    }
    await send();
    await expect.element(page.getByText(screen.done)).toBeVisible();
  },
);
