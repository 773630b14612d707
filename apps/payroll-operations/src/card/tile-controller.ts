import { Load } from '@vandrel/framework/load';
import { delay } from 'es-toolkit';
import { payrollTileService } from './tile-service';

/** How long the dates wait for the payroll, which stands before them: most often nothing moves then. */
const patience = 500;

/** What the sections of the tile show of a company. Each loads by itself, beside the others. */
export class PayrollTileController {
  readonly current: Load<Awaited<ReturnType<typeof payrollTileService.current>>>;
  readonly dates: Load<Awaited<ReturnType<typeof payrollTileService.dates>>>;
  /** They load when their dialogs open. */
  readonly upcoming: Load<Awaited<ReturnType<typeof payrollTileService.upcoming>>>;
  readonly previous: Load<Awaited<ReturnType<typeof payrollTileService.previous>>>;

  private hasBegun = false;

  constructor(caid: string) {
    this.current = new Load(() => payrollTileService.current(caid));
    this.dates = new Load(() => payrollTileService.dates(caid));
    this.previous = new Load(() => payrollTileService.previous(caid));
    this.upcoming = new Load(async () => payrollTileService.upcoming(caid, await this.current.whenLoaded()));
  }

  connect() {
    return [this.current.end, this.dates.end, this.upcoming.end, this.previous.end];
  }

  /** Resolves with nothing for a user who may not run payroll. A payroll that takes long follows in its place. */
  async load(): Promise<this | undefined> {
    const { current, dates, hasBegun } = this;
    this.hasBegun = true;
    const payroll = current.replace();
    await (hasBegun ? payroll : Promise.race([payroll, dates.run().then(() => (dates.value ? delay(patience) : payroll))]));
    return current.state === 'loaded' && current.value === undefined ? undefined : this;
  }
}
