import {
  type AccrualType,
  type AdminTimeOffAccrual,
  ledgerLine,
  type TimeOffBalance,
} from '@vandrel/time/time-off';
import { uniq } from 'es-toolkit';
import type { TimeOffPerson } from '../environment';
import { explainTimeOffRefusal, idempotentTimeOffSave } from './person';

type AccountAndUser = Pick<TimeOffPerson, 'account' | 'userId'>;

export async function readBalances({
  account,
  userId: TLRUserID,
}: AccountAndUser): Promise<TimeOffBalance[]> {
  const { TimeOffBalances } = await account.call(
    'ADMIN.TIMEOFFADMIN.TIMEOFFBALANCE.GET_TIME_OFF_BALANCES',
    { TLRUserID },
  );
  return TimeOffBalances ?? [];
}

/**
 * Loads the lines for one type of time off, the latest first. Without `TimeOffAccrualTypes`, it
 * loads all kinds of lines.
 */
export async function readLedger(
  { account, userId: TLRUserID }: AccountAndUser,
  PayTypeID: number,
  TimeOffAccrualTypes: AccrualType[] = [],
): Promise<AdminTimeOffAccrual[]> {
  const params = { TLRUserID, PayTypeID, TimeOffAccrualTypes };
  const { TimeOffAccruals = [] } = await account.call(
    'ADMIN.TIMEOFFADMIN.TIMEOFFACCRUAL.GET_TIME_OFF_ACCRUAL_DATA',
    params,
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
  options: LedgerChanges<Change>,
) {
  const readLinesOf = async (records: readonly { PayTypeID: number }[]) => {
    const payTypeIds = uniq(records.map(({ PayTypeID }) => PayTypeID));
    const lines = await Promise.all(payTypeIds.map((id) => readLedger(person, id, options.types)));
    return lines.flat();
  };
  const send = (changes: Change[], requestId?: string) =>
    explainTimeOffRefusal(options.send(changes, requestId));
  const newLineSave = idempotentTimeOffSave<Change[], AdminTimeOffAccrual>(person, {
    send,
    find: (changes) => readLinesOf(changes.filter(options.isNew)),
    idOf: options.idOf,
    isIt: (line, changes) =>
      changes
        .filter(options.isNew)
        .some((added) => added.PayTypeID === line.PayTypeID && options.isIt(line, added)),
  });
  return {
    /**
     * Saves several changes. New lines are never saved twice. The service saves all changes or
     * none, so if one is found, all are saved.
     */
    save(changes: Change[]): Promise<unknown> {
      // Changing or deleting a line twice does no harm, so only new lines need protection.
      return changes.some(options.isNew) ? newLineSave.save(changes) : send(changes);
    },
    /**
     * Loads the current state of a saved line. It also finds the line if a colleague has changed
     * its type of time off. Resolves with `undefined` if it was deleted.
     */
    async readCurrentLine(line: AdminTimeOffAccrual): Promise<AdminTimeOffAccrual | undefined> {
      const balances = await readBalances(person);
      const currentLines = await readLinesOf([line, ...balances]);
      return currentLines.find((current) => options.idOf(current) === options.idOf(line));
    },
  };
}
