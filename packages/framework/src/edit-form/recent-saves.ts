import { isEqual } from 'es-toolkit';
import { inject } from '../injector/injector';
import type { KnownRecord } from '../known-record/known-record';
import { ProgressService } from '../progress/progress';

interface Save {
  /** The id of the form that sent it. */
  form: string;
  knownRecord: KnownRecord<any>;
  answer: Promise<unknown>;
}

const settled = (saves: readonly Save[]) =>
  saves.length > 0 ? Promise.allSettled(saves.map(({ answer }) => answer)) : undefined;

/**
 * Remembers recent saves. The user may open a record again that was just saved or is still being
 * saved. If the page hasn't reloaded it yet, the form starts with the old values.
 */
export class RecentSaves {
  private saves: readonly Save[] = [];
  private readonly progress = inject(ProgressService);

  /** Resolves when all recent saves of this record have ended. Undefined if there are none. */
  whenSaved(record: object): Promise<unknown> | undefined {
    return settled(this.saves.filter(({ knownRecord }) => isEqual(knownRecord.lastRead, record)));
  }

  /**
   * Sends a save after all running saves of the same record whose forms were closed. Otherwise an
   * older save could arrive last, and overwrite this one.
   */
  sendInTurn<R>(form: string, known: KnownRecord<any>, send: () => Promise<R>): Promise<R> {
    const isOfRecord = (save: Save) => isEqual(save.knownRecord.latest, known.latest);
    const isRunningWithoutForm = (save: Save) =>
      this.progress.saving.isActive(save.form) && !document.getElementById(save.form);
    const earlier = this.saves.filter((save) => isOfRecord(save) && isRunningWithoutForm(save));
    const answer = settled(earlier)?.then(send) ?? send();
    this.saves = [{ form, knownRecord: known, answer }, ...this.saves].slice(0, 9);
    return answer;
  }
}
