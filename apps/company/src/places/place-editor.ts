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
import { isEmptyObject, isEqual } from 'es-toolkit';
import { type PlaceForm, placeIn } from './place-form';

/**
 * Thrown if the postal service doesn't know the address as it was typed. The user first has to
 * confirm or correct it.
 */
export class UnrecognizedAddressError extends ValidationError {
  constructor(
    readonly entered: PlaceAddress,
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
  present: Place | undefined = undefined;
  /** The address that the user typed, and the one that they chose when asked about it. */
  private answered: { typed: PlaceAddress; wanted: PlaceAddress } | undefined = undefined;
  private readonly added = new IdempotentSave<PlaceDraft, Place & { requestId?: string }>({
    create: (draft) => this.send(draft),
    find: () => placesOf(this.company),
    isIt: (one, draft) => one.locationName === draft.locationName,
    idOf: ({ primaryId }) => primaryId.entityKey,
    change: (stored, draft) => this.send(draft, stored),
  });

  constructor(private readonly company: ClientSelectionItem) {}

  /** Remembers the user's choice for the next save. */
  answer({ entered }: UnrecognizedAddressError, wanted: PlaceAddress): void {
    this.answered = { typed: entered, wanted };
  }

  /** `earlier`: the people who were to be moved here by a save whose response was lost. */
  save(form: PlaceForm, earlier: readonly PlaceWorker[] = []): Promise<void> {
    return inTurn(() => this.store(form, earlier));
  }

  private async store(form: PlaceForm, earlier: readonly PlaceWorker[]): Promise<void> {
    const draft = placeIn(form);
    const { primaryId } = await (this.present
      ? this.send(draft, this.present)
      : this.added.save(draft));
    const dropped = earlier.filter(
      (one) => !form.workers.some(({ workerId }) => workerId === one.workerId),
    );
    try {
      if (dropped.length > 0) await this.moveBack(dropped, primaryId.entityKey);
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
    const present = await placeService.workers({ caid: this.company.caid });
    const moved = new Set(
      present.filter(({ locationId }) => locationId === from).map(({ workerId }) => workerId),
    );
    for (const worker of workers)
      if (worker.locationId && moved.has(worker.workerId))
        await this.move([worker], worker.locationId);
  }

  private async send(draft: PlaceDraft, former?: Place): Promise<Place> {
    const { caid } = this.company;
    const { typed, wanted } = this.answered ?? {};
    const isAnswered = isEqual(draft.address, typed);
    const companyLocation = {
      ...draft,
      ...(isAnswered && { address: wanted }),
      ...(former && { primaryId: former.primaryId }),
    };
    const sent = { companyLocation, skipAddressCleanse: isAnswered };
    const answer = await (former
      ? placeService.change({ caid, locationId: former.primaryId.entityKey }, sent)
      : placeService.save({ caid }, sent));
    const found = answer.items?.addressCleanseInfo ?? answer.addressCleanseInfo;
    if (!isAnswered && found && !isEmptyObject(found)) {
      // The service may have stored a new location anyway. The next save then changes it.
      if (answer.companyLocation?.primaryId) this.present ??= answer.companyLocation;
      throw new UnrecognizedAddressError(draft.address!, found);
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
