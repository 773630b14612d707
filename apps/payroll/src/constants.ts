/** Names that the screens of a payroll share: views, layouts, groups of payees, message areas. */
export const PayrollApplicationConstants = {
  PAYROLL_CENTER: 'PAYROLL_CENTER',
  QUICK_PAYROLL: 'QUICK_PAYROLL',
  PAYROLL_ENTRY_VIEW: 'PAYROLL_ENTRY_VIEW',
  PAYROLL_LIST_VIEW: 'PAYROLL_LIST_VIEW',
  REVIEW_SUBMIT_PAYROLL: 'REVIEW_SUBMIT_PAYROLL',

  GRID_LAYOUT: 'grid_layout',
  GRID_LAYOUT_GROUPED: 'GROUPED',
  GRID_LAYOUT_LIST: 'LIST',
  GRID_LAYOUT_GRID: 'GRID',
  GRID_LAYOUT_DEFAULT: 'GROUPED',
  LINE_DATES: 'line_dates',
  PRIMARY_LINE_ITEM: 'primary_line_item',
  SECONDARY_LINE_ITEM: 'secondary_line_item',
  TERTIARY_LINE_ITEM: 'tertiary_line_item',
  SORT_ORDER: 'sort_order',

  ALL_EMPLOYEES: 'ALL_EMPLOYEES',
  NEWLY_ADDED_PAYEE: 'NEWLY_ADDED_PAYEE',
  ADVANCED_FILTER_TYPES: { QUICK: 'QUICK', SAVED: 'SAVED', CUSTOM: 'CUSTOM' },
  ADVANCED_FILTERS_EVENTS: {
    OPENED: 'OPENED',
    RESET: 'RESET',
    SELECT: 'SELECT',
    CREATE: 'CREATE',
    CANCELED: 'CANCELED',
    APPLY: 'APPLY',
  },

  PAYROLL_HEADER_M3_HANDLER_ID: 'vandrel.app.payroll.header.messages',
  PAYALL_GROUPVIEW_REFRESH_M3_HANDLER_ID: 'vandrel.app.payroll.payAll.messages',
  SECURITY_MASK_SIX_DOTS: '••••••',

  PAYROLL: 'Payroll',
  GROUP_TOTALS_ACTION_INITIAL: 'Initial load',
  GROUP_TOTALS_ACTION_UPDATE: 'Update',
} as const;
