import type { BigDecimal } from '@vandrel/framework/big-decimal';
import { inject } from '@vandrel/framework/injector';
import { figureText } from '@vandrel/framework/money';
import { PayrollState } from '../state/payroll-state';

/** Hours as some companies write them: 7:30 for seven and a half. Checks keep them as decimals, to four places. */
export class PayrollTimeFormatterService {
  static readonly registeredName = 'payrollTimeFormatterService';
  constructor(private readonly state = inject(PayrollState)) {}

  getMinutesPref(): boolean {
    return this.state.payrollPreferences.minutesPreference ?? false;
  }
  setMinutesPref(minutesPreference: boolean): void {
    this.state.payrollPreferences = { ...this.state.payrollPreferences, minutesPreference };
  }

  /** For figures that nobody writes over, such as totals. */
  textOf(hours: BigDecimal): string {
    return this.getMinutesPref() ? this.decimalToMinute(hours.toString()) : figureText(hours);
  }

  /** "7.5" as "7:30". What is no number stays as it is. */
  decimalToMinute(hours: string): string {
    if (!/^-?\d*\.?\d+$/.test(hours)) return hours;
    const minutes = Math.round(Math.abs(Number(hours)) * 60);
    return `${hours.startsWith('-') ? '-' : ''}${Math.floor(minutes / 60)}:${`${minutes % 60}`.padStart(2, '0')}`;
  }

  /** "7:30" as "7.5", for `enter` of a check's line. What is written otherwise stays as it is. */
  minuteToDecimal(time: string): string {
    const [, sign = '', hours = '0', minutes] = /^(-?)(\d*):([0-5]\d)$/.exec(time.trim()) ?? [];
    return minutes === undefined ? time : `${sign}${Number((Number(hours) + Number(minutes) / 60).toFixed(4))}`;
  }
}
