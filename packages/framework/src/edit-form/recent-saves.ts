import { isEqual } from 'es-toolkit';
import { inject } from '../injector/injector';
import type { KnownRecord } from '../known-record/known-record';
import { ProgressService } from '../progress/progress';

interface Save {
  /** The id of its form. */
  form: string;
  known: KnownRecord<any>;
  answer: Promise<unknown>;
}

const settled = (saves: readonly Save[]) => (saves.length > 0 ? Promise.allSettled(saves.map(({ answer }) => answer)) : undefined);

/**
 * What was just saved, or is still on its way, may be opened again at once. The page has not heard of it yet, so the form begins with the
 * record as it was before.
 */
export class RecentSaves {
  private saves: readonly Save[] = [];
  private readonly progress = inject(ProgressService);

  /** Settles once what was saved over this record has arrived, and can be read. None where nothing was. */
  arrivalOver(record: object): Promise<unknown> | undefined {
    return settled(this.saves.filter(({ known }) => isEqual(known.lastRead, record)));
  }

  /** Waits for those that began with the same record, and whose forms were left meanwhile: what arrives last stays. */
  inTurn<R>(form: string, known: KnownRecord<any>, send: () => Promise<R>): Promise<R> {
    const isLeft = (one: Save) => this.progress.saving.isActive(one.form) && !document.getElementById(one.form);
    const left = this.saves.filter((one) => isEqual(one.known.latest, known.latest) && isLeft(one));
    const answer = settled(left)?.then(send) ?? send();
    this.saves = [{ form, known, answer }, ...this.saves].slice(0, 9);
    return answer;
  }
}
