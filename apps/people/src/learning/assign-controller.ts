import { latestCallGuard, OVERTAKEN } from '@vandrel/core/latest-call-guard';
import { observed } from '@vandrel/framework/observed';
import { Tracker } from '@vandrel/framework/tracking';
import type { PersonKey } from '@vandrel/people/person';
import type { OfferedTraining, TrainingType } from '@vandrel/people/records';
import { runInAction } from 'mobx';
import { learningService } from './learning-service';

/** The delay between the last keystroke and the search in the learning system, in milliseconds. */
const searchDelay = 250;

export class AssignController {
  trainingType: TrainingType | undefined = undefined;
  term = '';
  /** Undefined until the first search has finished. */
  results: readonly OfferedTraining[] | undefined = undefined;
  training: OfferedTraining | undefined = undefined;
  isSearching = false;
  isSaving = false;
  /** After an error, the dialog can only be closed. */
  error: unknown = undefined;
  private readonly searches = latestCallGuard();
  private timer: ReturnType<typeof setTimeout> | undefined = undefined;

  constructor(private readonly person: PersonKey) {
    observed(this);
  }

  connect() {
    return this.stop;
  }

  chooseType(type: TrainingType | undefined): void {
    this.trainingType = type;
    this.search('');
  }
  search(term: string): void {
    this.stop();
    this.term = term;
    this.results = undefined;
    this.isSearching = Boolean(term.trim() && this.trainingType);
    if (this.isSearching) this.timer = setTimeout(() => void this.find(), searchDelay);
  }
  choose(training: OfferedTraining | undefined): void {
    this.search('');
    this.training = training;
  }

  async assign(): Promise<boolean> {
    const { trainingType, training } = this;
    if (!trainingType || !training || this.isSaving) return false;
    this.isSaving = true;
    try {
      await learningService().assign(this.person, trainingType, training);
      return true;
    } catch (error) {
      this.fail(error);
      return false;
    } finally {
      this.isSaving = false;
    }
  }

  private async find() {
    try {
      const results = await this.searches.take(
        learningService().search(this.person.ssoCaid, this.trainingType!, this.term.trim()),
      );
      if (results === OVERTAKEN) return;
      runInAction(() => Object.assign(this, { results, isSearching: false }));
    } catch (error) {
      this.fail(error);
    }
  }
  private stop() {
    clearTimeout(this.timer);
    this.searches.end();
    this.isSearching = false;
  }
  private fail(error: unknown) {
    Tracker.errors.log(error);
    Object.assign(this, { error: error ?? true, isSearching: false });
  }
}
