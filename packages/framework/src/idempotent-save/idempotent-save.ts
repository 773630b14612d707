import { isEqual } from 'es-toolkit';
import { isRefusal, RestOperationError, ValidationError } from '../errors/errors';
import { changedMeanwhileError, KnownRecord } from '../known-record/known-record';
import { Tracker } from '../tracking/tracking';

export interface IdempotentSaveOptions<Input, Stored> {
  /** Resolves with the record, or with nothing where the service doesn’t say. */
  create(input: Input, requestId: string): Promise<Stored>;
  /** All among which it would be. */
  find(input: Input): Promise<readonly NonNullable<Stored>[]>;
  /** For services that don’t know it by its `requestId`. */
  isIt(one: NonNullable<Stored>, input: Input): boolean;
  /** Where others may be like it: then `find` is asked before it is sent, too, and none of these is it. */
  idOf?(one: NonNullable<Stored>): unknown;
  /** For what has been changed since. Then it is one record, however often it is saved. */
  change?(stored: NonNullable<Stored>, input: Input): Promise<Stored>;
  /** Where nothing can be changed: takes it back, and it is entered anew. */
  remove?(stored: NonNullable<Stored>): Promise<unknown>;
  /**
   * Where it can’t be taken back either: what to tell somebody who has changed it since, and might not want another one on top. Whoever
   * saves again does. Without any of the three, each text is one of its own.
   */
  refuse?(stored: NonNullable<Stored>): Error;
}

/**
 * What somebody writes anew is there once, and as they last had it, whatever becomes of an answer. Keep it for as long as that may be
 * saved again:
 *
 *     const entry = new IdempotentSave<GoalForm, Goal>({ create, find, isIt, change });
 *     await entry.save(form);
 */
export class IdempotentSave<Input, Stored> {
  /** Nobody has told so far whether it was added. */
  private isLost = false;
  private sent: { input: Input; requestId: string; before?: ReadonlySet<unknown> } | undefined = undefined;
  /** Once it is there, and for as long as it may be changed. */
  private stored: { one: NonNullable<Stored>; as: KnownRecord<Input> } | undefined = undefined;

  constructor(private readonly options: IdempotentSaveOptions<Input, Stored>) {}

  /** It may be there, or other than it was: so far nobody has told. */
  get isInDoubt(): boolean {
    return this.isLost || (this.stored?.as.isInDoubt ?? false);
  }

  async save(input: Input): Promise<Stored> {
    const { change, remove, refuse } = this.options;
    const isOne = Boolean(change || remove || refuse);
    const wasInDoubt = this.isInDoubt;
    // It may have been taken back.
    if (!change && this.stored?.as.isInDoubt) this.keep((await this.look()).found);
    if (!this.stored) {
      const one = await this.create(input);
      const isLatest = isEqual(this.sent!.input, input);
      // It is there, but nobody has said what it is: that is looked up once it is saved again.
      this.isLost = isLatest && isOne && !one;
      if (isOne) this.keep(one);
      if (isLatest) return one;
      if (!isOne) return this.save(input);
    }
    if (this.stored!.as.has(input)) return this.stored!.one;
    if (wasInDoubt && !refuse) await this.mustBeOurs();
    const { one, as } = this.stored!;
    if (change) {
      const changed = await as.send(input, () => change(one, input));
      this.stored = { one: changed ?? one, as };
      return changed;
    }
    if (remove) await as.send(input, () => remove(one));
    this.stored = undefined;
    if (refuse) throw refuse(one);
    return this.save(input);
  }

  private keep(one: Stored | undefined) {
    this.stored = one ? { one, as: new KnownRecord(this.sent!.input) } : undefined;
  }

  /** Since it has arrived, somebody else may have changed it: whoever saves again after that means it. */
  private async mustBeOurs(): Promise<void> {
    const { found } = await this.look();
    const { possible } = this.stored!.as;
    if (!found || !requestOf(found) || possible.some((input) => this.options.isIt(found, input))) return;
    this.stored = { one: found, as: new KnownRecord({} as Input) };
    throw changedMeanwhileError();
  }

  private async create(input: Input): Promise<Stored> {
    const { create, find, idOf, change } = this.options;
    const isSent = () => isEqual(this.sent!.input, input);
    if (this.isLost) {
      const { found, mayKnowRequests } = await this.look();
      if (found) return found;
      // It goes again as it was first sent, in case that comes late: then the service knows that it is the same, and it can be changed.
      this.isLost = isSent() || (change !== undefined && !idOf && mayKnowRequests);
    }
    if (!this.isLost) {
      const before = idOf && new Set((await find(input)).map(idOf));
      this.sent = { input, requestId: Tracker.generateUUID(), before };
    }
    let stored: Stored;
    try {
      stored = await create(this.sent!.input, this.sent!.requestId);
    } catch (error) {
      if (isContentRefusal(error)) {
        // The first one says the same, so it isn’t stored either: whatever is put right begins anew.
        this.isLost = false;
        if (!isSent()) return this.create(input);
      }
      if (isRefusal(error)) throw error;
      this.isLost = true;
      const { found } = await this.look().catch(() => ({ found: undefined }));
      if (!found) throw error;
      return found;
    }
    // It is there. Whoever has changed it since needs to know which one it is, at the next try at the latest.
    this.isLost = !stored && !isSent();
    return this.isLost ? (await this.look()).found! : stored;
  }

  /** Whether what was sent is there. */
  async look() {
    const { find, idOf, isIt } = this.options;
    const { input, requestId, before } = this.sent!;
    const all = await find(input);
    const isNew = (one: NonNullable<Stored>) => !(idOf && before?.has(idOf(one))) && isIt(one, input);
    const found = all.find((one) => (requestOf(one) ? requestOf(one) === requestId : isNew(one)));
    if (found) this.isLost = false;
    return { found, mayKnowRequests: all.length === 0 || all.some(requestOf) };
  }
}

const requestOf = (one: object) => (one as { requestId?: string }).requestId;

/** By what it says, not because somebody may not send it now. */
export const isContentRefusal = (error: unknown): boolean =>
  error instanceof ValidationError || (error instanceof RestOperationError && [400, 413, 422].includes(error.causedBy.status));

const aDay = 86_400_000;
/** Whoever writes the same words every month doesn’t do so twice a day. */
export const isRecent = ({ createdDate = '' }: { createdDate?: string }) => Date.now() - Date.parse(createdDate) < aDay;
