import type { PackageOverride } from '@vandrel/company/records';
import { today } from '@vandrel/core/day';
import { inject } from '@vandrel/framework/injector';
import { signIn } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { deliveryOf } from './delivery-form';
import { PackageService } from './package-service';

/** The checks of the bakery, which already go elsewhere for one payroll. */
async function checks() {
  const visitor = signIn('admin');
  const company = visitor.user.clients[0]!;
  const service = inject(PackageService);
  const of = (await service.packages(company)).find(({ deliveryPackageName }) => deliveryPackageName === 'Checks and reports')!;
  const payDates = await service.payDates(company);
  const overrides = () => service.overrides(company, today());
  const before = (await overrides()).filter(({ deliveryPackageId }) => deliveryPackageId === of.deliveryPackageId);
  const save = (chosen: typeof payDates, entries: readonly PackageOverride[], attention: string) =>
    service.override(company, {
      of: entries[0] ?? of,
      items: [],
      before: entries,
      delivery: { ...deliveryOf(of), attention, dates: [] },
      payDates: chosen,
      asOf: today(),
    });
  return { ...visitor, of, payDates, overrides, before, save };
}
const said = (texts: readonly string[]) => ({ messageGroup: { messages: texts.map((text) => expect.objectContaining({ text })) } });
/** The service may give what it has restored another number. */
const sent = (all: readonly PackageOverride[]) =>
  all
    .map(({ deliveryPackageId, payPeriodId, deliveryAddress }) => `${payPeriodId} ${deliveryPackageId} ${deliveryAddress.locAttnTo}`)
    .sort();

test('a changed delivery whose answer is lost stands as before, as do those of other packages', async () => {
  const { payDates, overrides, before, save, loseNextAnswer } = await checks();
  const all = sent(await overrides());
  loseNextAnswer('/12/overrides');
  await expect(save(payDates, before, 'The shop')).rejects.toMatchObject(said(['company.packages.takenBack']));
  expect(sent(await overrides())).toEqual(all);

  await save(payDates, before, 'The shop');
  const own = (await overrides()).filter(({ deliveryPackageId }) => deliveryPackageId === before[0]!.deliveryPackageId);
  expect(own.map(({ deliveryAddress }) => deliveryAddress.locAttnTo)).toEqual(payDates.map(() => 'The shop'));
  // Left out of the choice, a check date is as always again.
  await save(payDates.slice(0, 1), own, 'The shop');
  expect((await overrides()).filter(({ deliveryPackageId }) => deliveryPackageId === own[0]!.deliveryPackageId)).toHaveLength(1);
});

test('what a colleague has just sent elsewhere is not sent anywhere else', async () => {
  const { payDates, overrides, before, save, sent: posted } = await checks();
  const taken = payDates.filter(({ payPeriodId }) => before.some((one) => one.payPeriodId === payPeriodId));
  const all = await overrides();
  await expect(save(taken, [], 'The shop')).rejects.toMatchObject(said(['company.packages.taken']));
  expect([await overrides(), posted('/12/overrides')]).toEqual([all, []]);
});
