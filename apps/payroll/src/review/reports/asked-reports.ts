import type { PayrollKey } from '@vandrel/payroll/service';
import { difference, isEqual } from 'es-toolkit';

/** What the service was asked for last. It makes that also while somebody is elsewhere in the portal. */
export class AskedReports {
  private key: PayrollKey | undefined;
  private pay: string | undefined;
  private reports: readonly string[] = [];

  /** `pay`: what they tell of, as far as that is known. */
  note(key: PayrollKey, pay: string | undefined, reports: readonly string[]): void {
    Object.assign(this, { key, pay, reports });
  }
  isAbout(key: PayrollKey): boolean {
    return isEqual(this.key, key);
  }
  /** All of these, and pay hasn't changed since. */
  has(pay: string | undefined, reports: readonly string[]): boolean {
    return pay !== undefined && pay === this.pay && difference(reports, this.reports).length === 0;
  }
}
