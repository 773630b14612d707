import { lazyScreen as screen } from '@vandrel/framework/manifests';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { timeAccount } from '@vandrel/time/account';
import type { TimeOffPolicyData } from '@vandrel/time/time-off';
import { range } from 'es-toolkit';
import { useState } from 'react';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';
import { AccrualHistory } from './accrual-history';

const policy = {
  TimeOffPolicyDetails: ['Vacation', 'Sick time'].map((PayTypeName, PayTypeID) => ({
    PayTypeID,
    PayType: { PayTypeName },
  })),
} as unknown as TimeOffPolicyData;

function HistoryWithTypeChoice() {
  const [type, setType] = useState('');
  return (
    <AccrualHistory account={timeAccount()} policy={policy} type={type} onTypeChange={setType} />
  );
}

test('Several balance adjustments on the same day stay on one page', async () => {
  const { conditions } = await openApplication(
    { ...manifest, applications: { TAHTML_EMP: screen(async () => HistoryWithTypeChoice) } },
    'TAHTML_EMP',
    'employee',
  );
  const adjustments = [10, 8, 10].map((hours) => ({
    ActionType: 'ADJUSTMENT',
    ApplyToDateTime: '2026-03-02T00:00:00',
    AvailableSecs: hours * 3600,
  }));
  const accruals = range(10, 28).map((day) => ({
    ActionType: 'ACCRUAL',
    ApplyToDateTime: `2026-02-${day}T00:00:00`,
    AvailableSecs: 3600,
  }));
  conditions.add({
    address: 'GET_TIME_OFF_ACCRUAL_DETAILS',
    body: { value: [...adjustments, ...accruals] },
  });
  await page.getByLabelText('Type').selectOptions('Vacation');
  await expect.element(page.getByText('Adjusted').nth(2)).toBeVisible();
  await button('next page').click();
  await expect.element(page.getByText('Feb 27, 2026')).toBeVisible();
  expect(page.getByText('Adjusted').elements()).toEqual([]);
});
