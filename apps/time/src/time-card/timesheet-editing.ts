import { logAndSwallow } from '@vandrel/framework/errors';
import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { findScreen } from '@vandrel/framework/manifests';
import { observed } from '@vandrel/framework/observed';
import { ServerMessageService } from '@vandrel/framework/server-messages';
import type { TimesheetPreferences } from '@vandrel/time/timesheets';
import type { ComponentType } from 'react';
import type { ShownCard, TimeCardController } from './time-card-controller';
import { timesheetAnalytics } from './timesheet-analytics';

/** The id of the form, for the check on unsaved changes. */
export const timesheetFormId = 'TIMESHEET.TIMESHEETGRIDFORMID';
export const timesheetMessageArea = 'app.time.timecard.inline-error';

export interface CardWithTimesheet extends ShownCard {
  timesheet: TimesheetPreferences;
}

export interface TimesheetProps {
  host: TimeCardController;
  card: CardWithTimesheet;
  /** True if the range was loaded again while the user was editing. */
  isReload: boolean;
}

/** Controls whether the user edits the timesheet or only views the time card. */
export class TimesheetEditing {
  isOn = false;
  /**
   * The open timesheet. Undefined while another range is loading. The `key` resets the form for
   * each one.
   */
  sheet: { key: number; card: CardWithTimesheet; isReload: boolean } | undefined = undefined;
  view: ComponentType<TimesheetProps> | undefined = undefined;
  /** The action that has opened the question about unsaved changes. */
  leaveTrigger = '';
  private count = 0;

  constructor() {
    observed(this);
  }

  /** The code for timesheets is loaded only when the user starts to edit. */
  async start(card: ShownCard): Promise<void> {
    if (this.isOn) return;
    timesheetAnalytics.edit(card);
    this.isOn = true;
    this.open(card, { isReload: false });
    try {
      this.view = await findScreen('components', 'TIMESHEET')!.load();
    } catch (error) {
      this.end();
      inject(ServerMessageService).showFailure(timesheetMessageArea, error);
    }
  }
  /** Called when a range is loaded. An open timesheet keeps the user's input. */
  showLoaded(card: ShownCard) {
    if (this.isOn && !this.sheet) this.open(card, { isReload: true });
  }
  /** Discards the user's input. The next loaded range replaces it. */
  discardInput() {
    this.sheet = undefined;
  }
  end() {
    this.isOn = false;
    this.sheet = undefined;
  }

  async cancel(card: ShownCard): Promise<void> {
    timesheetAnalytics.cancel(card);
    const mayLeave = await this.askToLeave('Cancel');
    if (!mayLeave) return;
    inject(ServerMessageService).getRegisteredClearMessagesHandler(timesheetMessageArea)?.();
    this.end();
  }
  async askToLeave(trigger: string): Promise<boolean> {
    this.leaveTrigger = trigger;
    try {
      await inject(FormManager).dirtyPrompt(timesheetFormId);
      return true;
    } catch (reason) {
      logAndSwallow('The user stays with the timesheet.')(reason);
      return false;
    } finally {
      this.leaveTrigger = '';
    }
  }

  private open(card: ShownCard, { isReload }: { isReload: boolean }) {
    const { timesheet } = card;
    this.count += 1;
    // The company may have turned off timesheets meanwhile.
    if (timesheet) this.sheet = { key: this.count, card: { ...card, timesheet }, isReload };
    else this.isOn = false;
  }
}
