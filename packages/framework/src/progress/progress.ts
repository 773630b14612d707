import { observable, runInAction, when } from 'mobx';

/** The running activities by id. Several can have the same id, so they are counted. */
export class Activities {
  private readonly running = observable.map<string, number>();

  /**
   * Counts the work as running until it ends, and returns the same promise. The caller has to
   * handle its errors, because the browser won't report them as unhandled.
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

/**
 * Knows what is loading, being saved or processed. Loading indicators ask for an activity by its
 * id. Some code waits until nothing is running.
 */
export class ProgressService {
  static readonly registeredName = 'ProgressService';
  readonly loading = new Activities();
  readonly saving = new Activities();
  readonly processing = new Activities();

  async whenFree(): Promise<void> {
    await when(() =>
      [this.loading, this.saving, this.processing].every((activities) => activities.isFree),
    );
  }
}
