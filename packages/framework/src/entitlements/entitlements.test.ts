import { expect, test } from 'vitest';
import { ClientEntitlementsService } from './entitlements';

const closed = { visible: false, enabled: false, enableFull: false, masked: true, partialMask: true };

test('everything is closed until the entitlements are there, and for what they do not name', async () => {
  const service = new ClientEntitlementsService();
  const security = service.getFormSecurity('A1');
  expect(security.getCompPerms('V1_PAY')).toEqual(closed);
  expect(security.getAccessGroupInfo()).toEqual({ hasAccessGroups: true });

  service.setComponentPermissions({
    A1: { components: { V1_PAY: { visible: true, enabled: true }, V1_RATE: { visible: true, masked: true } }, hasAccessGroups: false },
  });
  await service.waitForEntitlements();
  expect(security.getCompPerms('V1_PAY')).toEqual({ visible: true, enabled: true, enableFull: false, masked: false, partialMask: false });
  expect(security.getCompPerms(['V1_PAY', 'V1_RATE'])).toEqual({ ...closed, visible: true, partialMask: false });
  expect(security.getAccessGroupInfo()).toEqual({ hasAccessGroups: false });
  for (const code of ['V1_NONE', 'constructor', []]) expect(security.getCompPerms(code)).toEqual(closed);
  expect(service.getFormSecurity('B2').getCompPerms('V1_PAY')).toEqual(closed);
});

test('a failure reaches those who wait, now and later', async () => {
  const service = new ClientEntitlementsService();
  const waiting = service.waitForEntitlements();
  service.setEntitlementsFailed(new Error('No answer'));
  await expect(waiting).rejects.toThrow('No answer');
  await expect(service.getFormSecurity('A1').getComponentPermissions('V1_PAY')).rejects.toThrow('No answer');
});
