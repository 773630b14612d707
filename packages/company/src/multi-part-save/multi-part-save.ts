import { objection, type RemoteOperationError } from '@vandrel/framework/errors';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { inject } from '@vandrel/framework/injector';
import { markAsPartlySaved } from '@vandrel/framework/known-record';
import { joinNames, LocaleService } from '@vandrel/framework/locale';
import { Tracker } from '@vandrel/framework/tracking';

/** A part of a form that is saved with its own request. */
export interface PartToSave<Text extends string = string> {
  /** The name of the part, for the message that it couldn't be saved. */
  text: Text;
  /** Returns whether the part is saved, according to the latest `read`. */
  isStored(): boolean;
  store(): Promise<unknown>;
}

/**
 * Saves the parts of a form one after the other. If a response is lost, `read` shows whether the
 * part was saved. Another try sends only the missing parts, even if a colleague has saved the
 * others.
 */
export class MultiPartSave {
  private hasStored = false;

  constructor(
    private readonly read: () => Promise<unknown>,
    /** The message if only some parts were saved. "{0}" contains the names of the missing ones. */
    private readonly missingText: string,
  ) {}

  async store(parts: readonly PartToSave[]): Promise<void> {
    for (const [index, part] of parts.entries()) {
      if (part.isStored()) continue;
      const hasArrived = async () => {
        await this.read();
        return part.isStored();
      };
      try {
        await new IdempotentRequest().send(() => part.store(), hasArrived);
      } catch (error) {
        const laterParts = parts.slice(index + 1).filter((later) => !later.isStored());
        throw this.errorFor([part, ...laterParts], error as RemoteOperationError);
      }
      this.hasStored = true;
    }
  }

  private errorFor(missingParts: readonly PartToSave[], error: RemoteOperationError) {
    if (!this.hasStored) return error;
    Tracker.errors.log(error);
    const locale = inject(LocaleService);
    const names = joinNames(missingParts.map((part) => locale.text(part.text)));
    const reasons = error.messageGroup?.messages ?? [];
    return markAsPartlySaved(objection([this.missingText, ...reasons], names));
  }
}
