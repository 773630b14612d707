import { findScreen } from '@vandrel/framework/manifests';
import type { StepView } from '@vandrel/framework/steps';
import type { PayPeriod } from '@vandrel/payroll/records';
import { PayrollApplicationConstants } from '../constants';
import { isOpenForEntry } from '../model/pay-period';
import type { Key } from '../texts/en';

const {
  START_PAYROLL_VIEW,
  PAYROLL_ENTRY_VIEW,
  PAYROLL_ITT_VIEW,
  REVIEW_PAYROLL_VIEW,
  REVIEW_SUBMIT_PAYROLL,
} = PayrollApplicationConstants;

/**
 * Loads a view by its id in the manifest. The views link to each other, so direct imports would be
 * circular.
 */
const load = (id: string) => () => findScreen('components', id)!.load();

/**
 * The views of an open payroll, in the order of its steps. To add a view, add a line here and one to
 * the manifest's `components`.
 *
 * - When a view is rendered, `PayrollState` already has the payroll and the user's rights.
 * - The stage renders the title, the dates and the steps above it. So headings in a view start with
 *   `h2`.
 * - Put its buttons into `<StageActions>`, with the primary button last.
 * - To go to another step, use `inject(PayrollStage)`.
 */
export const views = {
  [START_PAYROLL_VIEW]: { text: 'payroll.step.start', load: load(START_PAYROLL_VIEW) },
  [PAYROLL_ENTRY_VIEW]: { text: 'payroll.step.enterPay', load: load(PAYROLL_ENTRY_VIEW) },
  [REVIEW_PAYROLL_VIEW]: { text: 'payroll.step.review', load: load(REVIEW_PAYROLL_VIEW) },
  [REVIEW_SUBMIT_PAYROLL]: { text: 'payroll.step.submit' },
  [PAYROLL_ITT_VIEW]: { sideTripOf: START_PAYROLL_VIEW, load: load(PAYROLL_ITT_VIEW) },
} as const satisfies Record<string, StepView<string> & { text?: Key }>;

export type ViewId = keyof typeof views;
export const isViewId = (id: unknown): id is ViewId =>
  Object.entries(views).some(([view, { load }]: [string, StepView<string>]) => view === id && load);

/**
 * Returns the requested view if the payroll's status allows it. A submitted payroll can be viewed,
 * but not started again. The start view only opens while nobody is paid, because automatic checks
 * aren't created after that. It opens by default then, even if the payroll voids an earlier check.
 */
export function viewFor(payPeriod: PayPeriod, isAnybodyPaid: boolean, requested?: ViewId): ViewId {
  const isSubmitted = !isOpenForEntry(payPeriod);
  const isTooLate =
    (requested === START_PAYROLL_VIEW && (isSubmitted || isAnybodyPaid)) ||
    (requested === PAYROLL_ITT_VIEW && isSubmitted);
  if (requested && !isTooLate) return requested;
  if (isSubmitted) return REVIEW_PAYROLL_VIEW;
  return isAnybodyPaid ? PAYROLL_ENTRY_VIEW : START_PAYROLL_VIEW;
}
