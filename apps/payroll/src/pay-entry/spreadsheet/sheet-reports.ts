import { ListReports } from '../list/list-reports';
import type { PayrollPowerGridViewComponent } from './payroll-power-grid-view-component';
import { sheetReports } from './sheet-analytics';
import { type Locked, locked } from './sheet-columns';

/** Tells how people arrange the spreadsheet, and what they do with its rows. */
export class SheetReports extends ListReports {
  constructor(private readonly sheet: PayrollPowerGridViewComponent) {
    super(sheet);
  }

  resizedColumn(id: string): void {
    const { columns } = this.sheet;
    const width = Object.hasOwn(locked, id) ? columns.widthOf(id as Locked) : (this.sheet.columnOf(id)?.width ?? 0);
    sheetReports.resizeColumn(this.titleOf(id), width, this.sheetRecord);
  }
  movedColumn(id: string, direction: 'Left' | 'Right'): void {
    sheetReports.rearrangeColumns(this.titleOf(id), direction, this.sheetRecord);
  }
  toggledFullScreen(isEntering: boolean): void {
    const { page, endIndex, collection } = this.sheet.pages.paging;
    sheetReports.toggleFullScreen(isEntering, collection.length > 0 ? `Page ${page} of ${endIndex}` : 'Page 0 of 0', this.sheetRecord);
  }
  deletedRow(row: number): void {
    sheetReports.deleteCheckRow(row, this.sheetRecord);
  }
  deletesCheck(step: 'INITIATE' | 'CONFIRM' | 'CANCEL'): void {
    sheetReports.deleteCheck(step, this.sheet.isVendorGrid, this.sheetRecord);
  }
  refused(text: string): void {
    sheetReports.trackEditError(text, this.sheetRecord);
  }
  openedMenu(): void {
    sheetReports.invokeCheckActions(this.sheet.isVendorGrid, this.sheetRecord);
  }
  closedMenu(): void {
    if (this.sheet.isVendorGrid) sheetReports.closeVendorActions(this.sheetRecord);
  }

  private titleOf(id: string): string {
    const { component, measure } = this.sheet.columnOf(id) ?? {};
    return component ? `${component.name} ${measure}` : id;
  }
  private get sheetRecord() {
    const { columns, payrollState: state, payEntryStateManager: entry, pages } = this.sheet;
    const { selectedPayPeriod: payPeriod, payrollPreferences } = state;
    return {
      93: `${columns.shown.length} columns`,
      108: pages.sortOrder,
      116: payPeriod?.checkDate?.day,
      139: entry.payPeriodTotals.checkCount,
      147: payPeriod?.payPeriodStatusType?.id ?? 'UNKNOWN_STATE',
      156: columns.shown.filter(({ component }) => component).length,
      157: state.payeeList.filter(({ isVendor }) => !isVendor).length,
      162: columns.shown.map(({ id }) => this.titleOf(id)).join(','),
      165: payPeriod?.frequencyType ? 'SCHEDULED_PAYROLL_DIALOG' : 'UNSCHEDULED_PAYROLL_DIALOG',
      169: state.isImplicitSave ? 'AUTOSAVE_ON' : 'AUTOSAVE_OFF',
      180: pages.paging.pageSize,
      189: payrollPreferences.line_dates ? 'LINE_DATES_ENABLED_CONSTANT' : 'LINE_DATES_DISABLED_CONSTANT',
    };
  }
}
