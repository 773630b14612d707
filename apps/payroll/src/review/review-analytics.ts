import { analytics, type Dimensions } from '@vandrel/framework/analytics';
import type { PaymentMethod } from '@vandrel/payroll/records';
import { payrollDimensions } from '../services/payroll-analytics';
import type { ReportPollingContext } from './reports/report-polling';

const openingMarks = (isView: boolean) => {
  const name = isView ? 'View all reports' : 'Download all reports';
  return { name, start: `${name}: Start`, end: `${name}: End` };
};
const allReportsAction = (isView: boolean | undefined) => {
  if (isView === undefined) return 'Reports: Create';
  return isView ? 'Reports: View all' : 'Reports: Download all';
};

interface PaymentState {
  isRtpDisabled: boolean;
  isSdachDisabled: boolean;
  defaultPaymentOptionForGA?: PaymentMethod;
}
const paymentDimensions = ({
  isRtpDisabled,
  isSdachDisabled,
  defaultPaymentOptionForGA,
}: PaymentState): Dimensions => ({
  area: `Real-time: ${isRtpDisabled ? 'closed' : 'open'}, same-day: ${isSdachDisabled ? 'closed' : 'open'}`,
  where: defaultPaymentOptionForGA,
});

export const reviewAnalytics = analytics(payrollDimensions, {
  beginLoading: { start: 'Review payroll' },
  endLoading: (checkDay: string) => ({ stop: 'Review payroll', checkDate: checkDay }),

  endPayment: (checkDay: string) => ({ mark: 'Payment options: End', checkDate: checkDay }),
  showPayment: (checkDay: string, state: PaymentState) => ({
    action: 'Payment options: Loaded',
    checkDate: checkDay,
    ...paymentDimensions(state),
  }),
  comparePayment: (state: PaymentState) => ({
    action: 'Payment options: Learn more',
    ...paymentDimensions(state),
  }),
  choosePayment: (source: string, state: PaymentState, chosen: PaymentMethod) => ({
    action: 'Payment options: Select',
    label: source,
    ...paymentDimensions(state),
    controlText: chosen,
  }),
  updatePayment: (EligibilityCount: string) => ({
    action: 'Payment options: Update',
    heap: true,
    EligibilityCount,
  }),

  beginReports: (id: string, isAutomatic: boolean) => ({
    start: `Reports ${id}`,
    controlText: isAutomatic,
  }),
  endReports: (
    record: Dimensions,
    {
      id,
      isAutoGeneration,
      isViewAfterPolling,
      initiatedFromRunAll,
    }: Pick<
      ReportPollingContext,
      'id' | 'isAutoGeneration' | 'isViewAfterPolling' | 'initiatedFromRunAll'
    >,
  ) => ({
    ...record,
    stop: `Reports ${id}`,
    isView: isViewAfterPolling,
    isFromRunAll: initiatedFromRunAll,
    controlText: isAutoGeneration,
  }),
  showReports: (record: Dimensions) => ({ ...record, action: 'Reports: Loaded' }),
  beginOpening: (isView: boolean) => ({ mark: openingMarks(isView).start }),
  requestAll: (count: number, isView: boolean | undefined, record: Dimensions) => ({
    ...record,
    action: allReportsAction(isView),
    value: count,
  }),
  endOpening: (isView: boolean) => {
    const { name, start, end } = openingMarks(isView);
    return {
      measure: name,
      since: start,
      mark: end,
      variable: name,
      label: 'Performance',
      ga: false,
    };
  },
  beginReport: { start: 'Report' },
  endReport: (record: Dimensions) => ({ ...record, stop: 'Report' }),
  openReport: (reportId: string, format: string, clientId: string | undefined) => ({
    action: 'Reports: Open',
    label: reportId,
    178: clientId === undefined ? format : `${format} ${clientId}`,
  }),
  manageReports: (record: Dimensions) => ({
    ...record,
    action: 'Reports: Manage',
    eventId: 'PYQ:5088:20220208',
    where: 'Manage reports',
    dim170: 'Manage reports link',
  }),

  showHold: (type: string, title: string, message: string, label?: string, holdTypes?: string) => ({
    action: 'Payroll hold banner',
    heap: true,
    type,
    title,
    unnumbered: { message },
    label,
    holdTypes,
  }),
});
