import type { Day } from '@vandrel/core/day';
import { observed } from '@vandrel/framework/observed';

/**
 * The check date from a `SubmissionSelector`. It may arrive a moment after the user has clicked the
 * button. If there is a warning about the date, the user has to click again.
 */
export class ChosenDate {
  checkDate: Day = '';
  isRepeated = false;
  isLate = false;
  /** True if the user has clicked the button, but the date is still being checked. */
  isAwaited = false;

  constructor(private readonly use: (checkDate: Day) => unknown) {
    observed(this);
  }

  setCheckDate(checkDate: Day, isRepeated: boolean, isLate: boolean): void {
    const { isAwaited } = this;
    Object.assign(this, { checkDate, isRepeated, isLate, isAwaited: false });
    if (isAwaited && checkDate && !isRepeated && !isLate) void this.use(checkDate);
  }
  /** Called when the form is valid. */
  submit(): unknown {
    if (this.checkDate) return this.use(this.checkDate);
    this.isAwaited = true;
    return undefined;
  }
}
