import { objection, type RemoteOperationError } from '@vandrel/framework/errors';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { inject } from '@vandrel/framework/injector';
import { markAsPartlySaved } from '@vandrel/framework/known-record';
import { LocaleService, listed } from '@vandrel/framework/locale';
import { Tracker } from '@vandrel/framework/tracking';

/** One of several things that a form stores, each by a call of its own. */
export interface PartToSave<Text extends string = string> {
  /** What somebody is told that is missing. */
  text: Text;
  /** As far as was read last. */
  isStored(): boolean;
  store(): Promise<unknown>;
}

/**
 * Stores them one after the other. What the service has counts, whoever has sent it: where an answer is lost, `read` tells, and another
 * try sends only what is missing.
 */
export class MultiPartSave {
  private hasStored = false;

  constructor(
    private readonly read: () => Promise<unknown>,
    /** What somebody is told of those in "{0}". The others are stored by then. */
    private readonly missing: string,
  ) {}

  async store(parts: readonly PartToSave[]): Promise<void> {
    for (const [at, part] of parts.entries()) {
      if (part.isStored()) continue;
      const hasArrived = async () => {
        await this.read();
        return part.isStored();
      };
      try {
        await new IdempotentRequest().send(() => part.store(), hasArrived);
      } catch (error) {
        throw this.unfinished(error as RemoteOperationError, [part, ...parts.slice(at + 1).filter((one) => !one.isStored())]);
      }
      this.hasStored = true;
    }
  }

  private unfinished(error: RemoteOperationError, left: readonly PartToSave[]) {
    if (!this.hasStored) return error;
    Tracker.errors.log(error);
    const locale = inject(LocaleService);
    const names = listed(left.map((part) => locale.text(part.text)));
    return markAsPartlySaved(objection([this.missing, ...(error.messageGroup?.messages ?? [])], names));
  }
}
