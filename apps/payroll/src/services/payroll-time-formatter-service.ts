import type { BigDecimal } from '@vandrel/framework/big-decimal';
import { inject } from '@vandrel/framework/injector';
import { figureText } from '@vandrel/framework/money';
import { isSwitchedOn } from '@vandrel/framework/switches';
import { decimalToMinute } from '@vandrel/payroll/figures';
import { PayrollState } from '../state/payroll-state';

/**
 * Formats hours as hours and minutes, such as 7:30 for 7.5. Checks store them as decimals with four
 * places.
 */
export class PayrollTimeFormatterService {
  static readonly registeredName = 'payrollTimeFormatterService';
  private readonly state = inject(PayrollState);

  /** False without the feature switch, because users then couldn't undo an earlier choice. */
  getMinutesPref(): boolean {
    return (
      isSwitchedOn('PAYROLL_MINUTES_ENTRY') &&
      (this.state.payrollPreferences.minutesPreference ?? false)
    );
  }
  setMinutesPref(minutesPreference: boolean): void {
    this.state.payrollPreferences = { ...this.state.payrollPreferences, minutesPreference };
  }

  /** Formats hours for read-only figures, such as totals. */
  textOf(hours: BigDecimal | undefined): string {
    if (!hours) return '–';
    return this.getMinutesPref() ? decimalToMinute(hours.toString()) : figureText(hours);
  }
}
