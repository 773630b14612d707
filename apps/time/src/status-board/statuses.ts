import { type StatusType, statusTypes } from '@vandrel/time/codes';
import type { Key } from './texts/en';

interface BoardStatus {
  status: StatusType;
  text: Key;
  /** The heading above the number of colleagues. */
  head: Key;
  look: string;
  autoId: string;
}

/** The order on the status board. */
export const statuses: readonly BoardStatus[] = [
  {
    status: statusTypes.WORKING,
    text: 'app.time.board.working',
    head: 'app.time.in',
    look: 'SUCCESS',
    autoId: 'clockedIn',
  },
  {
    status: statusTypes.ABSENT,
    text: 'app.time.board.absent',
    head: 'app.time.absent',
    look: 'ERROR',
    autoId: 'absent',
  },
  {
    status: statusTypes.AT_MEAL,
    text: 'app.time.board.atMeal',
    head: 'app.time.Meal',
    look: 'WARNING',
    autoId: 'meal',
  },
  {
    status: statusTypes.ON_BREAK,
    text: 'app.time.board.onBreak',
    head: 'app.time.Break',
    look: 'INFORMATION',
    autoId: 'break',
  },
  {
    status: statusTypes.OUT,
    text: 'app.time.board.out',
    head: 'app.time.out',
    look: 'NEUTRAL',
    autoId: 'clockedOut',
  },
];
