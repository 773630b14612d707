import { objection } from '@vandrel/framework/errors';
import { IdempotentSave } from '@vandrel/framework/idempotent-save';
import { range } from 'es-toolkit';

interface Copying {
  send(requestId: string): Promise<unknown>;
  /** Counts the shifts at the target, because identical ones may already exist. */
  count(): Promise<number>;
}

/**
 * Copies something once, even after retries. If the user changes the target between two tries and
 * the first copy was saved after all, they are told about both.
 */
export class IdempotentCopy {
  private readonly copying = new WeakMap<object, Copying>();
  /** As the service doesn't return the ids of the copies, they are numbered from 1. */
  private readonly copies = new IdempotentSave<object, number | undefined>({
    create: async (target, requestId) => {
      await this.copying.get(target)!.send(requestId);
      return undefined;
    },
    find: async (target) => {
      const count = await this.copying.get(target)!.count();
      return range(1, count + 1);
    },
    idOf: (number) => number,
    isIt: () => true,
    refuse: () => objection('vandrel.app.time.admin.shift.copiedBefore'),
  });

  /** `target` describes where the copies go. A retry with an equal one is the same copy. */
  async copy(target: object, copying: Copying): Promise<void> {
    this.copying.set(target, copying);
    await this.copies.save(target);
  }
}
