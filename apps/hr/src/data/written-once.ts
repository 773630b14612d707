import { RestOperationError, ValidationError } from '@vandrel/framework/errors';
import { SingleEntry } from '@vandrel/framework/sent-once';
import { Tracker } from '@vandrel/framework/tracking';
import { isEqual } from 'es-toolkit';

interface WrittenOnceOptions<Input, Stored> {
  create(input: Input, requestId: string): Promise<Stored>;
  /** All among which it would be. */
  find(input: Input): Promise<readonly Stored[]>;
  /** For services that don't know it by its `requestId`. */
  isIt(one: Stored, input: Input): boolean;
  /** For what has been changed since. Then it is one record, however often it is saved; left out, each text is one of its own. */
  change?(stored: Stored, input: Input): Promise<Stored>;
}

/**
 * What somebody writes anew is there once, and as they last had it, whatever becomes of an answer. After a lost one it goes again as it was
 * first sent, in case that comes late; what has been changed since follows.
 */
export class WrittenOnce<Input, Stored extends { requestId?: string }> {
  private entry = new SingleEntry();
  private sent: { input: Input; requestId: string } | undefined = undefined;
  private stored: Stored | undefined = undefined;

  constructor(private readonly options: WrittenOnceOptions<Input, Stored>) {}

  /** It may be there: so far nobody could tell. */
  get isInDoubt(): boolean {
    return this.entry.isInDoubt;
  }

  async save(input: Input): Promise<Stored> {
    const stored = this.stored ?? (await this.create(input));
    this.stored = stored;
    const { change } = this.options;
    const isLatest = isEqual(this.sent!.input, input);
    if (!change) {
      this.stored = undefined;
      return isLatest ? stored : this.save(input);
    }
    if (isLatest) return stored;
    this.stored = await change(stored, input);
    this.sent = { ...this.sent!, input };
    return this.stored;
  }

  private async create(input: Input): Promise<Stored> {
    const { create, find, isIt } = this.options;
    if (!this.entry.isInDoubt || !this.sent) this.sent = { input, requestId: Tracker.generateUUID() };
    const { sent } = this;
    let stored: Stored | undefined;
    const send = async () => {
      try {
        stored = await create(sent.input, sent.requestId);
      } catch (error) {
        // The first one says the same, so it isn't stored either: whatever is put right begins anew.
        if (isFoundWrong(error)) this.entry = new SingleEntry();
        throw error;
      }
    };
    const isThere = async () => {
      stored = (await find(sent.input)).find((one) => (one.requestId ? one.requestId === sent.requestId : isIt(one, sent.input)));
      return stored !== undefined;
    };
    await this.entry.send(send, isThere);
    return stored!;
  }
}

/** By what it says, not because somebody may not send it now. */
const isFoundWrong = (error: unknown) =>
  error instanceof ValidationError || (error instanceof RestOperationError && [400, 413, 422].includes(error.causedBy.status));

const aDay = 86_400_000;
/** Whoever writes the same words every month doesn’t do so twice a day. */
export const isRecent = ({ createdDate }: { createdDate: string }) => Date.now() - Date.parse(createdDate) < aDay;
