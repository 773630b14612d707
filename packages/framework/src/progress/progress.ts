import { observable, runInAction, when } from 'mobx';

/** What is going on under each id. Several may share one, so they are counted. */
export class Activities {
  private readonly running = observable.map<string, number>();

  /**
   * Gives back the very promise, so that its owner can keep working with it. Somebody must: a failure that nobody handles is
   * not reported, since it counts as seen here.
   */
  registerActivity<P extends PromiseLike<unknown>>(id: string, work: P): P {
    this.count(id, 1);
    const end = () => this.count(id, -1);
    work.then(end, end);
    return work;
  }

  isActive(id: string): boolean {
    return this.running.has(id);
  }

  get isFree(): boolean {
    return this.running.size === 0;
  }

  private count(id: string, change: number) {
    runInAction(() => {
      const count = (this.running.get(id) ?? 0) + change;
      if (count > 0) this.running.set(id, count);
      else this.running.delete(id);
    });
  }
}

/** Busy displays ask it by the id of an activity, and some steps wait until nothing runs. */
export class ProgressService {
  static readonly registeredName = 'ProgressService';
  readonly loading = new Activities();
  readonly saving = new Activities();
  readonly processing = new Activities();

  async whenFree(): Promise<void> {
    await when(() => [this.loading, this.saving, this.processing].every((activities) => activities.isFree));
  }
}
