import { Load } from '@vandrel/framework/load';
import { delay } from 'es-toolkit';
import { payrollTileService } from './tile-service';

/**
 * How long the upcoming dates wait for the current payroll, in milliseconds. The payroll stands
 * above them, so the page would jump if it came later.
 */
const longestWait = 500;

/** Loads the sections of the payroll tile for one company, each on its own. */
export class PayrollTileController {
  readonly current: Load<Awaited<ReturnType<typeof payrollTileService.current>>>;
  readonly dates: Load<Awaited<ReturnType<typeof payrollTileService.dates>>>;
  /** These lists load when their dialogs open. */
  readonly upcoming: Load<Awaited<ReturnType<typeof payrollTileService.upcoming>>>;
  readonly previous: Load<Awaited<ReturnType<typeof payrollTileService.previous>>>;

  private hasBegun = false;

  constructor(caid: string) {
    this.current = new Load(() => payrollTileService.current(caid));
    this.dates = new Load(() => payrollTileService.dates(caid));
    this.previous = new Load(() => payrollTileService.previous(caid));
    this.upcoming = new Load(async () =>
      payrollTileService.upcoming(caid, await this.current.whenLoaded()),
    );
  }

  connect() {
    return [this.current.end, this.dates.end, this.upcoming.end, this.previous.end];
  }

  /**
   * Resolves with `undefined` if the user may not run payroll. If the payroll loads slowly, the
   * tile appears without waiting for it.
   */
  async load(): Promise<this | undefined> {
    const { current, dates, hasBegun } = this;
    this.hasBegun = true;
    const payrollLoads = current.keepAndLoad();
    const datesWaitLongEnough = async () => {
      await dates.clearAndLoad();
      await (dates.value ? delay(longestWait) : payrollLoads);
    };
    await (hasBegun ? payrollLoads : Promise.race([payrollLoads, datesWaitLongEnough()]));
    return current.state === 'loaded' && current.value === undefined ? undefined : this;
  }
}
