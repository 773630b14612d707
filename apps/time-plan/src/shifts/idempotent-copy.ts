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
  private readonly entry = new IdempotentSave<object, number | undefined>({
    create: async (what, requestId) => void (await this.copying.get(what)!.send(requestId)),
    find: async (what) => range(1, (await this.copying.get(what)!.count()) + 1),
    idOf: (one) => one,
    isIt: () => true,
    refuse: () => objection('vandrel.app.time.admin.shift.copiedBefore'),
  });

  async copy(what: object, copying: Copying): Promise<void> {
    this.copying.set(what, copying);
    await this.entry.save(what);
  }
}
