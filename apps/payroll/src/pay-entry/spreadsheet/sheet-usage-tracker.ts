import { capitalize } from 'es-toolkit';
import {
  type AdvancedFilterEvent,
  criteriaOf,
  getFilterCriteriaString,
} from '../../model/payee-filter';
import type { PayrollCheck } from '../../model/payroll-check';
import { clientType } from '../../services/payroll-analytics';
import { ListUsageTracker } from '../list/list-usage-tracker';
import type { PayrollPowerGridViewComponent } from './payroll-power-grid-view-component';
import { sheetAnalytics } from './sheet-analytics';
import { type LockedColumnName, lockedColumnWidths } from './sheet-columns';

/** Reports how users arrange the spreadsheet, and what they do with its rows. */
export class SheetUsageTracker extends ListUsageTracker {
  constructor(private readonly sheet: PayrollPowerGridViewComponent) {
    super(sheet);
  }

  trackColumnResize(id: string): void {
    const { columns } = this.sheet;
    const width = Object.hasOwn(lockedColumnWidths, id)
      ? columns.widthOf(id as LockedColumnName)
      : (this.sheet.columnOf(id)?.width ?? 0);
    sheetAnalytics.resizeColumn(this.titleOf(id), width, this.sheetRecord);
  }
  trackColumnMove(id: string, direction: 'Left' | 'Right'): void {
    sheetAnalytics.rearrangeColumns(this.titleOf(id), direction, this.sheetRecord);
  }
  trackFullScreen(isEntering: boolean, isByButton = true): void {
    const { page, pages, collection } = this.sheet.pages.paging;
    sheetAnalytics.toggleFullScreen(
      isEntering,
      isByButton,
      collection.length > 0 ? `Page ${page} of ${pages}` : 'Page 0 of 0',
      this.sheetRecord,
    );
  }
  trackRowDeletion(row: number): void {
    sheetAnalytics.deleteCheckRow(row, this.sheetRecord);
  }
  trackCheckDeletion(step: 'INITIATE' | 'CONFIRM' | 'CANCEL'): void {
    sheetAnalytics.deleteCheck(step, this.sheet.isVendorGrid, this.sheetRecord);
  }
  trackRefusal({ messages, payee }: PayrollCheck): void {
    sheetAnalytics.refuseEdit(
      messages[0]!.messageText,
      payee.worker?.workerID?.entityKey,
      this.sheetRecord,
    );
  }
  /** Reports only applied filters. */
  override readonly trackFilterEvent = ({ name, data }: AdvancedFilterEvent): void => {
    if (name !== 'APPLY') return;
    const filter = { ...this.sheet.pages.activeFilter, ...data };
    const paid = criteriaOf(filter).filter(({ key }) => key === 'CHECK');
    sheetAnalytics.filter(filter.internalType === 'CUSTOM', {
      chosen: filter.filterCount,
      65: this.employeeCount,
      shown: this.sheet.payEntryStateManager.payPeriodTotals.checkCount,
      detail: capitalize(paid.length === 1 ? paid[0]!.value : 'ALL'),
      184: getFilterCriteriaString(filter),
    });
  };
  trackMenuOpening(): void {
    sheetAnalytics.openActions(this.sheet.isVendorGrid, this.sheetRecord);
  }
  trackMenuClosing(): void {
    if (this.sheet.isVendorGrid) sheetAnalytics.closeActions(this.sheetRecord);
  }

  private get employeeCount(): number {
    return this.sheet.payrollState.payeeList.filter(({ isVendor }) => !isVendor).length;
  }
  private titleOf(id: string): string {
    const { component, measure } = this.sheet.columnOf(id) ?? {};
    return component ? `${component.name} ${measure}` : id;
  }
  private get sheetRecord() {
    const { columns, payrollState: state, payEntryStateManager: entry, pages } = this.sheet;
    const { selectedPayPeriod: payPeriod, payrollPreferences } = state;
    return {
      shown: `${columns.shownColumns.length} columns`,
      108: pages.sortOrder,
      checkDate: payPeriod?.checkDate?.day,
      139: entry.payPeriodTotals.checkCount,
      141: clientType(),
      status: payPeriod?.payPeriodStatusType?.id ?? 'UNKNOWN_STATE',
      156: columns.shownColumns.filter(({ component }) => component).length,
      157: this.employeeCount,
      162: columns.shownColumns.map(({ id }) => this.titleOf(id)).join(','),
      165: payPeriod?.frequencyType ? 'SCHEDULED_PAYROLL_DIALOG' : 'UNSCHEDULED_PAYROLL_DIALOG',
      169: state.isImplicitSave ? 'AUTOSAVE_ON' : 'AUTOSAVE_OFF',
      180: pages.paging.pageSize,
      189: payrollPreferences.line_dates
        ? 'LINE_DATES_ENABLED_CONSTANT'
        : 'LINE_DATES_DISABLED_CONSTANT',
    };
  }
}
