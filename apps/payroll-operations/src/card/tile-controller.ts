import { Load } from '@vandrel/framework/load';
import { when } from 'mobx';
import { payrollTile } from './tile-service';

/** What the sections of the tile show of a company. Each loads by itself, beside the others. */
export class PayrollTileController {
  readonly current: Load<Awaited<ReturnType<typeof payrollTile.current>>>;
  readonly dates: Load<Awaited<ReturnType<typeof payrollTile.dates>>>;
  /** They load when their dialogs open. */
  readonly upcoming: Load<Awaited<ReturnType<typeof payrollTile.upcoming>>>;
  readonly previous: Load<Awaited<ReturnType<typeof payrollTile.previous>>>;

  private hasBegun = false;

  constructor(caid: string) {
    this.current = new Load(() => payrollTile.current(caid));
    this.dates = new Load(() => payrollTile.dates(caid));
    this.previous = new Load(() => payrollTile.previous(caid));
    this.upcoming = new Load(async () => {
      if (this.current.state === 'failed') void this.current.again();
      await when(() => this.current.state !== 'loading');
      if (this.current.state === 'failed') throw this.current.error;
      return payrollTile.upcoming(caid, this.current.value);
    });
  }

  connect() {
    return [this.current.end, this.dates.end, this.upcoming.end, this.previous.end];
  }

  /** Resolves once the payroll is there or has failed: a user who may not run payroll has no use for the rest. */
  async load(): Promise<this | undefined> {
    const { current, dates, hasBegun } = this;
    this.hasBegun = true;
    if (!hasBegun) void dates.run();
    await (hasBegun ? current.again() : current.run());
    return this.current.state === 'loaded' && this.current.value === undefined ? undefined : this;
  }
}
