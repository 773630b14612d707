import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { ClientEntitlementsService } from '../entitlements/entitlements';
import { draw } from '../fixtures/fixtures';
import { ClientSelectionItem } from '../global-state/global-state';
import { inject } from '../injector/injector';
import { PlaceContext } from '../place/place';
import { loadRights, maskNumbers, useRights } from './rights';

const table = { pay: 'V1_PAY', bank: ['V1_PAY', 'V1_BANK'] };
const entitlements = {
  A1: {
    components: {
      V1_PAY: { visible: true, enableFull: true },
      V1_BANK: { visible: true, partialMask: true },
      V1_TAX: { visible: false },
    },
  },
};
const bakery = new ClientSelectionItem({
  displayId: 'A1',
  displayName: 'Bakery',
  clientPlatforms: [{ platform: 'QEL-SSO', caid: 'A1', clientId: '1' }],
  configurations: [],
  securityRoles: [],
});

test('Access is denied until the rights have loaded, and a failed load is retried', async () => {
  const service = inject(ClientEntitlementsService);
  service.source = vi.fn();
  service.setEntitlementsFailed(new Error('No answer'));
  function Pay() {
    const { pay, bank } = useRights(table);
    return (
      <p>{`pay ${pay.isMasked ? 'hidden' : 'shown'}, bank ${bank.isMasked ? 'hidden' : 'shown'}`}</p>
    );
  }
  draw(
    <PlaceContext value={{ id: 'PAY', company: bakery }}>
      <Pay />
    </PlaceContext>,
  );
  await expect.element(page.getByText('pay hidden, bank hidden')).toBeVisible();
  const known = loadRights('A1', table);
  expect(service.source).toHaveBeenCalledOnce();
  service.setComponentPermissions(entitlements);
  await expect.element(page.getByText('pay shown, bank hidden')).toBeVisible();
  expect(await known).toMatchObject({
    pay: { isEnabled: true, isMasked: false },
    bank: { isEnabled: false, partialMask: true },
  });
  expect((await loadRights('B2', table)).pay).toMatchObject({
    visible: false,
    isEnabled: false,
    isMasked: true,
  });
  expect((await loadRights('A1', { tax: 'V1_TAX' })).tax).toMatchObject({
    masked: false,
    isMasked: true,
  });
});

test.each([
  [{ visible: true }, ['Bank 700012345184, 100%', '•••• 5184', '123-45-6789']],
  [
    { visible: true, masked: true, partialMask: true },
    ['Bank ••••••••5184, 100%', '•••• 5184', '•••-••-6789'],
  ],
  [{ visible: true, masked: true }, ['Bank ••••••, 100%', '••••••', '••••••']],
  [{ visible: false }, ['Bank ••••••, 100%', '••••••', '••••••']],
])('With the right %j, the numbers in a text are shown as %j', async (right, shown) => {
  inject(ClientEntitlementsService).setComponentPermissions({
    A1: { components: { V1_BANK: right } },
  });
  const { bank } = await loadRights('A1', { bank: 'V1_BANK' });
  expect(
    ['Bank 700012345184, 100%', '•••• 5184', '123-45-6789'].map((text) => maskNumbers(text, bank)),
  ).toEqual(shown);
});
