import { lazyScreen as screen } from '@vandrel/framework/manifests';
import { openApplication } from '@vandrel/sandbox/screen-for-tests';
import { timeAccount } from '@vandrel/time/account';
import { shownRequest } from '@vandrel/time/time-off';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';
import { Balances } from './balances';
import type { TimeOffData } from './own-time-off';

test('The balance reserves hours for pending days from today and for approved days from tomorrow', async () => {
  const days = [
    ['2026-03-03', 'Requested'],
    ['2026-03-04', 'Requested'],
    ['2026-03-04', 'Approved'],
    ['2026-03-05', 'Approved'],
  ];
  const requests = days.map(([day, StatusType]) =>
    shownRequest({
      PayTypeID: 1,
      StatusType: StatusType!,
      DurationPerDaySecs: 8 * 3600,
      GetTimeOffRequestDetails: [{ StartDateTime: `${day}T09:00:00` }],
    } as Parameters<typeof shownRequest>[0]),
  );
  const policy = {
    TimeOffPolicyDetails: [{ PayTypeID: 1, TimeOffBalance: { AvailableSecs: 40 * 3600 } }],
    NoOfDecimalPlacesToDisplay: 2,
  };
  const timeOffData = { policy, requests, today: '2026-03-04' } as unknown as TimeOffData;
  const Shown = () => <Balances account={timeAccount()} timeOffData={timeOffData} />;
  await openApplication(
    { ...manifest, applications: { TAHTML_EMP: screen(async () => Shown) } },
    'TAHTML_EMP',
    'employee',
  );
  await expect.element(page.getByText('Requested or approved')).toBeVisible();
  expect(page.getByRole('definition').element().textContent).toMatch(/^16\b/);
});
