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
  /** Overrides are loaded from this day on, to find the changes of colleagues. */
  asOf: Day;
  /** The package with its default delivery. */
  deliveryPackage: DeliveryPackage;
  items: readonly DeliveryItem[];
  /** The overrides to change. Empty for a new one. */
  overridesBefore: readonly PackageOverride[];
  delivery: DeliveryForm;
  /** The chosen check dates. */
  payDates: readonly Day[];
}

const errorMessage = (text: Key, ...args: string[]) =>
  new VandrelMessage(undefined, text, 'ERROR', [], undefined, args);
const overrideError = (messages: AnyMessage[], cause?: unknown) =>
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
  const { account, asOf, deliveryPackage, overridesBefore, payDates } = change;
  const isOfPackage = ({ deliveryPackageId }: PackageOverride) =>
    deliveryPackageId === deliveryPackage.deliveryPackageId;
  const all = await overridesFrom(account, asOf);
  const storedOverrides = all.filter(isOfPackage);
  const chosenDates = new Set(payDates);

  const changedByColleagues = storedOverrides.filter(
    (one) => chosenDates.has(one.checkDate) && !isAmong(overridesBefore, one),
  );
  if (changedByColleagues.length > 0) {
    const days = uniq(changedByColleagues.map(({ checkDate }) => dates.day(checkDate)));
    throw overrideError([errorMessage('company.packages.taken', days.join(', '))]);
  }

  const overrideId =
    overridesBefore[0]?.temporaryDeliveryOverrideId ??
    sharedOverrideId(all, isOfPackage, chosenDates);
  const sentOverride = bodyOf(change, payDates, overrideId);
  const datesBefore = new Set(overridesBefore.map(({ checkDate }) => checkDate));
  const deselected = storedOverrides.filter(
    ({ checkDate }) => datesBefore.has(checkDate) && !chosenDates.has(checkDate),
  );
  try {
    const answer = await companyService.createOverrides(
      { ...account, packageid: deliveryPackage.deliveryPackageId },
      sentOverride,
    );
    // The response may contain nothing but the success, or may not come from the service at all.
    if (!answer) {
      const present = await overridesFrom(account, asOf);
      const presentDates = present.filter(isOfPackage).map(({ checkDate }) => checkDate);
      if (!payDates.every((day) => presentDates.includes(day)))
        throw new DataError('The package doesn’t go elsewhere.');
    }
    await removeOverrides(account, deselected);
  } catch (error) {
    Tracker.errors.log(error);
    const isUndone = await undo(change, { storedOverrides, deselected, sentOverride }).then(
      () => true,
      (reason) => {
        Tracker.errors.log(reason);
        return false;
      },
    );
    throw failedOverride(error, isUndone);
  }
}

/**
 * Returns the error for the user. `isMethodRefused` is true if they only have to choose another
 * delivery method.
 */
function failedOverride(error: unknown, isUndone: boolean) {
  const { messageGroup, causedBy } = error as PortalError & {
    messageGroup?: { messages: AnyMessage[] };
    causedBy?: { status?: number };
  };
  const { status = 0 } = causedBy ?? {};
  const isMethodRefused = !messageGroup && status > 404 && status < 500;
  const messages = [...(messageGroup?.messages ?? [])];
  if (isMethodRefused) messages.push(errorMessage('company.packages.methodRefused'));
  if (!isUndone) messages.push(errorMessage('company.packages.notTakenBack'));
  else if (!isMethodRefused) messages.push(errorMessage('company.packages.takenBack'));
  return Object.assign(overrideError(messages, error), { isMethodRefused });
}

/** Removes the overrides, so that the packages get their default delivery again. */
export async function removeOverrides(
  account: ClientAccount,
  entries: readonly PackageOverride[],
): Promise<void> {
  const byOverride = groupBy(
    entries,
    ({ temporaryDeliveryOverrideId }) => temporaryDeliveryOverrideId,
  );
  for (const [deliveryoverrideid, group] of Object.entries(byOverride)) {
    const overrideeventids = group.map(({ overrideEventId }) => overrideEventId).join();
    await companyService.deleteOverrides({
      ...account,
      packageid: group[0]!.deliveryPackageId,
      deliveryoverrideid,
      overrideeventids,
    });
  }
}

/**
 * Returns the id that other packages use for their overrides on the same check dates, because
 * these belong together. Undefined if this package already has a separate override under that id.
 */
function sharedOverrideId(
  all: readonly PackageOverride[],
  isOfPackage: (one: PackageOverride) => boolean,
  chosenDates: ReadonlySet<string>,
) {
  const [ofPackage, ofOthers] = partition(all, isOfPackage);
  const usedIds = ofPackage.map((one) => one.temporaryDeliveryOverrideId);
  const shared = ofOthers.find(
    ({ checkDate, temporaryDeliveryOverrideId }) =>
      chosenDates.has(checkDate) && !usedIds.includes(temporaryDeliveryOverrideId),
  );
  return shared?.temporaryDeliveryOverrideId;
}

interface FailedChange {
  /** The overrides of the package before the change. */
  storedOverrides: readonly PackageOverride[];
  /** Those of them that were to be removed. */
  deselected: readonly PackageOverride[];
  sentOverride: NewPackageOverride;
}

/** Restores the overrides as they were before the change. Throws an error if that isn't certain. */
async function undo(
  change: OverrideChange,
  { storedOverrides, deselected, sentOverride }: FailedChange,
) {
  const { account, asOf, deliveryPackage, overridesBefore, payDates } = change;
  const chosenDates = new Set(payDates);
  const overrides = await overridesFrom(account, asOf);
  const currentOverrides = overrides.filter(
    ({ deliveryPackageId }) => deliveryPackageId === deliveryPackage.deliveryPackageId,
  );
  const wasStored = (one: PackageOverride) =>
    storedOverrides.some(
      (other) =>
        other.overrideEventId === one.overrideEventId && isStoredAsSent(other, sentOverride),
    );
  const createdOverrides = currentOverrides.filter(
    (one) => chosenDates.has(one.checkDate) && isStoredAsSent(one, sentOverride) && !wasStored(one),
  );
  const sharesDateWith = (one: PackageOverride, all: readonly PackageOverride[]) =>
    all.some(({ checkDate }) => checkDate === one.checkDate);
  const [changed, added] = partition(createdOverrides, (one) =>
    sharesDateWith(one, overridesBefore),
  );
  await removeOverrides(account, added);

  const overwritten = storedOverrides.filter((one) => sharesDateWith(one, changed));
  const removed = deselected.filter((one) => !sharesDateWith(one, currentOverrides));
  for (const entry of [...overwritten, ...removed]) {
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
  // An override that is neither known nor the same as the one sent. It may be a colleague's, or
  // the sent one with a corrected address.
  const isUnknown = (one: PackageOverride) =>
    chosenDates.has(one.checkDate) &&
    !isStoredAsSent(one, sentOverride) &&
    !isAmong(storedOverrides, one);
  if (currentOverrides.some(isUnknown))
    throw new DataError('Nobody can tell whether the new delivery still stands.');
}

/** True if one of the entries has the same check date and the same delivery. */
const isAmong = (entries: readonly PackageOverride[], { checkDate, ...one }: PackageOverride) =>
  entries.some(
    (other) => other.checkDate === checkDate && isEqual(deliveryFormOf(other), deliveryFormOf(one)),
  );

const isStoredAsSent = (entry: PackageOverride, sent: NewPackageOverride) =>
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
