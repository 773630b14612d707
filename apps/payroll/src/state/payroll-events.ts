import { Subject } from 'rxjs';
import type { ChecksItem } from '../model/checks-item';

/** Hands each value to all who have subscribed, in their order, before `onNext` returns. */
export class PayrollSubject<T = void> {
  private readonly values = new Subject<T>();

  onNext(value: T): void {
    this.values.next(value);
  }
  subscribe(hear: (value: T) => void): { dispose(): void } {
    const subscription = this.values.subscribe(hear);
    return { dispose: () => subscription.unsubscribe() };
  }
}

interface LayoutChange {
  layoutId: string;
  isFromCheckTemplate?: true;
  isFromDefaultChangeOrDelete?: true;
}

/** What the screens of a payroll tell one another. Whoever subscribes disposes of it when it goes. */
export const payrollEvents = {
  WORKER_CHECKS_SAVED: new PayrollSubject<{ workerPKs: readonly string[] }>(),
  CHECK_DRAWER_NAVIGATION: new PayrollSubject<{ oldPayeeIndex: number; newPayeeIndex: number }>(),
  LISTVIEW_UNLOADED: new PayrollSubject(),
  /** Nothing when the list layout's own choice has changed. */
  LAYOUT_CHANGED: new PayrollSubject<LayoutChange | undefined>(),
  /** The grouped layout has a choice for each section. */
  SECTION_LAYOUT_CHANGED: new PayrollSubject<string>(),
  CUSTOM_LAYOUT_MODIFIED: new PayrollSubject<string>(),
  WORKER_NOTES_LOADED2: new PayrollSubject<unknown>(),
  CHECK_PRINT_STATUS_CHANGED: new PayrollSubject<{ success: boolean; isVendor?: boolean; workerIdForPug?: string }>(),
  /** The service has it: also when nobody is at its review any more. */
  PAYROLL_SUBMITTED: new PayrollSubject(),
  FILTER_APPLY: new PayrollSubject<{ searchValue: string; payeeList: readonly { pk: string; worker: ChecksItem }[] }>(),
};
