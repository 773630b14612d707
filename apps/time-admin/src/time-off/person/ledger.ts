import {
  type AccrualType,
  type AdminTimeOffAccrual,
  ledgerLine,
  type TimeOffBalance,
} from '@vandrel/time/time-off';
import { uniq } from 'es-toolkit';
import type { TimeOffPerson } from '../environment';
import { explainTimeOffRefusal, idempotentTimeOffSave } from './person';

type About = Pick<TimeOffPerson, 'account' | 'userId'>;

export async function readBalances({
  account,
  userId: TLRUserID,
}: About): Promise<TimeOffBalance[]> {
  return (
    (await account.call('ADMIN.TIMEOFFADMIN.TIMEOFFBALANCE.GET_TIME_OFF_BALANCES', { TLRUserID }))
      .TimeOffBalances ?? []
  );
}

/**
 * Loads the lines for one type of time off, the latest first. Without `TimeOffAccrualTypes`, it
 * loads all kinds of lines.
 */
export async function readLedger(
  { account, userId: TLRUserID }: About,
  PayTypeID: number,
  TimeOffAccrualTypes: AccrualType[] = [],
): Promise<AdminTimeOffAccrual[]> {
  const asked = { TLRUserID, PayTypeID, TimeOffAccrualTypes };
  const { TimeOffAccruals = [] } = await account.call(
    'ADMIN.TIMEOFFADMIN.TIMEOFFACCRUAL.GET_TIME_OFF_ACCRUAL_DATA',
    asked,
  );
  return TimeOffAccruals.map(ledgerLine);
}

interface LedgerChanges<Change> {
  send(changes: Change[], requestId?: string): Promise<unknown>;
  isNew(change: Change): boolean;
  /**
   * Used to find a new line after it was saved: its possible types, its id, and whether it matches
   * the change.
   */
  types: AccrualType[];
  idOf(line: AdminTimeOffAccrual): number;
  isIt(line: AdminTimeOffAccrual, added: Change): boolean;
}

/** Returns functions that save and reload the ledger lines of a drawer. */
export function ledgerLineSaver<Change extends { PayTypeID: number }>(
  person: TimeOffPerson,
  of: LedgerChanges<Change>,
) {
  const send = (changes: Change[], requestId?: string) =>
    explainTimeOffRefusal(of.send(changes, requestId));
  const entry = idempotentTimeOffSave<Change[], AdminTimeOffAccrual>(person, {
    send,
    find: async (changes) => {
      const kinds = uniq(changes.filter(of.isNew).map(({ PayTypeID }) => PayTypeID));
      return (await Promise.all(kinds.map((kind) => readLedger(person, kind, of.types)))).flat();
    },
    idOf: of.idOf,
    isIt: (line, changes) =>
      changes.some(
        (one) => of.isNew(one) && one.PayTypeID === line.PayTypeID && of.isIt(line, one),
      ),
  });
  return {
    /**
     * Saves several changes. New lines are never saved twice. The service saves all changes or
     * none, so if one is found, all are saved.
     */
    save(changes: Change[]): Promise<unknown> {
      // Changing or deleting a line twice does no harm, so only new lines need protection.
      return changes.some(of.isNew) ? entry.save(changes) : send(changes);
    },
    /**
     * Loads the current state of a saved line. It also finds the line if a colleague has changed
     * its type of time off. Resolves with `undefined` if it was deleted.
     */
    async now(line: AdminTimeOffAccrual): Promise<AdminTimeOffAccrual | undefined> {
      const kinds = uniq([line, ...(await readBalances(person))].map(({ PayTypeID }) => PayTypeID));
      const present = await Promise.all(kinds.map((kind) => readLedger(person, kind, of.types)));
      return present.flat().find((one) => of.idOf(one) === of.idOf(line));
    },
  };
}
