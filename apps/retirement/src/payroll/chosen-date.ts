import type { Day } from '@vandrel/core/day';
import { observed } from '@vandrel/framework/observed';

/**
 * What a `SubmissionSelector` tells, for whoever goes on with it. It may be told a moment after they have pressed the button; what there
 * is to know about the day keeps them there until they press it again.
 */
export class ChosenDate {
  checkDate: Day = '';
  isRepeated = false;
  isLate = false;
  /** Somebody wants to go on with what is still being looked at. */
  isAwaited = false;

  constructor(private readonly use: (checkDate: Day) => unknown) {
    observed(this);
  }

  setCheckDate(checkDate: Day, isRepeated: boolean, isLate: boolean): void {
    const { isAwaited } = this;
    Object.assign(this, { checkDate, isRepeated, isLate, isAwaited: false });
    if (isAwaited && checkDate && !isRepeated && !isLate) void this.use(checkDate);
  }
  /** From a form that is valid. */
  goOn(): unknown {
    if (this.checkDate) return this.use(this.checkDate);
    this.isAwaited = true;
    return undefined;
  }
}
