import { type AccrualType, type AdminTimeOffAccrual, ledgerLine, type TimeOffBalance } from '@vandrel/time/time-off';
import { uniq } from 'es-toolkit';
import type { TimeOffPerson } from '../environment';
import { explainTimeOffRefusal, idempotentTimeOffSave } from './person';

type About = Pick<TimeOffPerson, 'account' | 'userId'>;

export async function readBalances({ account, userId: TLRUserID }: About): Promise<TimeOffBalance[]> {
  return (await account.call('ADMIN.TIMEOFFADMIN.TIMEOFFBALANCE.GET_TIME_OFF_BALANCES', { TLRUserID })).TimeOffBalances ?? [];
}

/** Of one kind of time off, the latest first. Without `types` everything. */
export async function readLedger(
  { account, userId: TLRUserID }: About,
  PayTypeID: number,
  TimeOffAccrualTypes: AccrualType[] = [],
): Promise<AdminTimeOffAccrual[]> {
  const asked = { TLRUserID, PayTypeID, TimeOffAccrualTypes };
  const { TimeOffAccruals = [] } = await account.call('ADMIN.TIMEOFFADMIN.TIMEOFFACCRUAL.GET_TIME_OFF_ACCRUAL_DATA', asked);
  return TimeOffAccruals.map(ledgerLine);
}

interface LedgerChanges<Change> {
  send(changes: Change[], requestId?: string): Promise<unknown>;
  isNew(change: Change): boolean;
  /** The line that has come of a new one: of which types it may be, and how it is known. */
  types: AccrualType[];
  idOf(line: AdminTimeOffAccrual): number;
  isIt(line: AdminTimeOffAccrual, added: Change): boolean;
}

/** The lines that a drawer edits. */
export function ledgerLineSaver<Change extends { PayTypeID: number }>(person: TimeOffPerson, of: LedgerChanges<Change>) {
  const send = (changes: Change[], requestId?: string) => explainTimeOffRefusal(of.send(changes, requestId));
  const entry = idempotentTimeOffSave<Change[], AdminTimeOffAccrual>(person, {
    send,
    find: async (changes) => {
      const kinds = uniq(changes.filter(of.isNew).map(({ PayTypeID }) => PayTypeID));
      return (await Promise.all(kinds.map((kind) => readLedger(person, kind, of.types)))).flat();
    },
    idOf: of.idOf,
    isIt: (line, changes) => changes.some((one) => of.isNew(one) && one.PayTypeID === line.PayTypeID && of.isIt(line, one)),
  });
  return {
    /** Saves several changes, each new line once. All of them are stored, or none: one tells of the others. */
    save(changes: Change[]): Promise<unknown> {
      // To change one, or to take it away, twice does no harm.
      return changes.some(of.isNew) ? entry.save(changes) : send(changes);
    },
    /** A stored one as it is by now, also where a colleague has made it one of another type; nothing once it is gone. */
    async now(line: AdminTimeOffAccrual): Promise<AdminTimeOffAccrual | undefined> {
      const kinds = uniq([line, ...(await readBalances(person))].map(({ PayTypeID }) => PayTypeID));
      const present = await Promise.all(kinds.map((kind) => readLedger(person, kind, of.types)));
      return present.flat().find((one) => of.idOf(one) === of.idOf(line));
    },
  };
}
