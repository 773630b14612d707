import { analytics, type Dimensions } from '@vandrel/framework/analytics';
import { payrollDimensions } from '../../services/payroll-analytics';

const inGrid = {
  area: 'QUICK_PAYROLL',
  where: 'DIMENSION32_HTML_DIALOG',
  view: 'GRID_LAYOUT_GRID',
} as const;
const ofColumns = {
  ...inGrid,
  81: 'DIMENSION81_HTML_TO_HTML',
  leadsTo: 'DIMENSION92_PAY_ENTRY_GRID',
  inside: 'QUICK_PAYROLL_TILE_BANNER',
  158: null,
} as const;

const deletions = {
  INITIATE: undefined,
  CONFIRM: 'PYQ:0428:20190619',
  CANCEL: 'PYQ:0429:20190619',
};

/** Analytics events for the spreadsheet. `sheet` is the record that `SheetUsageTracker` creates. */
export const sheetAnalytics = analytics(payrollDimensions, {
  resizeColumn: (title: string, width: number, sheet: Dimensions) => ({
    action: 'GA_RESIZE_COLUMN',
    ...ofColumns,
    ...sheet,
    label: title,
    eventId: 'PYQ:0348:20190513',
    121: width,
  }),
  rearrangeColumns: (title: string, direction: 'Left' | 'Right', sheet: Dimensions) => ({
    action: 'GA_REARRANGE_COLUMNS',
    ...ofColumns,
    ...sheet,
    label: `Move ${title} ${direction}`,
    eventId: 'PYQ:0347:20190513',
  }),
  /** `isByButton` is false if full screen ended because the user left the page. */
  toggleFullScreen: (
    isEntering: boolean,
    isByButton: boolean,
    pages: string,
    sheet: Dimensions,
  ) => {
    const mode = isEntering ? 'FULL_SCREEN_MODE' : 'NORMAL_SCREEN_MODE';
    return {
      action: isEntering ? 'ENTER_FULL_SCREEN_MODE_LABEL' : 'EXIT_FULL_SCREEN_MODE_LABEL',
      ...inGrid,
      ...sheet,
      eventId: isEntering ? 'PYQ:0413:20190619' : 'PYQ:0414:20190619',
      49: mode,
      153: 1,
      option: mode,
      192: pages,
      ...(!isEntering && {
        control: isByButton ? 'DIMENSION34_BUTTON' : 'DIMENSION34_NEGATIVE_SPACE',
      }),
    };
  },
  deleteCheckRow: (row: number, sheet: Dimensions) => ({
    action: 'EDIT_CHECK_SELECTIONS',
    ...inGrid,
    ...sheet,
    label: 'DELETE_CHECK_ROW',
    eventId: 'PYQ:0425:20190619',
    inside: `Check Row #${row}`,
  }),
  deleteCheck: (step: keyof typeof deletions, isVendor: boolean, sheet: Dimensions) => ({
    action: `DELETE_CHECK_${step}`,
    ...inGrid,
    ...sheet,
    eventId: 'PYQ:0427:20190619',
    '05': deletions[step],
    17: isVendor ? 'Vendor' : undefined,
    114: isVendor ? 'Vendor' : undefined,
  }),
  /** Sends the service's message for the first refused check. */
  refuseEdit: (text: string, workerId: string | undefined, sheet: Dimensions) => ({
    action: 'EDIT_CHECK_SELECTIONS_ERROR',
    ...sheet,
    label: text,
    where: 'DIMENSION32_PAYROLLENTRY',
    '05': 'PYQ:5101:20220527',
    message: text,
    subject: 'Deduction',
    77: workerId,
    inside: 'Editable Grid: Assignments',
    person: workerId,
  }),
  filter: (isCustom: boolean, filter: Dimensions) => ({
    action: 'FILTER_WORKERS_APPLY',
    label: 'VANDREL_FILTER',
    eventId: 'PAYQ_EVENTS_203',
    64: isCustom ? 'CUSTOM_FILTER' : 'STANDARD_FILTER',
    subject: isCustom ? 'DYNAMIC_FILTER' : 'STATIC_FILTER',
    ...filter,
  }),
  openActions: (isVendor: boolean, sheet: Dimensions) => ({
    action: 'INVOKE_CHECK_ACTIONS_MENU',
    ...inGrid,
    ...sheet,
    label: 'INVOKE_CHECK_ACTIONS_MENU',
    eventId: 'PYQ:0420:20190619',
    17: isVendor ? 'Vendor' : undefined,
  }),
  closeActions: (sheet: Dimensions) => ({
    action: 'CLOSE_CHECK_ACTIONS_MENU',
    ...inGrid,
    ...sheet,
    label: 'CLOSE_CHECK_ACTIONS_MENU',
    eventId: 'PYQ:0420:20190619',
    17: 'Vendor',
  }),
  openVendor: (agencyType: string, templateId: string | undefined) => ({
    action: 'VIEW_VENDOR_DETAILS',
    ...inGrid,
    label: 'OPEN_IN_COMPANY_SETTINGS_LABEL',
    eventId: 'PYQ:0021:20190807',
    17: 'Vendor',
    77: agencyType,
    leadsTo: 'Company Settings: Vendor Details',
    template: templateId ?? 'REGULAR_CHECK_TEMPLATE',
  }),
});
