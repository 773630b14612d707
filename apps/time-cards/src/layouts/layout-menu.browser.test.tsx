import { useController } from '@vandrel/framework/controller';
import { page as screen } from '@vandrel/framework/manifests';
import { openApplication } from '@vandrel/sandbox/screen-for-tests';
import { timeAccount } from '@vandrel/time/account';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';
import { LayoutMenu } from './layout-menu';
import { Layouts } from './layouts';

const button = (name: string | RegExp) => page.getByRole('button', { name });

test('a layout becomes the one that its user begins with, once the service has kept it', async () => {
  class Summary {
    readonly layouts = new Layouts(timeAccount());
    connect = () => void this.layouts.load();
  }
  const Screen = () => <LayoutMenu layouts={useController(() => new Summary()).layouts} />;
  const { conditions } = await openApplication({ ...manifest, applications: { SUMMARY: screen(async () => Screen) } }, 'SUMMARY');
  await button('Columns: Standard').click();
  await expect.element(button(/Standard.*Default.*shown now/)).toBeVisible();
  await button('Overtime').click();
  await button('Columns: Overtime').click();
  conditions.add({ address: 'SET_DEFAULT_LAYOUT', status: 500, times: 1 });
  await button('Make this my default').click();
  await expect.element(page.getByRole('alert')).toBeVisible();
  await button('Make this my default').click();
  await expect.element(button(/Overtime.*Default.*shown now/)).toBeVisible();

  const next = new Layouts(timeAccount());
  await next.load();
  expect(next.current).toBe(2);
});
