import { RefreshingLoad } from '@vandrel/framework/refreshing-load';
import { type TimeAccount, undefinedIfMissing } from '@vandrel/time/account';
import { type StatusType, statusTypes } from '@vandrel/time/codes';
import { onNotice } from '@vandrel/time/notices';
import type { StatusBoardEntry, TimePreference } from '@vandrel/time/records';
import { sortBy } from 'es-toolkit';

interface Board {
  /** Colleagues who are at work come first. */
  people: readonly StatusBoardEntry[];
  counts: Readonly<Record<StatusType, number>>;
  preference: TimePreference;
}

const minute = 60_000;
const { WORKING, AT_MEAL, ON_BREAK, ABSENT, OUT } = statusTypes;
const statusOrder: readonly (StatusType | undefined)[] = [
  WORKING,
  AT_MEAL,
  ON_BREAK,
  ABSENT,
  OUT,
  undefined,
];
const rankOf = ({ StatusType }: StatusBoardEntry) => statusOrder.indexOf(StatusType);

/** Loads the colleagues' statuses, and updates them while the board is visible. */
export class WhoIsIn {
  private readonly refreshing = new RefreshingLoad(() => this.readBoard(), minute);
  readonly board = this.refreshing.load;
  readonly renew = this.refreshing.renew;

  constructor(private readonly account: TimeAccount) {}

  connect() {
    return [this.refreshing.start(), onNotice('EMPLOYEE_HAS_PUNCHED', this.renew)];
  }

  /** False only if the service says that there is no board. */
  get hasBoard(): boolean {
    return this.board.state !== 'loaded' || this.board.value !== undefined;
  }

  private async readBoard(): Promise<Board | undefined> {
    const [entries, preference] = await Promise.all([
      this.account.rows('EMPLOYEE.STATUSBOARD.GET_STATUS_BOARD', {}).catch(undefinedIfMissing),
      this.account.preference(),
    ]);
    if (!entries?.length) return undefined;
    const people = sortBy(entries, [rankOf, 'FirstName', 'LastName']);
    const counts = { [WORKING]: 0, [AT_MEAL]: 0, [ON_BREAK]: 0, [ABSENT]: 0, [OUT]: 0 };
    for (const { StatusType } of people) if (StatusType !== undefined) counts[StatusType] += 1;
    return { people, counts, preference };
  }
}
