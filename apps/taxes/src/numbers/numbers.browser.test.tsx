import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';
import { taxApps } from '../shared/codes';

test('A failed reminder shows an error, and can be sent again', async () => {
  const { conditions, bodiesSentTo } = await openApplication(manifest, taxApps.numbers);
  const remind = async () => {
    await button('Remind Hana Quispe').click();
    await expect.element(page.getByText('Remind Hana Quispe?')).toBeVisible();
    await button('Remind').last().click();
  };
  conditions.add({ address: '/numberReminder', body: {}, times: 1 });
  await remind();
  await expect.element(page.getByText('We couldn’t remind Hana Quispe')).toBeVisible();
  await button('Close').last().click();
  await remind();
  await expect.element(page.getByText('We’ve reminded Hana Quispe.')).toBeVisible();
  await expect.element(page.getByText('Reminded', { exact: true })).toBeVisible();
  expect(bodiesSentTo('/numberReminder')).toEqual([{ isOn: true }, { isOn: true }]);
});

test('An employee whom a colleague has already reminded isn’t reminded again', async () => {
  const { world, bodiesSentTo } = await openApplication(manifest, taxApps.numbers);
  await button('Remind Hana Quispe').click();
  const { workers } = world.book('taxes', 'A10071');
  workers.remind(workers.find(workers.withoutNumber[0]!.employeeId!)!);
  await button('Remind').last().click();
  await expect.element(page.getByText('We’ve reminded Hana Quispe.')).toBeVisible();
  expect(bodiesSentTo('/numberReminder')).toEqual([]);
});
