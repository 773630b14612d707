import { latest, OVERTAKEN } from '@vandrel/core/latest';
import { Logger } from '@vandrel/framework/logger';
import { makeAutoObservable, runInAction } from 'mobx';

const logger = Logger.get('vandrel.app.payroll.review');

/** One of the page's loads: it finishes or fails alone, and what it has brought goes with the page. */
export class PageLoad<T> {
  state: 'loading' | 'loaded' | 'failed' = 'loading';
  value: T | undefined = undefined;
  private readonly calls = latest();

  constructor(
    private readonly ask: () => Promise<T>,
    /** For the log. */
    private readonly failure = 'Load stopped because:',
  ) {
    makeAutoObservable<this, 'calls' | 'ask' | 'failure'>(
      this,
      { calls: false, ask: false, failure: false },
      { autoBind: true, deep: false },
    );
  }

  async run(): Promise<void> {
    this.state = 'loading';
    try {
      const value = await this.calls.take(this.ask());
      if (value === OVERTAKEN) return;
      runInAction(() => {
        this.value = value;
        this.state = 'loaded';
      });
    } catch (error) {
      logger.error(this.failure, error);
      runInAction(() => {
        this.state = 'failed';
      });
    }
  }

  end(): void {
    this.calls.end();
  }
}
