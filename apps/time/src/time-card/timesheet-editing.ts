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

/** Of what has been typed, and not sent yet. */
export const timesheetFormId = 'TIMESHEET.TIMESHEETGRIDFORMID';
/** Where the time card shows why a timesheet was not taken. */
export const timesheetMessageArea = 'app.time.timecard.inline-error';

export interface EditedCard extends ShownCard {
  timesheet: TimesheetPreferences;
}

export interface TimesheetProps {
  host: TimeCardController;
  card: EditedCard;
  /** Another range has come while somebody was filling in one. */
  isReload: boolean;
}

/** Whether somebody fills in their time card by hand, instead of looking at it. */
export class TimesheetEditing {
  isOn = false;
  /** What they type in; none while another range is on its way. Each has a number of its own. */
  sheet: { key: number; card: EditedCard; isReload: boolean } | undefined = undefined;
  view: ComponentType<TimesheetProps> | undefined = undefined;
  /** On which way out the unsaved work is being asked about. */
  leaveTrigger = '';
  private count = 0;

  constructor() {
    observed(this);
  }

  /** Only those who fill in timesheets load the script for it. */
  async start(card: ShownCard): Promise<void> {
    if (this.isOn) return;
    timesheetAnalytics.edit(card);
    this.isOn = true;
    this.open(card, false);
    try {
      this.view = await findScreen('components', 'TIMESHEET')!.load();
    } catch (error) {
      this.end();
      inject(ServerMessageService).showFailure(timesheetMessageArea, error);
    }
  }
  /** The range has come, or is there anew. What somebody types in stays as it is. */
  show(card: ShownCard) {
    if (this.isOn && !this.sheet) this.open(card, true);
  }
  /** The range as it is stored takes the place of what was typed. */
  drop() {
    this.sheet = undefined;
  }
  end() {
    this.isOn = false;
    this.sheet = undefined;
  }

  async cancel(card: ShownCard): Promise<void> {
    timesheetAnalytics.cancel(card);
    if (!(await this.askToLeave('Cancel'))) return;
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

  private open(card: ShownCard, isReload: boolean) {
    const { timesheet } = card;
    this.count += 1;
    // It may have been switched off meanwhile.
    if (timesheet) this.sheet = { key: this.count, card: { ...card, timesheet }, isReload };
    else this.isOn = false;
  }
}
