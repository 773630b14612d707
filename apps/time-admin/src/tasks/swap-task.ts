import { standardFormatName } from '@vandrel/core/person-name';
import { trackOutcome } from '@vandrel/framework/analytics';
import { Load } from '@vandrel/framework/load';
import { translator } from '@vandrel/framework/locale';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { measuredTransactions } from '@vandrel/time/codes';
import type { UserId } from '@vandrel/time/records';
import { rightsIn } from '@vandrel/time/rights';
import { type ShiftRequester, type ShiftToDecide, taskTypes } from '@vandrel/time/tasks';
import { swapAnalytics, swapFactsOf, swapUsageTracker } from './swap-analytics';
import { swapReferenceOf } from './task-context';
import { TaskDrawer } from './task-drawer';
import type { TaskKind } from './task-kind';
import type { Key } from './texts/en';

const textOf = translator<Key>();

export type ShiftWithRequesters = ShiftToDecide &
  Required<Pick<ShiftToDecide, 'Requesters'>> & { showsWages: boolean };
/** The employees who get the shift, if several want it. */
interface SelectedRequesters {
  selectedShiftSwapRequesters: readonly number[];
}
/**
 * What each employee would earn with the shift. An employee is missing if they are paid in another
 * way, or if the estimate failed.
 */
export type Wages = ReadonlyMap<UserId, number>;

/** After this many failures in a row, the user isn't asked to try again any more. */
export const maxEstimateRetries = 3;

/** Returns the selected employees who still want the shift. */
const selectedIn = (
  { Requesters }: ShiftWithRequesters,
  { selectedShiftSwapRequesters }: SelectedRequesters,
): readonly ShiftRequester[] =>
  Requesters.filter(({ ShiftSwapRequestID }) =>
    selectedShiftSwapRequesters.includes(ShiftSwapRequestID),
  );

const requestIdsOf = (requesters: readonly ShiftRequester[]): number[] =>
  requesters.map(({ ShiftSwapRequestID }) => ShiftSwapRequestID);

/** Returns a warning with the names, or `undefined` if there are none. */
function warningOf(
  warning: 'overtimeWarning' | 'conflictWarning',
  people: readonly ShiftRequester[],
): string | undefined {
  if (people.length === 0) return undefined;
  const names = people.map(({ FirstName, LastName }) => standardFormatName(FirstName, LastName));
  return textOf(`vandrel.app.time.admin.tasks.${warning}`, names.join(', '));
}

const shiftSwap: TaskKind<ShiftWithRequesters, SelectedRequesters> = {
  loadMeasure: {
    name: 'ShiftSwapRequest',
    tag: 'load shift swap request drawer',
    transaction: measuredTransactions.LOAD_ADMIN_TASK_SHIFTSWAP_DRAWER,
  },
  read: async ({ account, task }, step) => {
    const params = { ...swapReferenceOf(task), customerId: task.CustomerID };
    const [shift, access] = await Promise.all([
      account.record('ADMIN.SCHEDULE.SHIFTSWAP.GET_SHIFT_SWAP_REQUEST', params, step),
      account.access(),
    ]);
    // Wages are only shown to users who may see pay rates, as the rate can be calculated from them.
    return {
      recordToDecide: {
        ...shift,
        Requesters: shift.Requesters ?? [],
        showsWages: rightsIn(access).section('PAY_RATES').view,
      },
    };
  },
  initialValues: () => ({ selectedShiftSwapRequesters: [] }),
  warnings: ({ record, entered }) => {
    const selectedRequesters = selectedIn(record, entered);
    const withOvertime = selectedRequesters.filter(({ OvertimeSecs = 0 }) => OvertimeSecs > 0);
    const withConflict = selectedRequesters.filter(({ HasConflict }) => HasConflict);
    return {
      overtime: warningOf('overtimeWarning', withOvertime),
      conflict: warningOf('conflictWarning', withConflict),
    };
  },
  // A selected employee may have withdrawn their request.
  relevantValues: (record, entered) => [
    record.StartDateTime,
    record.EndDateTime,
    record.LaborLevelName,
    selectedIn(record, entered).length,
  ],
  send: ({ account, task, record, entered, isApproved: isApprove }) => {
    const ShiftSwapRequestIDs = isApprove ? requestIdsOf(selectedIn(record, entered)) : [];
    const params = { ...swapReferenceOf(task), isApprove, ShiftSwapRequestIDs, mgrNote: '' };
    return account.call('ADMIN.SCHEDULE.SHIFTSWAP.DECIDE_SHIFT_SWAP_REQUEST', params);
  },
};

export class SwapTask {
  readonly task = new TaskDrawer(shiftSwap, swapUsageTracker);
  readonly wages = new Load(() => this.getEstimatedWagesForUsers());
  /** How many estimates in a row have failed. */
  private failureCount = 0;
  /** True after the user has tried to select more employees than there are shifts. */
  hasTooManyChosen = false;

  constructor() {
    observed(this);
  }

  connect(place: Place) {
    this.task.connect(place);
    return this.wages.end;
  }

  get isPickUp(): boolean {
    return this.task.edit.context?.taskData.TaskType === taskTypes.SCHEDULE_SWAP_PICK;
  }
  get selectedRequestIds(): readonly number[] {
    const { record, edit } = this.task;
    return record && edit.value ? requestIdsOf(selectedIn(record, edit.value)) : [];
  }
  get canApprove(): boolean {
    return !this.isPickUp || this.selectedRequestIds.length > 0;
  }
  updateSelectedRequesters(requestId: number, isChecked: boolean) {
    const { selectedRequestIds, task } = this;
    // If the service doesn't send the number of shifts, there is no limit here. The service then
    // refuses if there are too many.
    const { NumberOfShifts = Number.POSITIVE_INFINITY, Requesters } = task.record!;
    this.hasTooManyChosen = isChecked && selectedRequestIds.length >= NumberOfShifts;
    if (this.hasTooManyChosen) {
      const requester = Requesters.find(
        ({ ShiftSwapRequestID }) => ShiftSwapRequestID === requestId,
      )!;
      return swapAnalytics.openTooltip(swapFactsOf(this.task), NumberOfShifts, requester.UserID);
    }
    const others = selectedRequestIds.filter((id) => id !== requestId);
    task.edit.change({ selectedShiftSwapRequesters: isChecked ? [...others, requestId] : others });
  }

  private async getEstimatedWagesForUsers(): Promise<Wages> {
    const { account, record } = this.task;
    const { ShiftSwapRequestID, Requesters, Poster } = record!;
    const shiftSwapRequestId =
      (this.isPickUp && Requesters[0]?.ShiftSwapRequestID) || ShiftSwapRequestID;
    const people = Poster ? [...Requesters, Poster] : Requesters;
    const userIDs = people.map(({ UserID }) => UserID).filter((id) => id > 0);
    const params = { shiftSwapRequestId, userIDs, assumedId: 'string' };
    const answer = await trackOutcome(
      account.call('ADMIN.SCHEDULE.SHIFTSWAP.GET_ESTIMATED_WAGES_FOR_USERS', params),
      this.reportEstimate,
    );
    const wages = new Map<UserId, number>();
    for (const { UserID, TotalWages, Success } of answer.EstimatedWagesForUsers ?? [])
      if (Success && TotalWages !== undefined) wages.set(UserID, TotalWages);
    return wages;
  }
  private reportEstimate(isDone: boolean) {
    const facts = swapFactsOf(this.task);
    swapAnalytics.estimateWages(facts, isDone);
    this.failureCount = isDone ? 0 : this.failureCount + 1;
    if (isDone) return;
    const canRetry = this.failureCount <= maxEstimateRetries;
    const notice = `Something went wrong. Could not calculate${canRetry ? ', try again' : ''}.`;
    if (facts.isPickUp) swapAnalytics.tellOfPickUp(facts, notice);
    else swapAnalytics.tellOfPosted(facts, notice);
  }
}
