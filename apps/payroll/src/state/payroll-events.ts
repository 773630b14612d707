import { Subject } from 'rxjs';

/** A subject that passes each value to all subscribers, in their order, before `onNext` returns. */
class PayrollSubject<T> {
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

/** The events between the screens of a payroll. Subscribers must dispose of their subscription. */
export const payrollEvents = {
  /**
   * The check drawer has moved to another payee. The indexes start at 1, in the order of
   * `checkDrawerPayeeList`.
   */
  CHECK_DRAWER_NAVIGATION: new PayrollSubject<{ oldPayeeIndex: number; newPayeeIndex: number }>(),
  /** Sent when another layout applies. Without a value, the user has chosen it in the list. */
  LAYOUT_CHANGED: new PayrollSubject<LayoutChange | undefined>(),
  /** The section of the grouped view for which the user has chosen another layout. */
  SECTION_LAYOUT_CHANGED: new PayrollSubject<string>(),
  CUSTOM_LAYOUT_MODIFIED: new PayrollSubject<string>(),
  CHECK_PRINT_STATUS_CHANGED: new PayrollSubject<{
    success: boolean;
    isVendor?: boolean;
    workerIdForPug?: string;
  }>(),
};
