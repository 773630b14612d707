import { analytics } from '@vandrel/framework/analytics';
import { payrollDimensions } from '../services/payroll-analytics';

export const arrangeAnalytics = analytics(payrollDimensions, {
  openLayouts: {
    action: 'INITIATE_CHANGE_LAYOUT',
    label: 'INVOKE_LAYOUT_LIST',
    eventId: 'PYQ:4143:20200824',
  },
  makeDefault: (name: string) => ({
    action: 'MAKE_DEFAULT_LAYOUT',
    label: name,
    eventId: 'PYQ:4143:20200824',
    detail: name,
  }),
  beginLayout: { start: 'Save earnings layout' },
  endLayout: (name: string, earnings: number) => ({
    stop: 'Save earnings layout',
    detail: name,
    156: earnings,
  }),
  savePreferences: ({
    grid_layout,
    implicitSave,
    line_dates,
  }: {
    grid_layout: string;
    implicitSave: boolean;
    line_dates: boolean;
  }) => ({
    action: 'Save payroll preferences',
    view: grid_layout,
    169: implicitSave ? 'AUTOSAVE_ON' : 'AUTOSAVE_OFF',
    189: line_dates ? 'LINE_DATES_ENABLED' : 'LINE_DATES_DISABLED',
  }),
});
