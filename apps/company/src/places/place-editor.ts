import {
  type AddressCleanseInfo,
  type Place,
  type PlaceAddress,
  type PlaceDraft,
  type PlaceWorker,
  placeService,
} from '@vandrel/company/places';
import { DataError, isRefusal, objection, ValidationError } from '@vandrel/framework/errors';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { IdempotentSave } from '@vandrel/framework/idempotent-save';
import { markAsPartlySaved } from '@vandrel/framework/known-record';
import { oneByOne } from '@vandrel/framework/queue';
import { differenceBy, intersectionBy, isEmptyObject, isEqual } from 'es-toolkit';
import { type PlaceForm, placeIn } from './place-form';

/**
 * Thrown if the postal service doesn't know the address as it was typed. The user first has to
 * confirm or correct it.
 */
export class UnrecognizedAddressError extends ValidationError {
  constructor(
    readonly typed: PlaceAddress,
    readonly found: AddressCleanseInfo,
  ) {
    super('The post does not know this address.', { severity: 'NONE' });
  }
}

export const placesOf = async ({ caid }: ClientSelectionItem): Promise<Place[]> => {
  const places = await placeService.places({ caid, includeWorkerCount: 'true' });
  // A location without an id can't be opened.
  return places.filter(({ primaryId }) => primaryId);
};

/**
 * Runs one save after the other. If a person is moved twice, they end up at the second location,
 * even on a slow connection.
 */
const inTurn = oneByOne();

export class PlaceEditor {
  /** The location as it is stored. Undefined for a new one. */
  presentPlace: Place | undefined = undefined;
  /** The address that the user typed, and the one that they chose when asked about it. */
  private addressChoice: { typed: PlaceAddress; chosen: PlaceAddress } | undefined = undefined;
  private readonly creation = new IdempotentSave<PlaceDraft, Place & { requestId?: string }>({
    create: (draft) => this.send(draft),
    find: () => placesOf(this.company),
    isIt: (one, draft) => one.locationName === draft.locationName,
    idOf: ({ primaryId }) => primaryId.entityKey,
    change: (stored, draft) => this.send(draft, stored),
  });

  constructor(private readonly company: ClientSelectionItem) {}

  /** Remembers the user's choice for the next save. */
  answer({ typed }: UnrecognizedAddressError, chosen: PlaceAddress): void {
    this.addressChoice = { typed, chosen };
  }

  /**
   * `earlierWorkers`: the people who were to be moved here by a save whose response was lost.
   */
  save(form: PlaceForm, earlierWorkers: readonly PlaceWorker[] = []): Promise<void> {
    return inTurn(() => this.store(form, earlierWorkers));
  }

  private async store(form: PlaceForm, earlierWorkers: readonly PlaceWorker[]): Promise<void> {
    const draft = placeIn(form);
    const { primaryId } = await (this.presentPlace
      ? this.send(draft, this.presentPlace)
      : this.creation.save(draft));
    const deselected = differenceBy(earlierWorkers, form.workers, ({ workerId }) => workerId);
    try {
      if (deselected.length > 0) await this.moveBack(deselected, primaryId.entityKey);
      await this.move(form.workers, primaryId.entityKey);
    } catch (error) {
      throw markAsPartlySaved(
        isRefusal(error) ? (error as Error) : objection('company.place.workersNotMoved'),
      );
    }
  }

  private async move(workers: readonly PlaceWorker[], locationId: string): Promise<void> {
    const workerIds = workers.map(({ workerId }) => workerId);
    if (workerIds.length > 0)
      await placeService.move({ caid: this.company.caid, locationId }, { workerIds });
  }
  /** Moves people back to their previous location if an earlier save has moved them after all. */
  private async moveBack(workers: readonly PlaceWorker[], from: string): Promise<void> {
    const all = await placeService.workers({ caid: this.company.caid });
    const workersHere = all.filter(({ locationId }) => locationId === from);
    const moved = intersectionBy(workers, workersHere, ({ workerId }) => workerId);
    for (const worker of moved) if (worker.locationId) await this.move([worker], worker.locationId);
  }

  private async send(draft: PlaceDraft, former?: Place): Promise<Place> {
    const { caid } = this.company;
    const { typed, chosen } = this.addressChoice ?? {};
    const isAnswered = isEqual(draft.address, typed);
    const companyLocation = {
      ...draft,
      ...(isAnswered && { address: chosen }),
      ...(former && { primaryId: former.primaryId }),
    };
    const body = { companyLocation, skipAddressCleanse: isAnswered };
    const answer = await (former
      ? placeService.change({ caid, locationId: former.primaryId.entityKey }, body)
      : placeService.save({ caid }, body));
    const cleanseInfo = answer.items?.addressCleanseInfo ?? answer.addressCleanseInfo;
    if (!isAnswered && cleanseInfo && !isEmptyObject(cleanseInfo)) {
      // The service may have stored a new location anyway. The next save then changes it.
      if (answer.companyLocation?.primaryId) this.presentPlace ??= answer.companyLocation;
      throw new UnrecognizedAddressError(draft.address!, cleanseInfo);
    }
    if (answer.companyLocation?.primaryId) return answer.companyLocation;
    // After this error, `IdempotentSave` looks for the new location.
    if (!former) throw new DataError('The service has not answered with the place.');
    const places = await placesOf(this.company);
    return (
      places.find(({ primaryId }) => primaryId.entityKey === former.primaryId.entityKey) ?? former
    );
  }
}
