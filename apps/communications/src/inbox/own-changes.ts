import { observed } from '@vandrel/framework/observed';
import type { Communication } from './communication';

type Change = Partial<Pick<Communication, 'readDate' | 'doneDate' | 'isDismissed' | 'isArchived'>>;

/**
 * The changes that the user has made on this page. They are applied to responses that the service
 * sent before it knew of them.
 */
export class OwnChanges {
  private changes: ReadonlyMap<string, Change> = new Map();

  constructor() {
    observed(this);
  }

  add(changed: readonly Communication[], change: Change): void {
    const former = this.changes;
    this.changes = new Map([
      ...former,
      ...changed.map(({ id }) => [id, { ...former.get(id), ...change }] as const),
    ]);
  }
  applyTo(rows: readonly Communication[]): Communication[] {
    return rows.map((one) =>
      this.changes.has(one.id) ? { ...one, ...this.changes.get(one.id) } : one,
    );
  }
}
