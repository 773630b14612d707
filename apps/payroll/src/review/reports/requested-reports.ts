import type { PayrollKey } from '@vandrel/payroll/service';
import { difference, isEqual } from 'es-toolkit';

/**
 * The reports that were last requested. The service also creates them while the user is elsewhere
 * in the portal.
 */
export class RequestedReports {
  private key: PayrollKey | undefined;
  private pay: string | undefined;
  private reports: readonly string[] = [];

  /** `pay` identifies the pay that the reports contain, if it is known. */
  remember(key: PayrollKey, pay: string | undefined, reports: readonly string[]): void {
    this.key = key;
    this.pay = pay;
    this.reports = reports;
  }
  areOf(key: PayrollKey): boolean {
    return isEqual(this.key, key);
  }
  /** True if all these reports were requested, and the pay hasn't changed since. */
  include(pay: string | undefined, reports: readonly string[]): boolean {
    return pay !== undefined && pay === this.pay && difference(reports, this.reports).length === 0;
  }
}
