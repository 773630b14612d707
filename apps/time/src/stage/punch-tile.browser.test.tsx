import { provide } from '@vandrel/framework/injector';
import { lazyScreen as screen } from '@vandrel/framework/manifests';
import { FeatureSwitchService } from '@vandrel/framework/switches';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { timeAccount } from '@vandrel/time/account';
import { missingPunchBeta } from '@vandrel/time/codes';
import { loadMissingPunches } from '@vandrel/time/insights';
import { sendNotice } from '@vandrel/time/notices';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';
import { PunchTile } from './punch-tile';

test('With the feature enabled, the dashboard shows a missing punch until the employee adds it', async () => {
  const switches: string[] = [];
  provide(FeatureSwitchService, { isActive: (name) => switches.includes(name) });
  const alone = { ...manifest, applications: { punchWidgetTile: screen(async () => PunchTile) } };
  const { world, fetch } = await openApplication(alone, 'punchWidgetTile', 'employee');
  const insightRequests = () =>
    fetch.mock.calls.filter(([address]) => `${address}`.includes('/insights'));
  await expect.element(button('Clock in')).toBeVisible();
  world.setClock('2026-03-12T15:00:00-04:00');
  sendNotice('EMPLOYEE_HAS_PUNCHED', undefined);
  expect(await loadMissingPunches('A10071')).toEqual([]);
  expect(insightRequests()).toEqual([]);

  switches.push(missingPunchBeta.overrideSwitch);
  sendNotice('EMPLOYEE_HAS_PUNCHED', undefined);
  const missingPunchMessage = page.getByText('You’re missing a punch on');
  await expect.element(missingPunchMessage).toBeVisible();
  const [, request] = insightRequests()[0]!;
  const headers = new Headers(request!.headers);
  expect(headers.get('X-vndl-kvx-enabled-features')).toBe('KVX_PUNCH_BETA_ELIG');

  const [insight] = await loadMissingPunches('A10071');
  const punch = {
    TransactionLocalDateTime: `${insight!.date}T13:00:00`,
    TransactionType: '3',
    EmployeeNote: '',
  };
  await timeAccount().call('EMPLOYEE.PUNCH.ADD_MISSING_PUNCH', { MissingPunches: [punch] });
  sendNotice('EMPLOYEE_HAS_PUNCHED', undefined);
  await expect.element(missingPunchMessage).not.toBeInTheDocument();
});
