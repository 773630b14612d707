import { textMatcher } from '@vandrel/core/search-text';
import { Action } from '@vandrel/framework/action';
import { DataError, objection } from '@vandrel/framework/errors';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { toast } from '@vandrel/framework/toasts';
import { Tracker } from '@vandrel/framework/tracking';
import { compact, countBy, groupBy, sortBy, uniq } from 'es-toolkit';
import { nameOfReader, ReachedPeople } from '../activity/reached-people';
import { ReminderController } from '../activity/reminder-controller';
import type { SharedIndividual } from '../data/records';
import { chooseSecondSigner, loadRecipients, loadSigners } from '../data/sharing-service';
import { message } from '../messages';

export const signersMessageArea = 'docmanagement-reassign-error';

export const secondSignerOf = ({
  additionalSigners = [],
}: SharedIndividual): SharedIndividual | undefined => additionalSigners[0];

const stepOf = (person: SharedIndividual): 'first' | 'second' | 'done' => {
  if (!person.ackDate) return 'first';
  return secondSignerOf(person)?.ackDate ? 'done' : 'second';
};

/**
 * The readers whose copies wait for the same second signer. `signer` is missing if nobody is
 * assigned.
 */
export interface SecondSignerGroup {
  signer?: SharedIndividual;
  readers: readonly SharedIndividual[];
}

export class TwoSignerActivity {
  readonly reachedPeople = new ReachedPeople(loadSigners);
  readonly reminder = new ReminderController(
    this.reachedPeople,
    () => this.nextSigners,
    signersMessageArea,
  );
  readonly recipients = new Load(loadRecipients);
  readonly choosing = new Action(
    (reader: SharedIndividual, weid: string) => this.choose(reader, weid),
    signersMessageArea,
  );
  search = '';

  constructor() {
    observed(this);
  }

  connect(place: Place) {
    const { drawer } = this.reachedPeople;
    return [
      this.recipients.startFor(() => drawer.context && [drawer.context.shelf.caid]),
      ...this.reachedPeople.connect(place),
    ];
  }

  /** The people who have to sign next, as first or second signer. */
  private get nextSigners(): readonly SharedIndividual[] {
    const next = this.allReaders.map((person) =>
      person.ackDate ? secondSignerOf(person) : person,
    );
    return compact(next).filter(({ ackDate }) => !ackDate);
  }
  /** The number of people who have to sign. One person may be the second signer of many copies. */
  get waitingCount(): number {
    return uniq(this.nextSigners.map(({ weid }) => weid)).length;
  }
  private get allReaders(): readonly SharedIndividual[] {
    return sortBy(this.reachedPeople.people.value ?? [], [nameOfReader]);
  }
  private get foundReaders(): readonly SharedIndividual[] {
    const isFound = textMatcher(this.search);
    return this.allReaders.filter((person) => {
      const signers = compact([person, secondSignerOf(person)]);
      return signers.some((signer) =>
        isFound(`${nameOfReader(signer)} ${signer.employeeId ?? ''}`),
      );
    });
  }
  get isNobodyFound(): boolean {
    return this.foundReaders.length === 0;
  }
  /** The number of copies in each state, regardless of the search. */
  get counts(): Partial<Record<ReturnType<typeof stepOf>, number>> {
    return countBy(this.allReaders, stepOf);
  }
  /** The readers who still have to sign their own copies. */
  get firstSigners(): readonly SharedIndividual[] {
    return this.foundReaders.filter((person) => stepOf(person) === 'first');
  }
  get secondSignerGroups(): readonly SecondSignerGroup[] {
    const signedOnce = this.foundReaders.filter((person) => stepOf(person) === 'second');
    const readersBySigner = groupBy(signedOnce, (person) => secondSignerOf(person)?.weid ?? '');
    const groups = Object.values(readersBySigner).map((readers) => ({
      signer: secondSignerOf(readers[0]!),
      readers,
    }));
    return sortBy(groups, [({ signer }) => (signer ? nameOfReader(signer) : '')]);
  }
  get readersDone(): readonly SharedIndividual[] {
    return this.foundReaders.filter((person) => stepOf(person) === 'done');
  }
  /** The number of copies that are signed once and have no second signer. */
  get unassignedCount(): number {
    return this.allReaders.filter((person) => person.ackDate && !secondSignerOf(person)).length;
  }

  /**
   * True if the user may choose second signers. This is also possible when readers can no longer
   * see the form, as copies may still lack the second signature.
   */
  get mayChoose(): boolean {
    return this.reachedPeople.drawer.context?.mayRemind === true;
  }

  searchFor(text: string): void {
    this.search = text;
  }

  private async choose(reader: SharedIndividual, weid: string): Promise<void> {
    const { drawer, people } = this.reachedPeople;
    const { document, shelf } = drawer.context!;
    /** False if the second signer is another one, or has already signed. */
    const isWaitingFor = async (secondSignerWeid: string | undefined) => {
      await people.reload();
      // After an error, `people` still has the earlier list. This throws instead.
      const currentPeople = await people.whenLoaded();
      const current = currentPeople.find((person) => person.weid === reader.weid);
      if (!current || stepOf(current) === 'done') return false;
      return secondSignerOf(current)?.weid === secondSignerWeid;
    };
    try {
      // A colleague may have chosen another signer, or the second signer has already signed. The
      // user hasn't seen that yet, so nothing is replaced.
      const isUnchanged = await isWaitingFor(secondSignerOf(reader)?.weid);
      if (!isUnchanged) throw new DataError('Somebody else has chosen the second signer.');
      await new IdempotentRequest().send(
        () => chooseSecondSigner(shelf.caid, document.id, reader.weid, weid),
        () => isWaitingFor(weid),
      );
      void toast('documents.signers.chosen');
    } catch (error) {
      Tracker.errors.log(error);
      const notChosen = message(
        'ERROR',
        'documents.signers.notChosen',
        'documents.signers.notChosenText',
        { actions: [] },
      );
      throw objection(notChosen);
    } finally {
      // Loads the current signers, even if the response was lost.
      await people.reload();
    }
  }
}
