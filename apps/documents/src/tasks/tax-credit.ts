import { Action } from '@vandrel/framework/action';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { logAndSwallow, UserCancellationError } from '@vandrel/framework/errors';
import { Load } from '@vandrel/framework/load';
import type { Place } from '@vandrel/framework/place';
import { repeatWhileVisible } from '@vandrel/framework/refreshing-load';
import { workerTasks } from '@vandrel/people/tasks';
import { ineligibleReasonPrefixes, type TaxCreditScreening, taxCredit } from '@vandrel/people/tax-credit';
import { WindowOpener } from './window-opener';

export interface TaxCreditDrawerContext {
  caid: string;
  taskId: string;
}
export const taxCreditMessageArea = 'docmanagement-tax-credit';

/** Why somebody can't be screened. What the service says begins with it. */
export function reasonIn(ineligibleReason: string): keyof typeof ineligibleReasonPrefixes | undefined {
  const reasons = Object.keys(ineligibleReasonPrefixes) as (keyof typeof ineligibleReasonPrefixes)[];
  return reasons.find((reason) => ineligibleReason.startsWith(ineligibleReasonPrefixes[reason]));
}

/** In milliseconds. */
const looksEvery = 30_000;

/** Whether hiring somebody brings their company a tax credit, an outside service asks them in a window of its own. */
export class TaxCredit {
  readonly drawer = new DrawerBase<TaxCreditDrawerContext>();
  readonly load = new Load((context: TaxCreditDrawerContext) => this.read(context));
  readonly windows = new WindowOpener(() => this.address());
  /** Without an address, by the user's own click. */
  readonly opening = new Action((url?: string) => (url ? this.windows.openUrl(url) : this.windows.openBlockedUrl()), taxCreditMessageArea);

  connect({ id }: Place) {
    void this.drawer.register(this, { id, init: () => void this.begin() });
    // Whoever comes back from the other window may be done.
    const look = () => void (this.load.value?.screeningUrl && this.load.state === 'loaded' && this.load.again());
    return [this.leave, this.load.end, repeatWhileVisible(look, looksEvery)];
  }

  private async begin(): Promise<void> {
    const context = this.drawer.context!;
    await this.load.run(context);
    const { screeningUrl } = this.load.value ?? {};
    if (screeningUrl) await this.opening.run(screeningUrl);
  }
  private async read({ caid, taskId }: TaxCreditDrawerContext): Promise<TaxCreditScreening> {
    const screening = await taxCredit.screening({ caid, taskId });
    if (screening.isCompleted) workerTasks.tellChange(caid);
    // Nobody can do it any more: else it would stand among their open tasks for good.
    else if (reasonIn(screening.ineligibleReason ?? '') === 'hireDatePassed')
      await workerTasks.complete(caid, taskId).catch(logAndSwallow('The task stays open.'));
    return screening;
  }
  /** The questions may have been answered since somebody last looked: in the phone app no page hears that it is seen again. */
  private leave = () => {
    if (this.load.value?.screeningUrl) workerTasks.tellChange(this.drawer.context!.caid);
  };
  private async address(): Promise<string> {
    const { screeningUrl } = await this.read(this.drawer.context!);
    if (screeningUrl) return screeningUrl;
    void this.load.again();
    throw new UserCancellationError('There is nothing left to answer.');
  }
}
