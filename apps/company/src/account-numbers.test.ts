import { ClientEntitlementsService } from '@vandrel/framework/entitlements';
import { inject } from '@vandrel/framework/injector';
import { signIn } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { requestsOf } from './approvals/requests/requests';
import { accountsOf } from './products/accounts';

const caid = 'A10071';

test.each([undefined, { visible: false }, { visible: true, masked: true }])(
  'with the right %j to account numbers nobody reads one',
  async (right) => {
    signIn('admin');
    const told = async () => JSON.stringify([await accountsOf(caid), (await requestsOf(caid, 'current')).map(({ changes }) => changes)]);
    expect(await told()).toMatch(/•••• 8862.*•••• 5184/);
    const components = { V1_COMPANY_BANK_ACCOUNT_NUMBERS: right, V1_WORKER_BANK_ACCOUNT_NUMBERS: right };
    inject(ClientEntitlementsService).setComponentPermissions({ [caid]: { components } });
    expect(await told()).not.toMatch(/• ?\d{4}/);
  },
);
