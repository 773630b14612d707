import type { ClientAccount } from '@vandrel/company/client';
import { companyService } from '@vandrel/company/client';
import { isElectronic } from '@vandrel/company/delivery';
import type {
  DeliveryItem,
  DeliveryPackage,
  NewPackageOverride,
  PackageOverride,
} from '@vandrel/company/records';
import type { Day } from '@vandrel/core/day';
import { DataError, type PortalError, ValidationError } from '@vandrel/framework/errors';
import { dates } from '@vandrel/framework/kit/dates';
import { type AnyMessage, VandrelMessage } from '@vandrel/framework/messages';
import { Tracker } from '@vandrel/framework/tracking';
import { groupBy, isEqual, partition, uniq } from 'es-toolkit';
import type { Key } from '../texts/en';
import {
  type DeliveryForm,
  deliveryFormOf,
  destinationOf,
  goesTo,
  instructionFor,
  isShippedByCarrier,
  methodOf,
  withPackageDefaults,
} from './delivery-form';

export interface OverrideChange {
  account: ClientAccount;
  productCode: string;
  /** Exceptions are loaded from this day on, to find the changes of colleagues. */
  asOf: Day;
  /** The package with its default delivery. */
  deliveryPackage: DeliveryPackage;
  items: readonly DeliveryItem[];
  /** The exceptions to change. Empty for a new one. */
  before: readonly PackageOverride[];
  delivery: DeliveryForm;
  /** The chosen check dates. */
  payDates: readonly Day[];
}

const say = (text: Key, ...args: string[]) =>
  new VandrelMessage(undefined, text, 'ERROR', [], undefined, args);
const refuse = (messages: AnyMessage[], cause?: unknown) =>
  new ValidationError('The package goes out as before.', {
    severity: 'NONE',
    messageGroup: { messages },
    ...(cause !== undefined && { cause }),
  });

export const overridesFrom = async (
  account: ClientAccount,
  asOf: Day,
): Promise<PackageOverride[]> => {
  const overrides = await companyService.overrides({ ...account, asOf });
  return overrides.map(withPackageDefaults).filter(isShippedByCarrier);
};

/**
 * Saves another delivery of a package for some check dates. The service handles one date after the
 * other. If one fails, the earlier ones are undone, but not what a colleague has changed in the
 * meantime.
 */
export async function saveOverride(change: OverrideChange): Promise<void> {
  const { account, asOf, deliveryPackage, before, payDates } = change;
  const isOfPackage = ({ deliveryPackageId }: PackageOverride) =>
    deliveryPackageId === deliveryPackage.deliveryPackageId;
  const all = await overridesFrom(account, asOf);
  const known = all.filter(isOfPackage);
  const chosen = new Set(payDates);
  const former = new Set(before.map(({ checkDate }) => checkDate));
  const taken = known.filter((one) => chosen.has(one.checkDate) && !isAmong(before, one));
  const takenDays = uniq(taken.map(({ checkDate }) => dates.day(checkDate)));
  if (taken.length > 0) throw refuse([say('company.packages.taken', takenDays.join(', '))]);

  const overrideId = before[0]?.temporaryDeliveryOverrideId ?? sharedId(all, isOfPackage, chosen);
  const sent = bodyOf(change, payDates, overrideId);
  const removed = known.filter(({ checkDate }) => former.has(checkDate) && !chosen.has(checkDate));
  try {
    const made = await companyService.createOverrides(
      { ...account, packageid: deliveryPackage.deliveryPackageId },
      sent,
    );
    // The response may contain nothing but the success, or may not come from the service at all.
    const now = made
      ? payDates
      : (await overridesFrom(account, asOf)).filter(isOfPackage).map(({ checkDate }) => checkDate);
    if (!payDates.every((day) => now.includes(day)))
      throw new DataError('The package doesn’t go elsewhere.');
    await removeOverrides(account, removed);
  } catch (error) {
    Tracker.errors.log(error);
    const isTakenBack = await takeBack(change, known, removed, sent).then(
      () => true,
      (reason) => {
        Tracker.errors.log(reason);
        return false;
      },
    );
    const { messageGroup, causedBy } = error as PortalError & {
      messageGroup?: { messages: AnyMessage[] };
      causedBy?: { status?: number };
    };
    const { status = 0 } = causedBy ?? {};
    const isMethodRefused = !messageGroup && status > 404 && status < 500;
    const own =
      messageGroup?.messages ?? (isMethodRefused ? [say('company.packages.methodRefused')] : []);
    // If the user only has to choose another delivery method, they don't need the message that the
    // change was undone.
    const left = isTakenBack
      ? isMethodRefused
        ? []
        : [say('company.packages.takenBack')]
      : [say('company.packages.notTakenBack')];
    const refusal = refuse([...own, ...left], error);
    throw Object.assign(refusal, { isMethodRefused });
  }
}

/** Removes the exceptions, so that the packages get their default delivery again. */
export async function removeOverrides(
  account: ClientAccount,
  entries: readonly PackageOverride[],
): Promise<void> {
  const byOverride = groupBy(
    entries,
    ({ temporaryDeliveryOverrideId }) => temporaryDeliveryOverrideId,
  );
  for (const [deliveryoverrideid, some] of Object.entries(byOverride)) {
    const overrideeventids = some.map(({ overrideEventId }) => overrideEventId).join();
    await companyService.deleteOverrides({
      ...account,
      packageid: some[0]!.deliveryPackageId,
      deliveryoverrideid,
      overrideeventids,
    });
  }
}

/**
 * Returns the id that other packages use for their exceptions on the same check dates, because
 * these belong together. Undefined if this package already has a separate exception under that id.
 */
function sharedId(
  all: readonly PackageOverride[],
  isOfPackage: (one: PackageOverride) => boolean,
  chosen: ReadonlySet<string>,
) {
  const [own, others] = partition(all, isOfPackage);
  const used = new Set(own.map(({ temporaryDeliveryOverrideId }) => temporaryDeliveryOverrideId));
  return others.find(
    ({ checkDate, temporaryDeliveryOverrideId }) =>
      chosen.has(checkDate) && !used.has(temporaryDeliveryOverrideId),
  )?.temporaryDeliveryOverrideId;
}

async function takeBack(
  change: OverrideChange,
  known: readonly PackageOverride[],
  removed: readonly PackageOverride[],
  sent: NewPackageOverride,
) {
  const { account, asOf, deliveryPackage, before, payDates } = change;
  const chosen = new Set(payDates);
  const overrides = await overridesFrom(account, asOf);
  const now = overrides.filter(
    ({ deliveryPackageId }) => deliveryPackageId === deliveryPackage.deliveryPackageId,
  );
  const wasThere = (one: PackageOverride) =>
    known.some((other) => other.overrideEventId === one.overrideEventId && isAs(other, sent));
  const made = now.filter((one) => chosen.has(one.checkDate) && isAs(one, sent) && !wasThere(one));
  const isBefore = (one: PackageOverride) =>
    before.some(({ checkDate }) => checkDate === one.checkDate);
  const [changed, added] = partition(made, isBefore);
  const lost = removed.filter(({ checkDate }) => !now.some((one) => one.checkDate === checkDate));
  await removeOverrides(account, added);
  const replaced = known.filter(({ checkDate }) =>
    changed.some((one) => one.checkDate === checkDate),
  );
  for (const entry of [...replaced, ...lost]) {
    const asBefore = {
      ...change,
      deliveryPackage: entry,
      delivery: { ...deliveryFormOf(entry), dates: [] },
    };
    const body = bodyOf(asBefore, [entry.checkDate], entry.temporaryDeliveryOverrideId);
    await companyService.createOverrides(
      { ...account, packageid: deliveryPackage.deliveryPackageId },
      body,
    );
  }
  // An exception that is neither known nor the same as the one sent. It may be a colleague's, or
  // the sent one with a corrected address.
  const isStrange = (one: PackageOverride) =>
    chosen.has(one.checkDate) && !isAs(one, sent) && !isAmong(known, one);
  if (now.some(isStrange))
    throw new DataError('Nobody can tell whether the new delivery still stands.');
}

/** True if one of the entries has the same check date and the same delivery. */
const isAmong = (entries: readonly PackageOverride[], { checkDate, ...one }: PackageOverride) =>
  entries.some(
    (other) => other.checkDate === checkDate && isEqual(deliveryFormOf(other), deliveryFormOf(one)),
  );

const isAs = (entry: PackageOverride, sent: NewPackageOverride) =>
  entry.deliveryMethodCode === sent.deliveryMethodCode &&
  (entry.deliveryAddress.locAttnTo ?? '') === (sent.attention ?? '') &&
  entry.deliveryInstruction === sent.deliveryPackage.deliveryInstruction &&
  goesTo(entry, sent);

function bodyOf(
  { deliveryPackage, items, delivery, productCode }: OverrideChange,
  days: readonly Day[],
  overrideId?: string,
): NewPackageOverride {
  const { deliveryMethodName, deliveryMethodCode } = methodOf(delivery.method, deliveryPackage);
  const { electronicAddress, telecomAddress } = deliveryPackage.deliveryAddress;
  return {
    deliveryPackage: {
      deliveryPackageName: deliveryPackage.deliveryPackageName,
      deliveryPackageType: deliveryPackage.deliveryPackageType,
      displaySequence: deliveryPackage.displaySequence,
      deliveryInstruction: instructionFor(delivery, deliveryPackage),
      clientDeliveryItems: items.map(
        ({ reportCode, quantity, deliveryMediumType, clientProductId }) => ({
          reportName: reportCode,
          quantity,
          deliveryMediumType: deliveryMediumType?.toUpperCase(),
          clientProductId,
        }),
      ),
      ...(overrideId && { packageSpecificationOverrideId: overrideId }),
    },
    deliveryMethodName,
    deliveryMethodCode,
    attention: delivery.attention,
    productCode,
    packageOvrdCheckDate: days.map((day) => `${day.slice(5)}-${day.slice(0, 4)}`),
    packageNotification: !isElectronic(deliveryPackage),
    // This id belongs to the package's own delivery method, so it isn't sent with another one.
    ...(deliveryPackage.dpsDmId.trim() &&
      deliveryPackage.deliveryMethodCode === deliveryMethodCode && {
        deliveryMethodId: deliveryPackage.dpsDmId,
      }),
    ...(delivery.to
      ? destinationOf(delivery)
      : {
          existingElectronicCommAddressId: electronicAddress?.electronicAddressId,
          existingTelecomAddressId: telecomAddress?.telecomAddressId,
        }),
  };
}
