import type { PackageOverride } from '@vandrel/company/records';
import { today } from '@vandrel/core/day';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { deliveryFormOf } from './delivery-form';
import { packageService } from './package-service';

/** Loads the package with the bakery's checks. It already has an override for one payroll. */
async function checks() {
  const visitor = signInToSandbox('admin');
  const company = visitor.user.clients[0]!;
  const packages = await packageService.packages(company);
  const deliveryPackage = packages.find(
    ({ deliveryPackageName }) => deliveryPackageName === 'Checks and reports',
  )!;
  const payDates = await packageService.payDates(company);
  const overrides = () => packageService.overrides(company, today());
  /** Returns the overrides of this package only. */
  const ownOverrides = async () => {
    const all = await overrides();
    return all.filter((one) => one.deliveryPackageId === deliveryPackage.deliveryPackageId);
  };
  const overridesBefore = await ownOverrides();
  const save = (chosen: typeof payDates, entries: readonly PackageOverride[], attention: string) =>
    packageService.override(company, {
      deliveryPackage: entries[0] ?? deliveryPackage,
      items: [],
      overridesBefore: entries,
      delivery: { ...deliveryFormOf(deliveryPackage), attention, dates: [] },
      payDates: chosen,
      asOf: today(),
    });
  return {
    ...visitor,
    company,
    deliveryPackage,
    payDates,
    overrides,
    ownOverrides,
    overridesBefore,
    save,
  };
}
const errorWith = (text: string) => ({
  messageGroup: { messages: [expect.objectContaining({ text })] },
});
/** Leaves out the ids, because the service may assign new ones when it restores an override. */
function summaryOf(overrides: readonly PackageOverride[]): string[] {
  const texts = overrides.map(
    ({ deliveryPackageId, payPeriodId, deliveryAddress }) =>
      `${payPeriodId} ${deliveryPackageId} ${deliveryAddress.locAttnTo}`,
  );
  return texts.sort();
}

test('A one-time delivery change is reverted if its response is lost, and other packages stay the same', async () => {
  const { payDates, overrides, ownOverrides, overridesBefore, save, loseNextAnswer } =
    await checks();
  const all = summaryOf(await overrides());
  loseNextAnswer('/12/overrides');
  await expect(save(payDates, overridesBefore, 'The shop')).rejects.toMatchObject(
    errorWith('company.packages.takenBack'),
  );
  expect(summaryOf(await overrides())).toEqual(all);

  await save(payDates, overridesBefore, 'The shop');
  const changed = await ownOverrides();
  expect(changed.map(({ deliveryAddress }) => deliveryAddress.locAttnTo)).toEqual(
    payDates.map(() => 'The shop'),
  );
  // A check date that is no longer chosen gets the default delivery again.
  await save(payDates.slice(0, 1), changed, 'The shop');
  expect(await ownOverrides()).toHaveLength(1);
});

test('A one-time delivery change can be removed even if the response is lost', async () => {
  const { company, overridesBefore, overrides, loseNextAnswer } = await checks();
  const all = await overrides();
  loseNextAnswer('/12/overrides');
  await packageService.removeOverride(company, overridesBefore, today());
  expect(await overrides()).toHaveLength(all.length - overridesBefore.length);
});

test('A warning says that a one-time change may still apply if it couldn’t be reverted', async () => {
  const { payDates, save, loseNextAnswer, alter } = await checks();
  alter('/overrides?', ({ content: [{ packageOverrides }] }) => {
    for (const { deliveryAddress } of packageOverrides)
      deliveryAddress.locAttnTo = deliveryAddress.locAttnTo.toUpperCase();
  });
  loseNextAnswer('/12/overrides');
  await expect(save(payDates.slice(0, 1), [], 'The shop')).rejects.toMatchObject(
    errorWith('company.packages.notTakenBack'),
  );
});

test('A colleague’s one-time delivery change isn’t overwritten', async () => {
  const { payDates, overrides, overridesBefore, save, bodiesSentTo } = await checks();
  const takenDates = payDates.filter((day) =>
    overridesBefore.some(({ checkDate }) => checkDate === day),
  );
  const all = await overrides();
  await expect(save(takenDates, [], 'The shop')).rejects.toMatchObject(
    errorWith('company.packages.taken'),
  );
  expect(await overrides()).toEqual(all);
  expect(bodiesSentTo('/12/overrides')).toEqual([]);
  // A colleague's change is kept, too, if it was made after the user opened the drawer.
  await save(takenDates, overridesBefore, 'A colleague');
  await expect(save(takenDates, overridesBefore, 'The shop')).rejects.toMatchObject(
    errorWith('company.packages.taken'),
  );
});

test('A one-time change keeps the delivery method and uses a company address if the service omits them', async () => {
  const { company, deliveryPackage, ownOverrides, payDates, overridesBefore, bodiesSentTo, alter } =
    await checks();
  const { deliveryPackageId } = deliveryPackage;
  await packageService.removeOverride(company, overridesBefore, today());
  alter('/clientaccountaddresses', ({ content }) => {
    for (const { clientPostalAddress } of content) clientPostalAddress.postalAddressId = 0;
  });
  alter('/deliverypackages?', ({ content: [{ deliveryPackages }] }) => {
    for (const one of deliveryPackages) {
      const { deliveryMethodName, deliveryMethodType } = one;
      Object.assign(one, {
        deliveryMethodName: null,
        deliveryMethodCode: null,
        deliveryInstruction: null,
        dpsDmId: null,
      });
      one.deliveryAddress = null;
      one.deliveryMethods = [{ deliveryMethodName, deliveryMethodType }];
    }
  });
  const packages = await packageService.packages(company);
  const listed = packages.find((one) => one.deliveryPackageId === deliveryPackageId)!;
  const [shop] = await packageService.addresses(company, '');
  const to = { postalAddressId: 0, accountAddressId: shop!.id, address: shop!.clientPostalAddress };
  const delivery = { ...deliveryFormOf(listed), to, dates: [] };
  await packageService.override(company, {
    deliveryPackage: listed,
    items: [],
    overridesBefore: [],
    delivery,
    payDates: payDates.slice(0, 1),
    asOf: today(),
  });
  expect(bodiesSentTo('/12/overrides')).toHaveLength(1);
  const [override] = await ownOverrides();
  expect(override!.deliveryMethodCode).toEqual(deliveryPackage.deliveryMethodCode);
  expect(override!.deliveryAddress.postalAddress!.entUuid).toEqual(shop!.id);
});

test('Each package shows its own contents, even if those of the package before are missing', async () => {
  const { company, alter } = await checks();
  const packages = await packageService.packages(company);
  const [first, second] = packages.map(({ deliveryPackageId }) => deliveryPackageId);
  const contentsBefore = await packageService.contents(company, packages);
  alter('/contents?', (answers) => answers.splice(0, 1, null));
  const contentsNow = await packageService.contents(company, packages);
  expect(contentsNow.get(first!)).toBe(undefined);
  expect(contentsNow.get(second!)).toEqual(contentsBefore.get(second!));
});

test('A package that is only online for a payroll can still be sent to an address', async () => {
  const { overridesBefore, save, bodiesSentTo, alter } = await checks();
  alter('/overrides?', ({ content: [{ packageOverrides }] }) => {
    for (const one of packageOverrides) one.deliveryMethodCode = 'ONLINE';
  });
  const payDates = overridesBefore.map(({ checkDate }) => checkDate);
  // The sandbox refuses this, because it has no online delivery. The test only checks that the
  // request was sent.
  await expect(save(payDates, [], 'The shop')).rejects.toThrow();
  expect(bodiesSentTo('/12/overrides')).toHaveLength(1);
});

test('Two users can change different delivery details of a package at the same time', async () => {
  const { company, deliveryPackage } = await checks();
  const form = { ...deliveryFormOf(deliveryPackage), dates: [] };
  await packageService.change(company, deliveryPackage, { ...form, attention: 'The shop' });
  await packageService.change(company, deliveryPackage, { ...form, instruction: 'Ring once' });
  const packages = await packageService.packages(company);
  const stored = packages.find(
    ({ deliveryPackageId }) => deliveryPackageId === deliveryPackage.deliveryPackageId,
  )!;
  expect(deliveryFormOf(stored)).toEqual({
    ...deliveryFormOf(deliveryPackage),
    attention: 'The shop',
    instruction: 'Ring once',
  });
});

test('Deliveries for two payrolls with the same check date are changed and reverted together', async () => {
  const { world, company, overrides, save, loseNextAnswer } = await checks();
  const { payPeriods } = world.book('payroll', company.caid);
  const [first, second] = payPeriods.filter(
    ({ payPeriodStatusType }) => payPeriodStatusType.id === 'INITIAL',
  );
  second!.checkDate = first!.checkDate;
  const all = summaryOf(await overrides());
  const [sharedDate] = await packageService.payDates(company);
  loseNextAnswer('/12/overrides');
  await expect(save([sharedDate!], [], 'The shop')).rejects.toMatchObject(
    errorWith('company.packages.takenBack'),
  );
  expect(summaryOf(await overrides())).toEqual(all);
  await save([sharedDate!], [], 'The shop');
  expect(await overrides()).toHaveLength(all.length + 2);
});
