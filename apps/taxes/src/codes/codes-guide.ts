import { UserCancellationError } from '@vandrel/framework/errors';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { Steps } from '@vandrel/framework/steps';
import { reaction } from 'mobx';
import { createContext, useContext } from 'react';
import { taxCenter } from '../shared/client';
import { ensureSaved } from '../shared/ensure-saved';
import type { Occupation, WorkerWithoutCode } from '../shared/records';
import { timed } from '../shared/timings';
import { keyOf } from './entry';
import { occupationOf } from './occupation-search';

export type CodeEntryMode = 'search' | 'type';
export interface StepProps {
  canGiveCodes: boolean;
}
export type StepId = 'workers' | 'way' | 'search' | 'type' | 'check' | 'done';

/**
 * The state of the guide that gives workers an occupation code, beginning with the list of workers
 * without one.
 */
export class CodesGuide {
  readonly steps: Steps<StepId, never, StepProps> = new Steps({
    address: 'occupation-codes',
    way: () =>
      this.steps.currentStep?.id === 'workers' ? [] : ['way', 'search', 'type', 'check', 'done'],
    views: {
      workers: { load: () => import('./worker-list').then(({ WorkerList }) => WorkerList) },
      way: {
        text: 'taxes.codes.way',
        load: () => import('./way-step').then(({ WayStep }) => WayStep),
        faults: () => !this.entryMode,
      },
      search: {
        text: 'taxes.codes.occupation',
        load: () => import('./search-step').then(({ SearchStep }) => SearchStep),
        isPart: () => this.entryMode !== 'type',
        faults: () => !this.foundOccupation && !this.isTypedInstead,
      },
      type: {
        text: 'taxes.codes.code',
        load: () => import('./type-step').then(({ TypeStep }) => TypeStep),
        isPart: () => this.isTyping,
        faults: () => !this.occupation,
      },
      check: {
        text: 'taxes.codes.check',
        load: () => import('./check-step').then(({ CheckStep }) => CheckStep),
        faults: () => !this.isStored,
      },
      done: {
        text: 'taxes.codes.done',
        load: () => import('./done-step').then(({ DoneStep }) => DoneStep),
      },
    },
    enter: (wished = 'workers') => this.enter(wished),
    isDirty: () => this.isUnsaved,
    // Another company has other workers, so everything is reset.
    end: () => {
      this.reset();
      this.dismissGivenMessage();
    },
  });
  readonly occupations = new Load(() => taxCenter.occupations());
  /** The selected workers. Empty while the list is shown. */
  workers: readonly WorkerWithoutCode[] = [];
  entryMode: CodeEntryMode | undefined = undefined;
  foundOccupation: Occupation | undefined = undefined;
  typedCode = '';
  /** True if the user has tried to continue without choosing an occupation. */
  isOccupationMissing = false;
  /** The number of workers who got a code last. The list shows a message about it. */
  givenCount = 0;
  /** True if the user couldn't find the occupation and types its code instead. */
  private isTypedInstead = false;
  private isStored = false;
  /**
   * True if the code was sent, but its response is missing. The guide then asks before the user
   * leaves, because they might think that it is saved.
   */
  private isUnsaved = false;

  constructor() {
    observed(this);
  }

  connect(place: Place) {
    const resetInList = reaction(
      () => this.steps.currentStep?.id,
      (step) => step === 'workers' && this.reset(),
    );
    return [resetInList, this.occupations.end, ...this.steps.connect(place)];
  }

  get occupation(): Occupation | undefined {
    return this.isTyping
      ? occupationOf(this.typedCode, this.occupations.value)
      : this.foundOccupation;
  }

  async begin(workers: readonly WorkerWithoutCode[]): Promise<void> {
    this.workers = workers;
    this.givenCount = 0;
    if (!this.occupations.value) void this.occupations.clearAndLoad();
    await this.steps.show('way');
  }
  dismissGivenMessage(): void {
    this.givenCount = 0;
  }
  chooseEntryMode(entryMode: CodeEntryMode): void {
    this.entryMode = entryMode;
  }
  selectOccupation(occupation: Occupation | undefined): void {
    this.foundOccupation = occupation;
    this.isOccupationMissing = false;
  }
  async requireOccupation(): Promise<void> {
    this.isOccupationMissing = !this.foundOccupation;
    if (this.isOccupationMissing) throw new UserCancellationError('No occupation is chosen.');
  }
  enterCode(code: string): void {
    this.typedCode = code;
  }
  async typeInstead(): Promise<void> {
    this.isTypedInstead = true;
    await this.steps.next();
  }
  /** Waits until the list of occupations is loaded, which contains the name of the typed code. */
  async loadNameOfTyped(): Promise<void> {
    if (this.occupations.state === 'failed') await this.occupations.clearAndLoad();
    await this.occupations.settled();
  }

  async saveCodes(): Promise<void> {
    const { occupation } = this;
    const [{ caid }] = this.workers as [WorkerWithoutCode];
    const loadStillWithoutCode = async () => {
      const allWithoutCode = await taxCenter.withoutCode({ caid });
      const keys = allWithoutCode.map(keyOf);
      return this.workers.filter((worker) => keys.includes(keyOf(worker)));
    };
    // Workers who got a code from a colleague in the meantime keep it.
    const workers = this.isUnsaved ? this.workers : await loadStillWithoutCode();
    this.workers = workers;
    if (workers.length === 0) return;
    this.isUnsaved = true;
    const codeGiven = {
      workers: workers.map(({ workerSOCCode: { workerId, regId } }) => ({
        workerId,
        suiRegId: regId,
      })),
      occupationCode: occupation!.code,
    };
    const save = () => taxCenter.giveCode({ caid }, codeGiven);
    const isSaved = async () => {
      const stillWithoutCode = await loadStillWithoutCode();
      return stillWithoutCode.length === 0;
    };
    await timed('updateOccupationCodes', caid, () => ensureSaved(save, isSaved));
    this.isUnsaved = false;
  }
  /** Called after the code is saved. */
  markSaved(): void {
    this.isStored = true;
    this.givenCount = this.workers.length;
  }
  /** Returns to the list of workers and resets the guide. */
  leave(): Promise<void> {
    return this.steps.show('workers');
  }

  private get isTyping(): boolean {
    return this.entryMode === 'type' || this.isTypedInstead;
  }
  /**
   * Returns the step to open. After saving, the browser's back button must not save again. After a
   * reload, no workers are selected, so the list opens.
   */
  private enter(wished: StepId): StepId {
    if (this.workers.length === 0 || this.isStored !== (wished === 'done')) return 'workers';
    this.isOccupationMissing = false;
    if (wished === 'way') this.foundOccupation = undefined;
    if (wished === 'way' || wished === 'search') this.isTypedInstead = false;
    return wished;
  }
  private reset() {
    Object.assign(this, {
      workers: [],
      entryMode: undefined,
      foundOccupation: undefined,
      typedCode: '',
      isOccupationMissing: false,
      isTypedInstead: false,
      isStored: false,
      isUnsaved: false,
    });
  }
}

export const GuideContext = createContext<CodesGuide | undefined>(undefined);
export const useGuide = (): CodesGuide => useContext(GuideContext)!;
