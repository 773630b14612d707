import { Subject } from 'rxjs';

/** Hands each value to all who have subscribed, in their order, before `onNext` returns. */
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

/** What the screens of a payroll tell one another. Whoever subscribes disposes of it when it goes. */
export const payrollEvents = {
  /** The drawer with a payee's checks goes on to another payee; both are counted from 1, in the order of `checkDrawerPayeeList`. */
  CHECK_DRAWER_NAVIGATION: new PayrollSubject<{ oldPayeeIndex: number; newPayeeIndex: number }>(),
  /** Without a value: the user has chosen another layout in the list. */
  LAYOUT_CHANGED: new PayrollSubject<LayoutChange | undefined>(),
  /** The section of the grouped layout for which the user has chosen another layout. */
  SECTION_LAYOUT_CHANGED: new PayrollSubject<string>(),
  CUSTOM_LAYOUT_MODIFIED: new PayrollSubject<string>(),
  CHECK_PRINT_STATUS_CHANGED: new PayrollSubject<{ success: boolean; isVendor?: boolean; workerIdForPug?: string }>(),
};
