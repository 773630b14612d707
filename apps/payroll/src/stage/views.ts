import type { ComponentType } from 'react';
import { PayrollApplicationConstants } from '../constants';
import { isOpenForEntry } from '../model/pay-period';
import type { PayPeriod } from '../remote';

const { START_PAYROLL_VIEW, PAYROLL_ENTRY_VIEW, PAYROLL_ITT_VIEW, REVIEW_PAYROLL_VIEW } = PayrollApplicationConstants;

/** The way through a payroll, as the stepper shows it. */
export const steps = ['start', 'enterPay', 'review', 'submit'] as const;
export type Step = (typeof steps)[number];

interface PayrollView {
  step: Step;
  /** The code comes when the view is first shown. */
  load(): Promise<ComponentType>;
  /** A side trip: neither `next()` nor `back()` leads to it. */
  isAside?: true;
}

/**
 * What the stage shows of an open payroll, in the order of the way through it. Another view joins with a line here, and with
 * its texts in the manifest.
 *
 * - A view takes no props. When it is drawn, `PayrollState` and the managers around it have the payroll, with the user's rights.
 *   It goes from the page when another one is shown, and what it holds goes with it.
 * - The stage draws title, dates and stepper above it, so its own headings begin with `h2`.
 * - Its buttons stand in `<StageActions>` of `./stage-actions`: beside the title, on a phone in a bar at the foot of the page.
 *   The quiet ones come first, the primary one last.
 * - It leaves by `inject(PayrollStage)` of `./payroll-stage`: `next()`, `back()`, `toCenter()` or `show(viewId)`. These ask about
 *   unsaved pay themselves, and resolve when the other view is there or the user has stayed. `hasNext` says whether there is one.
 */
export const views = {
  [START_PAYROLL_VIEW]: { step: 'start', load: () => import('../start/start-payroll-view').then((view) => view.StartPayrollView) },
  [PAYROLL_ENTRY_VIEW]: { step: 'enterPay', load: () => import('../pay-entry/grid-view-router').then((view) => view.GridViewRouter) },
  [REVIEW_PAYROLL_VIEW]: { step: 'review', load: () => import('../review/review-payroll-view').then((view) => view.ReviewPayrollView) },
  [PAYROLL_ITT_VIEW]: {
    step: 'start',
    isAside: true,
    load: () => import('../time-import/payroll-itt-view').then((view) => view.PayrollITTView),
  },
} as const satisfies Record<string, PayrollView>;

export type ViewId = keyof typeof views;
const viewIds = Object.keys(views) as readonly ViewId[];
export const isViewId = (id: unknown): id is ViewId => viewIds.includes(id as ViewId);
export const way = viewIds.filter((id) => !('isAside' in views[id]));

/** The wished view, if the payroll's status allows it. Once submitted, a payroll can be looked at, but not started again. */
export function viewFor(payPeriod: PayPeriod, wished?: ViewId): ViewId {
  const isOver = !isOpenForEntry(payPeriod);
  if (wished && !(isOver && views[wished].step === 'start')) return wished;
  if (isOver) return way.at(-1)!;
  return payPeriod.payPeriodStatusType.id === 'INITIAL' ? START_PAYROLL_VIEW : PAYROLL_ENTRY_VIEW;
}
