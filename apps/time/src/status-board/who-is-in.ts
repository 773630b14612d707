import { Load } from '@vandrel/framework/load';
import { Tracker } from '@vandrel/framework/tracking';
import type { TimeAccount } from '@vandrel/time/account';
import { type StatusType, statusTypes } from '@vandrel/time/codes';
import { onNotice } from '@vandrel/time/notices';
import type { StatusBoardEntry, TimePreference } from '@vandrel/time/records';
import { sortBy } from 'es-toolkit';

export interface Board {
  /** Who is there comes first. */
  people: readonly StatusBoardEntry[];
  counts: Readonly<Record<StatusType, number>>;
  preference: TimePreference;
}

/** In milliseconds. */
const refreshAfter = 60_000;
/** So long a refresh may fail without a word: what came before still says enough. */
const patience = 5 * refreshAfter;

const { WORKING, AT_MEAL, ON_BREAK, ABSENT, OUT } = statusTypes;
const order: readonly StatusType[] = [WORKING, AT_MEAL, ON_BREAK, ABSENT, OUT];

/** Where the colleagues are, as long as somebody looks. */
export class WhoIsIn {
  readonly board = new Load(() => this.look());
  private last: { board: Board; at: number } | undefined;

  constructor(private readonly account: TimeAccount) {}

  connect() {
    void this.board.run();
    const ticking = setInterval(this.refresh, refreshAfter / 4);
    document.addEventListener('visibilitychange', this.refresh);
    return [
      onNotice('EMPLOYEE_HAS_PUNCHED', this.board.again),
      this.board.end,
      () => {
        clearInterval(ticking);
        document.removeEventListener('visibilitychange', this.refresh);
      },
    ];
  }

  private readonly refresh = () => {
    if (!document.hidden && this.last && Date.now() - this.last.at >= refreshAfter) void this.board.again();
  };

  private async look(): Promise<Board> {
    try {
      const [{ value }, preference] = await Promise.all([
        this.account.call('EMPLOYEE.STATUSBOARD.GET_STATUS_BOARD', {}),
        this.account.preference(),
      ]);
      const people = sortBy(value, [({ StatusType }) => order.indexOf(StatusType), 'FirstName', 'LastName']);
      const counts = { [WORKING]: 0, [AT_MEAL]: 0, [ON_BREAK]: 0, [ABSENT]: 0, [OUT]: 0 };
      for (const { StatusType } of people) counts[StatusType] += 1;
      this.last = { board: { people, counts, preference }, at: Date.now() };
    } catch (error) {
      if (!this.last || Date.now() - this.last.at > patience) throw error;
      Tracker.errors.log(error);
    }
    return this.last.board;
  }
}
