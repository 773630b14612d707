import { PayrollApplicationConstants } from '../constants';
import type { PayrollPayee } from '../model/payroll-payee';
import type { Section } from '../state/pay-entry-state-manager';
import { PayrollState } from '../state/payroll-state';
import { PayeeSections } from './payee-sections';
import { PayrollEntryViewComponentMixin } from './payroll-entry-view-component-mixin';

/** The layout that shows all payees, in sections by how they are paid. */
export class PayrollGroupedViewComponent extends PayrollEntryViewComponentMixin {
  readonly gridLayout = PayrollApplicationConstants.GRID_LAYOUT_GROUPED;
  readonly sections = new PayeeSections();

  override connect(): (() => void)[] {
    return [
      ...super.connect(),
      ...this.sections.connect(),
      PayrollState.EVENTS.SECTION_LAYOUT_CHANGED.subscribe((section) =>
        this._handleLayoutChangedEvent(section),
      ).dispose,
      // Added payees are at the top, even if they don't match the search.
      this.drawers.onDrawerClosed(this.drawers.ADD_PAYEES_DRAWER_ID, ({ payload }) => {
        const [added] = payload.outgoingDrawerContext?.payees ?? [];
        if (added) void this.reveal(added, { expands: false });
      }),
    ];
  }

  get rows() {
    return this.sections.rows;
  }
  get shownPayees() {
    return this.sections.payees;
  }
  get foundPayees() {
    return this.sections.payees;
  }
  get allPayees() {
    return this.sections.allPayees;
  }
  get isFiltered() {
    return this.sections.isSearchActive;
  }
  protected async bringIntoView(): Promise<boolean> {
    this.sections.filterWorkers('');
    return true;
  }
  /** Loads only the checks of the visible payees, not of a whole section. */
  onPayeesDrawn(payees: readonly PayrollPayee[]) {
    this.checksInSight.show(payees);
  }

  /** The user's choice of a layout for a section replaces the layout that an import has created. */
  private _handleLayoutChangedEvent(section: string) {
    this.payrollState.overrideLayoutId = undefined;
    this.layouts.offerEarnings(this.payEntryStateManager.workers[section as Section]);
  }
}
