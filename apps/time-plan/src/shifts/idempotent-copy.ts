import { objection } from '@vandrel/framework/errors';
import { IdempotentSave } from '@vandrel/framework/idempotent-save';
import { range } from 'es-toolkit';

interface Copying {
  send(requestId: string): Promise<unknown>;
  /** How many there are where they go: the same may have been there before. */
  count(): Promise<number>;
}

/** What is copied, and where to, which somebody may change between two tries: then both would be there, and they are told. */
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
