import { Action } from '@vandrel/framework/action';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { logAndSwallow, UserCancellationError } from '@vandrel/framework/errors';
import { Load } from '@vandrel/framework/load';
import type { Place } from '@vandrel/framework/place';
import { repeatWhileVisible } from '@vandrel/framework/refreshing-load';
import { workerTasks } from '@vandrel/people/tasks';
import {
  ineligibleReasonPrefixes,
  type TaxCreditScreening,
  taxCredit,
} from '@vandrel/people/tax-credit';
import { WindowOpener } from './window-opener';

export interface TaxCreditDrawerContext {
  caid: string;
  taskId: string;
}
export const taxCreditMessageArea = 'docmanagement-tax-credit';

/**
 * Returns why a person can't be screened. The service's text starts with a fixed phrase for each
 * reason.
 */
export function reasonIn(
  ineligibleReason: string,
): keyof typeof ineligibleReasonPrefixes | undefined {
  const reasons = Object.keys(
    ineligibleReasonPrefixes,
  ) as (keyof typeof ineligibleReasonPrefixes)[];
  return reasons.find((reason) => ineligibleReason.startsWith(ineligibleReasonPrefixes[reason]));
}

/** How often the result is checked, in milliseconds. */
const checkInterval = 30_000;

/**
 * The screening for a tax credit that companies can get for new employees. An outside service asks
 * the employee some questions in a new window.
 */
export class TaxCredit {
  readonly drawer = new DrawerBase<TaxCreditDrawerContext>();
  readonly load = new Load((context: TaxCreditDrawerContext) => this.loadScreening(context));
  readonly windows = new WindowOpener(() => this.loadAddress());
  /**
   * Opens the questions. Without `url`, the user has clicked the button, because the browser had
   * blocked the window.
   */
  readonly opening = new Action(
    (url?: string) => (url ? this.windows.openUrl(url) : this.windows.openBlockedUrl()),
    taxCreditMessageArea,
  );

  connect({ id }: Place) {
    void this.drawer.register(this, { id, init: () => void this.begin() });
    // The user may have answered the questions in the other window.
    const checkResult = () => {
      const isOpen = this.load.value?.screeningUrl && this.load.state === 'loaded';
      if (isOpen) void this.load.reload();
    };
    return [this.leave, this.load.end, repeatWhileVisible(checkResult, checkInterval)];
  }

  private async begin(): Promise<void> {
    const context = this.drawer.context!;
    await this.load.clearAndLoad(context);
    const { screeningUrl } = this.load.value ?? {};
    if (screeningUrl) await this.opening.run(screeningUrl);
  }
  private async loadScreening({
    caid,
    taskId,
  }: TaxCreditDrawerContext): Promise<TaxCreditScreening> {
    const screening = await taxCredit.screening({ caid, taskId });
    if (screening.isCompleted) workerTasks.tellChange(caid);
    // The employee can't answer the questions any more. The task is completed, as it would
    // otherwise stay open forever.
    else if (reasonIn(screening.ineligibleReason ?? '') === 'hireDatePassed')
      await workerTasks.complete(caid, taskId).catch(logAndSwallow('The task stays open.'));
    return screening;
  }
  /**
   * The questions may have been answered since the last check. The mobile app doesn't notice when
   * the page becomes visible again.
   */
  private leave = () => {
    if (this.load.value?.screeningUrl) workerTasks.tellChange(this.drawer.context!.caid);
  };
  private async loadAddress(): Promise<string> {
    const { screeningUrl } = await this.loadScreening(this.drawer.context!);
    if (screeningUrl) return screeningUrl;
    void this.load.reload();
    throw new UserCancellationError('There is nothing left to answer.');
  }
}
