/*
 * Keeps the tax state of one sandbox company and derives its open tasks from it. The constructor
 * creates the workers, the checklist and the penalties once. `tasks` is counted anew on each read,
 * so a change to the workers, the checklist or the agencies shows up the next time it is read.
 */
import type { Company, World } from '@vandrel/sandbox/world';
import { taskTypes } from '../src/shared/codes';
import type { Penalty, TaxTask } from '../src/shared/records';
import { Checklist } from './checklist';
import { penaltiesOf } from './penalties';
import { Workers } from './workers';

declare module '@vandrel/sandbox/world' {
  interface Books {
    taxes: TaxBook;
  }
}

export class TaxBook {
  readonly workers: Workers;
  readonly checklist: Checklist;
  readonly penalties: readonly Penalty[];

  constructor(
    private readonly company: Company,
    private readonly world: World,
  ) {
    this.workers = new Workers(company, world);
    this.checklist = new Checklist(company);
    this.penalties = penaltiesOf(company);
  }
  /** The open tasks. Penalties aren't included, because users can't complete them here. */
  get tasks(): TaxTask[] {
    const { workers, checklist } = this;
    // Looked up on each read, so the agencies' book isn't needed yet while this one is being
    // constructed.
    const { unregistered } = this.world.book('taxAgencies', this.company);
    const tasks = [
      { type: taskTypes.checklist, count: checklist.openItemCount },
      { type: taskTypes.occupationCodes, count: workers.withoutCode.length },
      { type: taskTypes.agencies, count: unregistered.length },
      { type: taskTypes.numbers, count: workers.toRemind.length },
    ];
    // Tasks with a count of 0 are dropped, so the list is empty when nothing is open.
    return tasks.filter(({ count }) => count > 0);
  }
}
