import { criticalTransaction, startMeasure } from '@vandrel/framework/measured';
import { Tracker } from '@vandrel/framework/tracking';
import type { TimeAccount } from '@vandrel/time/account';
import type { TimeCardSummaryOperations } from '@vandrel/time/operations';

type Call = keyof TimeCardSummaryOperations;
const data = 'ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_DATA';
const totals = 'ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_GRAND_TOTALS';
const insights = [
  'ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_INSIGHTS_DATA',
  'ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_INSIGHTS_DATA_HIGHLIGHTS',
] as const;

interface Definition {
  /** As the time service knows it. */
  name: string;
  label: string;
  tag: string;
  /** What has to have ended, one way or the other. */
  calls: readonly Call[];
}
/** What people do with the summary, each measured until all that it needs is there. */
const definitions = {
  LOAD_TIMECARDSUMMARY: {
    name: 'ADMIN_TIMECARD_LOAD_SUMMARY',
    label: 'Load [TimeApp TimeCardSummary]',
    tag: 'time card load',
    calls: [data, totals, ...insights],
  },
  NAVIGATE_TIMECARDSUMMARY: {
    name: 'ADMIN_TIMECARD_DATE_NAVIGATION',
    label: 'DateNav [TimeApp TimeCardSummary]',
    tag: 'time card date navigation',
    calls: [data, totals, ...insights],
  },
  SEARCH_TIMECARDSUMMARY: {
    name: 'ADMIN_TIMECARD_SEARCH',
    label: 'Search [TimeApp TimeCardSummary]',
    tag: 'time card search',
    calls: [data, totals],
  },
  FILTER_TIMECARDSUMMARY: {
    name: 'ADMIN_TIMECARD_FILTER',
    label: 'Filter [TimeApp TimeCardSummary]',
    tag: 'time card filter',
    calls: [data, totals],
  },
  BATCH_APPROVE_TIMECARDSUMMARY: {
    name: 'ADMIN_TIMECARD_BATCH_APPROVE',
    label: 'ApproveAll [TimeApp TimeCardSummary]',
    tag: 'time card approve all',
    calls: ['ADMIN.TIMETRACK.TIMECARD.APPROVE', data],
  },
} as const satisfies Record<string, Definition>;
type TransactionType = keyof typeof definitions;

interface Running {
  type: TransactionType;
  txid: string;
  left: Set<Call>;
  /** Calls that are on their way. */
  out: number;
  stop(): void;
}

/** There is one at a time: what begins anew ends the one before. Its name and id go along with every call meanwhile. */
export class Transactions {
  private running: Running | undefined;

  start(type: TransactionType): void {
    if (this.running?.type === type) return;
    this.end();
    const { name, label, tag, calls } = definitions[type];
    const txid = Tracker.generateUUID();
    const record = { category: 'TimeApp', type: 'measure', tags: ['admin', tag], criticalTransaction: criticalTransaction(name, txid) };
    const stop = startMeasure(label, record);
    this.running = { type, txid, left: new Set(calls), out: 0, stop };
  }

  /** Whoever gives up ends it, too: what was measured so far counts. */
  end(): void {
    this.running?.stop();
    this.running = undefined;
  }

  /** Nobody will ask for what it still waits for: somebody is back where they were. */
  endUnlessBusy(): void {
    if (this.running?.out === 0) this.end();
  }

  async call<Name extends Call>(
    account: TimeAccount,
    name: Name,
    params: TimeCardSummaryOperations[Name]['params'],
  ): Promise<TimeCardSummaryOperations[Name]['answer']> {
    const { running } = this;
    const waits = running && (definitions[running.type].calls as readonly Call[]).includes(name);
    if (waits) {
      running.left.add(name);
      running.out += 1;
    }
    try {
      return await account.call(name, params, running && { transaction: definitions[running.type].name, txid: running.txid });
    } finally {
      if (waits) {
        running.out -= 1;
        running.left.delete(name);
        if (running.left.size === 0 && this.running === running) this.end();
      }
    }
  }
}
