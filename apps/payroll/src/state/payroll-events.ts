import { Subject } from 'rxjs';
import type { ChecksItem } from '../model/checks-item';

/** Hands each value to all who have subscribed, in their order, before `onNext` returns. */
class PayrollSubject<T = void> {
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
  /** Without a value: the user has chosen another layout in the list. */
  LAYOUT_CHANGED: new PayrollSubject<LayoutChange | undefined>(),
  /** The section of the grouped layout for which the user has chosen another layout. */
  SECTION_LAYOUT_CHANGED: new PayrollSubject<string>(),
  CUSTOM_LAYOUT_MODIFIED: new PayrollSubject<string>(),
  WORKER_NOTES_LOADED2: new PayrollSubject<unknown>(),
  CHECK_PRINT_STATUS_CHANGED: new PayrollSubject<{ success: boolean; isVendor?: boolean; workerIdForPug?: string }>(),
  FILTER_APPLY: new PayrollSubject<{ searchValue: string; payeeList: readonly { pk: string; worker: ChecksItem }[] }>(),
};
