import { funding } from '@vandrel/company/products';
import { ClientEntitlementsService } from '@vandrel/framework/entitlements';
import { inject } from '@vandrel/framework/injector';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { loadRequests } from './approvals/requests/requests';

const caid = 'A10071';

test.each([undefined, { visible: false }, { visible: true, masked: true }])(
  'With the right %j to account numbers, the user sees not even their last digits',
  async (right) => {
    signInToSandbox('admin');
    const shownAccounts = async () => {
      const accounts = await funding.accounts({ caid });
      const requests = await loadRequests(caid, 'current');
      return JSON.stringify([accounts, requests.map(({ changes }) => changes)]);
    };
    expect(await shownAccounts()).toMatch(/•••• 8862.*•••• 5184/);
    const components = {
      V1_COMPANY_BANK_ACCOUNT_NUMBERS: right,
      V1_WORKER_BANK_ACCOUNT_NUMBERS: right,
    };
    inject(ClientEntitlementsService).setComponentPermissions({ [caid]: { components } });
    expect(await shownAccounts()).not.toMatch(/• ?\d{4}/);
  },
);

test.each([
  [{ visible: true }, ['123-45-6789', 'October 26, 1990']],
  [{ visible: true, masked: true, partialMask: true }, ['•••-••-6789', null]],
  [undefined, [null, null]],
])(
  'With the right %j to personal data, a change request shows the values %j',
  async (right, shownValues) => {
    const { alter } = signInToSandbox('admin');
    const changes = ['123-45-6789', 'October 26, 1990'].map((after) => ({
      name: 'Personal',
      after,
      securityGuid: 'PERSONAL',
    }));
    alter('/requests', ({ content }) => Object.assign(content[0], { changes }));
    const components = right ? { PERSONAL: right } : {};
    inject(ClientEntitlementsService).setComponentPermissions({ [caid]: { components } });
    const [request] = await loadRequests(caid, 'current');
    expect(request!.changes!.map(({ after }) => after)).toEqual(shownValues);
  },
);
