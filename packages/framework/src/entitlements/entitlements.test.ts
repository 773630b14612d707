import { expect, test } from 'vitest';
import { ClientEntitlementsService } from './entitlements';

const closed = {
  visible: false,
  enabled: false,
  enableFull: false,
  masked: true,
  partialMask: true,
};

test('Denies access until the entitlements have loaded, and to anything that they don’t list', async () => {
  const service = new ClientEntitlementsService();
  const security = service.getFormSecurity('A1');
  expect(security.getCompPerms('V1_PAY')).toEqual(closed);
  expect(security.getAccessGroupInfo()).toEqual({ hasAccessGroups: true });

  service.setComponentPermissions({
    A1: {
      components: {
        V1_PAY: { visible: true, enabled: true },
        V1_RATE: { visible: true, masked: true },
      },
      hasAccessGroups: false,
    },
  });
  await service.waitForEntitlements();
  expect(security.getCompPerms('V1_PAY')).toEqual({
    visible: true,
    enabled: true,
    enableFull: false,
    masked: false,
    partialMask: false,
  });
  expect(security.getCompPerms(['V1_PAY', 'V1_RATE'])).toEqual({
    ...closed,
    visible: true,
    partialMask: false,
  });
  expect(security.getAccessGroupInfo()).toEqual({ hasAccessGroups: false });
  for (const code of ['V1_NONE', 'constructor', []])
    expect(security.getCompPerms(code)).toEqual(closed);
  expect(service.getFormSecurity('B2').getCompPerms('V1_PAY')).toEqual(closed);
});

const permissions = { visible: true, enabled: 'false' };
const attributes = (members: object) => ({
  ns: 'Entitlements',
  attrs: Object.entries(members).map(([name, value]) => ({ name, value })),
});
test.each<[string, unknown]>([
  ['by company', { A1: { components: { V1_PAY: permissions } } }],
  [
    'as attributes',
    attributes({ A1: attributes({ components: attributes({ V1_PAY: attributes(permissions) }) }) }),
  ],
  ['in an envelope', { content: { A1: { components: { V1_PAY: permissions } } }, messages: [] }],
  ['beside a company without any data', { A1: { components: { V1_PAY: permissions } }, B2: null }],
  ['as a list', [{ caid: 'A1', components: { V1_PAY: permissions } }]],
  ['as lists', [{ caid: 'A1', components: [{ code: 'V1_PAY', ...permissions }] }]],
])('Reads entitlements %s', (_, data) => {
  const service = new ClientEntitlementsService();
  service.setComponentPermissions(data);
  expect(service.getFormSecurity('A1').getCompPerms('V1_PAY')).toEqual({
    ...closed,
    visible: true,
    masked: false,
    partialMask: false,
  });
});

test('Entitlements in an unknown format cause an error instead of denied access', () => {
  const read = (data: unknown) => () =>
    new ClientEntitlementsService().setComponentPermissions(data);
  for (const strange of [null, '<h1>Sign in</h1>', { A1: ['V1_PAY'] }, [{ company: 'A1' }]])
    expect(read(strange)).toThrow();
  expect(read({})).not.toThrow();
});

test('If the entitlements fail to load, pending and later calls reject', async () => {
  const service = new ClientEntitlementsService();
  const waiting = service.waitForEntitlements();
  service.setEntitlementsFailed(new Error('No answer'));
  await expect(waiting).rejects.toThrow('No answer');
  await expect(service.getFormSecurity('A1').getComponentPermissions('V1_PAY')).rejects.toThrow(
    'No answer',
  );
});
