import type { BigDecimal } from '@vandrel/framework/big-decimal';
import { inject } from '@vandrel/framework/injector';
import { figureText } from '@vandrel/framework/money';
import { isSwitchedOn } from '@vandrel/framework/switches';
import { decimalToMinute } from '@vandrel/payroll/figures';
import { PayrollState } from '../state/payroll-state';

/** Hours as some companies write them: 7:30 for seven and a half. Checks keep them as decimals, to four places. */
export class PayrollTimeFormatterService {
  static readonly registeredName = 'payrollTimeFormatterService';
  private readonly state = inject(PayrollState);

  /** Where companies have no such choice any more, nobody can take back what they have chosen before. */
  getMinutesPref(): boolean {
    return isSwitchedOn('PAYROLL_MINUTES_ENTRY') && (this.state.payrollPreferences.minutesPreference ?? false);
  }
  setMinutesPref(minutesPreference: boolean): void {
    this.state.payrollPreferences = { ...this.state.payrollPreferences, minutesPreference };
  }

  /** For figures that nobody writes over, such as totals. */
  textOf(hours: BigDecimal | undefined): string {
    if (!hours) return '–';
    return this.getMinutesPref() ? decimalToMinute(hours.toString()) : figureText(hours);
  }
}
