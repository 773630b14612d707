import { criticalTransaction, startMeasure } from '@vandrel/framework/measured';
import { Tracker } from '@vandrel/framework/tracking';
import type { TimeAccount } from '@vandrel/time/account';
import type { TimeOperations } from '@vandrel/time/operations';

type Call = Parameters<TimeAccount['call']>[0];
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
  /** The same for companies without the newer summary. */
  classic: string;
  tag: string;
  /** What has to have ended, one way or the other. */
  calls: readonly Call[];
}
/** What people do with the summary, each measured until all that it needs is there. */
const definitions = {
  LOAD_TIMECARDSUMMARY: {
    name: 'ADMIN_TIMECARD_LOAD_SUMMARY',
    label: 'Load [TimeApp TimeCardSummary]',
    classic: 'Load [TimeApp AdminTimeCardStage]',
    tag: 'time card load',
    calls: [data, totals, ...insights],
  },
  NAVIGATE_TIMECARDSUMMARY: {
    name: 'ADMIN_TIMECARD_DATE_NAVIGATION',
    label: 'DateNav [TimeApp TimeCardSummary]',
    classic: 'DateNav [TimeApp AdminTimeCard]',
    tag: 'time card date navigation',
    calls: [data, totals, ...insights],
  },
  SEARCH_TIMECARDSUMMARY: {
    name: 'ADMIN_TIMECARD_SEARCH',
    label: 'Search [TimeApp TimeCardSummary]',
    classic: 'Search [TimeApp AdminTimeCard]',
    tag: 'time card search',
    calls: [data, totals],
  },
  FILTER_TIMECARDSUMMARY: {
    name: 'ADMIN_TIMECARD_FILTER',
    label: 'Filter [TimeApp TimeCardSummary]',
    classic: 'Filter [TimeApp AdminTimeCard]',
    tag: 'time card filter',
    calls: [data, totals],
  },
  BATCH_APPROVE_TIMECARDSUMMARY: {
    name: 'ADMIN_TIMECARD_BATCH_APPROVE',
    label: 'ApproveAll [TimeApp TimeCardSummary]',
    classic: 'ApproveAll [TimeApp AdminTimeCard]',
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
  /** Nobody will ask for the others any more. */
  isLeft?: boolean;
  stop(): void;
}

/** There is one at a time: what begins anew ends the one before. Its name and id go along with every call meanwhile. */
export class Transactions {
  private running: Running | undefined;

  constructor(private readonly isClassic = false) {}

  start(type: TransactionType): void {
    if (this.running?.type === type) return;
    this.end();
    const { name, label, classic, tag, calls } = definitions[type];
    const txid = Tracker.generateUUID();
    const record = { category: 'TimeApp', type: 'measure', tags: ['admin', tag], criticalTransaction: criticalTransaction(name, txid) };
    const stop = startMeasure(this.isClassic ? classic : label, record);
    this.running = { type, txid, left: new Set(calls), out: 0, stop };
  }

  /** Whoever gives up ends it, too: what was measured so far counts. */
  end(): void {
    this.running?.stop();
    this.running = undefined;
  }

  /** Nobody will ask for what it still waits for: somebody is back where they were. */
  leave(): void {
    if (this.running) this.running.isLeft = true;
    if (this.running?.out === 0) this.end();
  }

  async call<Name extends Call>(
    account: TimeAccount,
    name: Name,
    params: TimeOperations[Name]['params'],
  ): Promise<Partial<TimeOperations[Name]['answer']>> {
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
        const isOver = running.left.size === 0 || (running.isLeft && running.out === 0);
        if (isOver && this.running === running) this.end();
      }
    }
  }
}
