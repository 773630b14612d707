import { isEqual } from 'es-toolkit';
import { DataError, isRefusal, RestOperationError, ValidationError } from '../errors/errors';
import { changedMeanwhileError, KnownRecord } from '../known-record/known-record';
import { Tracker } from '../tracking/tracking';

export interface IdempotentSaveOptions<Input, Stored> {
  /** Creates the record. Resolves with it, or with undefined if the service doesn't return it. */
  create(input: Input, requestId: string): Promise<Stored>;
  /** Loads all records that may include the new one. */
  find(input: Input): Promise<readonly NonNullable<Stored>[]>;
  /**
   * Returns whether a record has the content that was sent. Used for services that don't store the
   * `requestId`.
   */
  isIt(one: NonNullable<Stored>, input: Input): boolean;
  /**
   * Returns the id of a record. Needed if other records may have the same content. `find` is then
   * also called before sending, and the records that it returns are excluded later.
   */
  idOf?(one: NonNullable<Stored>): unknown;
  /**
   * Changes the stored record if the user saves other content later. There is then only one record,
   * however often it is saved.
   */
  change?(stored: NonNullable<Stored>, input: Input): Promise<Stored>;
  /**
   * Deletes the stored record, so that the new content can be created. Use it if the service can't
   * change records.
   */
  remove?(stored: NonNullable<Stored>): Promise<unknown>;
  /**
   * Returns the error to show if the record can be neither changed nor deleted. The user has
   * changed the content, and may not want a second record. If they save again, it is created.
   * Without `change`, `remove` and `refuse`, each content becomes a record of its own.
   */
  refuse?(stored: NonNullable<Stored>): Error;
}

/**
 * Saves a new record exactly once, with the user's latest content, even if responses are lost. Keep
 * the same object as long as the user may save again:
 *
 *     const entry = new IdempotentSave<GoalForm, Goal>({ create, find, isIt, change });
 *     await entry.save(form);
 */
export class IdempotentSave<Input, Stored> {
  /** True while it is unknown whether the record was created. */
  private isLost = false;
  private lastRequest:
    | { input: Input; requestId: string; before?: ReadonlySet<unknown> }
    | undefined = undefined;
  /** The stored record with the content that was sent. Only set if it can be changed later. */
  private storedRecord: { record: NonNullable<Stored>; content: KnownRecord<Input> } | undefined =
    undefined;

  constructor(private readonly options: IdempotentSaveOptions<Input, Stored>) {}

  /** True while it is unknown whether the last save has arrived. */
  get isInDoubt(): boolean {
    return this.isLost || (this.storedRecord?.content.isInDoubt ?? false);
  }

  async save(input: Input): Promise<Stored> {
    const { change, remove, refuse } = this.options;
    const keepsOneRecord = Boolean(change || remove || refuse);
    const wasInDoubt = this.isInDoubt;
    if (!change && this.storedRecord?.content.isInDoubt) {
      // The record may have been deleted by an attempt whose response was lost.
      const { found } = await this.findStored();
      this.keep(found);
    }
    if (!this.storedRecord) {
      const created = await this.create(input);
      const isLatest = isEqual(this.lastRequest!.input, input);
      // The earlier content was stored, but its record isn't listed yet, so it can't be changed.
      // The next save looks for it again.
      if (keepsOneRecord && !isLatest && !created)
        throw new DataError('The new record was not found.');
      // The record was created, but the service didn't return it. It is looked up when the user
      // saves again.
      this.isLost = isLatest && keepsOneRecord && !created;
      if (keepsOneRecord) this.keep(created);
      if (isLatest) return created;
      if (!keepsOneRecord) return this.save(input);
    }
    if (this.storedRecord!.content.has(input)) return this.storedRecord!.record;
    if (wasInDoubt && !refuse) await this.mustBeOurs();
    const { record, content } = this.storedRecord!;
    if (change) {
      const changed = await content.send(input, () => change(record, input));
      this.storedRecord = { record: changed ?? record, content };
      return changed;
    }
    if (remove) await content.send(input, () => remove(record));
    this.storedRecord = undefined;
    if (refuse) throw refuse(record);
    return this.save(input);
  }

  private keep(record: Stored | undefined) {
    this.storedRecord = record
      ? { record, content: new KnownRecord(this.lastRequest!.input) }
      : undefined;
  }

  /**
   * Throws if somebody else has changed the record since it was created. If the user then saves
   * again, their content replaces it.
   */
  private async mustBeOurs(): Promise<void> {
    const { found } = await this.findStored();
    if (!found || !requestOf(found)) return;
    const { possible } = this.storedRecord!.content;
    const isOurs = possible.some((input) => this.options.isIt(found, input));
    if (isOurs) return;
    this.storedRecord = { record: found, content: new KnownRecord({} as Input) };
    throw changedMeanwhileError();
  }

  private async create(input: Input): Promise<Stored> {
    const { create, find, idOf, change } = this.options;
    const isSent = () => isEqual(this.lastRequest!.input, input);
    if (this.isLost) {
      const { found, mayKnowRequests } = await this.findStored();
      if (found) return found;
      // Sends the first content again, in case that request still arrives. The service then
      // recognises the repetition, and the record can be changed afterwards.
      this.isLost = isSent() || (change !== undefined && !idOf && mayKnowRequests);
    }
    if (!this.isLost) {
      const before = idOf && new Set((await find(input)).map(idOf));
      this.lastRequest = { input, requestId: Tracker.generateUUID(), before };
    }
    let stored: Stored;
    try {
      stored = await create(this.lastRequest!.input, this.lastRequest!.requestId);
    } catch (error) {
      if (isContentRefusal(error)) {
        // The first request had the same content, so it wasn't stored either. The corrected content
        // is sent as a new request.
        this.isLost = false;
        if (!isSent()) return this.create(input);
      }
      if (isRefusal(error)) throw error;
      this.isLost = true;
      const { found } = await this.findStored().catch(() => ({ found: undefined }));
      if (!found) throw error;
      return found;
    }
    // The record was created. If the content has changed since, the record has to be found now or
    // at the next attempt, so that it can be changed.
    this.isLost = !stored && !isSent();
    if (!this.isLost) return stored;
    const { found } = await this.findStored();
    return found as Stored;
  }

  async findStored() {
    const { find, idOf, isIt } = this.options;
    const { input, requestId, before } = this.lastRequest!;
    const all = await find(input);
    const isNew = (one: NonNullable<Stored>) =>
      !(idOf && before?.has(idOf(one))) && isIt(one, input);
    const found = all.find((one) => (requestOf(one) ? requestOf(one) === requestId : isNew(one)));
    if (found) this.isLost = false;
    return { found, mayKnowRequests: all.length === 0 || all.some(requestOf) };
  }
}

const requestOf = (one: object) => (one as { requestId?: string }).requestId;

/**
 * Returns whether the service has refused the content itself, not the user's permission to send it
 * now.
 */
export const isContentRefusal = (error: unknown): boolean =>
  error instanceof ValidationError ||
  (error instanceof RestOperationError && [400, 413, 422].includes(error.causedBy.status));

const aDay = 86_400_000;
/**
 * Returns whether a record was created within the last 24 hours. Somebody may write the same text
 * every month, but hardly twice a day.
 */
export const isRecent = ({ createdDate = '' }: { createdDate?: string }) =>
  Date.now() - Date.parse(createdDate) < aDay;
