import type { Query } from '@vandrel/framework/list';
import type { TimeAccount } from '@vandrel/time/account';
import type { TimeOperations } from '@vandrel/time/operations';
import { type MeasuredStep, startStep } from '@vandrel/time/step';
import { isEqual, omit } from 'es-toolkit';
import type { SummaryListFilters } from './summary-list';

type Call = Parameters<TimeAccount['call']>[0];
const data = 'ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_DATA';
const totals = 'ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_GRAND_TOTALS';
const insights = [
  'ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_INSIGHTS_DATA',
  'ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_INSIGHTS_DATA_HIGHLIGHTS',
] as const;

interface Definition {
  /** The name that the time service uses. */
  name: string;
  label: string;
  /** The label for companies without the newer summary. */
  classicLabel: string;
  tag: string;
  /** The requests that have to end, successfully or not. */
  calls: readonly Call[];
}
/** The user's steps in the summary. Each is measured until all its requests have ended. */
const definitions = {
  LOAD_TIMECARDSUMMARY: {
    name: 'ADMIN_TIMECARD_LOAD_SUMMARY',
    label: 'Load [TimeApp TimeCardSummary]',
    classicLabel: 'Load [TimeApp AdminTimeCardStage]',
    tag: 'time card load',
    calls: [data, totals, ...insights],
  },
  NAVIGATE_TIMECARDSUMMARY: {
    name: 'ADMIN_TIMECARD_DATE_NAVIGATION',
    label: 'DateNav [TimeApp TimeCardSummary]',
    classicLabel: 'DateNav [TimeApp AdminTimeCard]',
    tag: 'time card date navigation',
    calls: [data, totals, ...insights],
  },
  SEARCH_TIMECARDSUMMARY: {
    name: 'ADMIN_TIMECARD_SEARCH',
    label: 'Search [TimeApp TimeCardSummary]',
    classicLabel: 'Search [TimeApp AdminTimeCard]',
    tag: 'time card search',
    calls: [data, totals],
  },
  FILTER_TIMECARDSUMMARY: {
    name: 'ADMIN_TIMECARD_FILTER',
    label: 'Filter [TimeApp TimeCardSummary]',
    classicLabel: 'Filter [TimeApp AdminTimeCard]',
    tag: 'time card filter',
    calls: [data, totals],
  },
  BATCH_APPROVE_TIMECARDSUMMARY: {
    name: 'ADMIN_TIMECARD_BATCH_APPROVE',
    label: 'ApproveAll [TimeApp TimeCardSummary]',
    classicLabel: 'ApproveAll [TimeApp AdminTimeCard]',
    tag: 'time card approve all',
    calls: ['ADMIN.TIMETRACK.TIMECARD.APPROVE', data],
  },
} as const satisfies Record<string, Definition>;
type TransactionType = keyof typeof definitions;

interface Running {
  type: TransactionType;
  step: MeasuredStep;
  /** The requests that still have to end. */
  pendingCalls: Set<Call>;
  runningCallCount: number;
  /** True if the pending requests that aren't running won't be sent any more. */
  expectsNoMoreCalls?: boolean;
  stop(): void;
}

/**
 * Measures one step at a time. A new step ends the previous one. All requests meanwhile carry the
 * step's name and id.
 */
export class SummaryMeasurements {
  private running: Running | undefined;
  private lastQuery: Pick<Query<SummaryListFilters>, 'search' | 'filters'> | undefined;

  constructor(private readonly isClassic = false) {}

  /** Starts the step that fits what has changed in the query. */
  startFor({ search, filters: { ...filters } }: Query<SummaryListFilters>) {
    const { lastQuery } = this;
    this.lastQuery = { search, filters };
    if (!lastQuery) return this.start('LOAD_TIMECARDSUMMARY');
    if (!isEqual(lastQuery.filters.period, filters.period))
      return this.start('NAVIGATE_TIMECARDSUMMARY');
    if (lastQuery.search !== search) return this.start('SEARCH_TIMECARDSUMMARY');
    if (!isEqual(omit(lastQuery.filters, ['period']), omit(filters, ['period'])))
      this.start('FILTER_TIMECARDSUMMARY');
  }

  start(type: TransactionType): void {
    if (this.running?.type === type) return;
    this.end();
    const { name, label, classicLabel, tag, calls } = definitions[type];
    const started = startStep(this.isClassic ? classicLabel : label, name, ['admin', tag], {
      type: 'measure',
    });
    this.running = { type, ...started, pendingCalls: new Set(calls), runningCallCount: 0 };
  }

  /** Also called if the user cancels. The time measured so far still counts. */
  end(): void {
    this.running?.stop();
    this.running = undefined;
  }

  /**
   * Called when the remaining data is already there, because the user has gone back to an earlier
   * view. Its requests won't be sent.
   */
  expectNoMoreCalls(): void {
    if (!this.running) return;
    this.running.expectsNoMoreCalls = true;
    if (this.running.runningCallCount === 0) this.end();
  }

  async call<Name extends Call>(
    account: TimeAccount,
    name: Name,
    params: TimeOperations[Name]['params'],
  ): Promise<Partial<TimeOperations[Name]['answer']>> {
    const { running } = this;
    const isMeasured =
      running && (definitions[running.type].calls as readonly Call[]).includes(name);
    if (isMeasured) {
      running.pendingCalls.add(name);
      running.runningCallCount += 1;
    }
    try {
      return await account.call(name, params, running?.step);
    } finally {
      if (isMeasured) {
        running.runningCallCount -= 1;
        running.pendingCalls.delete(name);
        const isOver =
          running.pendingCalls.size === 0 ||
          (running.expectsNoMoreCalls && running.runningCallCount === 0);
        if (isOver && this.running === running) this.end();
      }
    }
  }
}
