import { funding } from '@vandrel/company/products';
import { ClientEntitlementsService } from '@vandrel/framework/entitlements';
import { inject } from '@vandrel/framework/injector';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { requestsOf } from './approvals/requests/requests';

const caid = 'A10071';

test.each([undefined, { visible: false }, { visible: true, masked: true }])(
  'with the right %j to account numbers nobody reads one',
  async (right) => {
    signInToSandbox('admin');
    const told = async () =>
      JSON.stringify([
        await funding.accounts({ caid }),
        (await requestsOf(caid, 'current')).map(({ changes }) => changes),
      ]);
    expect(await told()).toMatch(/•••• 8862.*•••• 5184/);
    const components = {
      V1_COMPANY_BANK_ACCOUNT_NUMBERS: right,
      V1_WORKER_BANK_ACCOUNT_NUMBERS: right,
    };
    inject(ClientEntitlementsService).setComponentPermissions({ [caid]: { components } });
    expect(await told()).not.toMatch(/• ?\d{4}/);
  },
);

test.each([
  [{ visible: true }, ['123-45-6789', 'October 26, 1990']],
  [{ visible: true, masked: true, partialMask: true }, ['•••-••-6789', null]],
  [undefined, [null, null]],
])(
  'With the right %j to personal data, a change request shows the values %j',
  async (right, told) => {
    const { alter } = signInToSandbox('admin');
    const changes = ['123-45-6789', 'October 26, 1990'].map((after) => ({
      name: 'Personal',
      after,
      securityGuid: 'PERSONAL',
    }));
    alter('/requests', ({ content }) => Object.assign(content[0], { changes }));
    const components = right ? { PERSONAL: right } : {};
    inject(ClientEntitlementsService).setComponentPermissions({ [caid]: { components } });
    const [request] = await requestsOf(caid, 'current');
    expect(request!.changes!.map(({ after }) => after)).toEqual(told);
  },
);
