import { signIn } from '@vandrel/sandbox/for-tests';
import { openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { bakery } from '../companies-for-tests';
import { manifest } from '../manifest';

test('payroll opens with the payroll that another application names, and leads from there to all of them', async () => {
  const { world } = signIn('admin');
  const { payPeriods } = world.book('payroll', world.company(bakery.caid)!);
  const { primaryId } = payPeriods.find((one) => one.payPeriodStatusType.id === 'INITIAL')!;
  await openApplication(manifest, 'PAYROLL_HTML', 'admin', bakery.caid, { payPeriod: { primaryId } });
  const title = page.getByRole('heading', { level: 1 });
  await expect.element(title).toHaveTextContent(/^Payroll for /);
  await page.getByText('All payrolls').click();
  await expect.element(title).toHaveTextContent(/^Payroll$/);
});
