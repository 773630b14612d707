import { type StatusType, statusTypes } from '@vandrel/time/codes';
import type { Key } from './texts/en';

interface BoardStatus {
  status: StatusType;
  text: Key;
  /** The heading above the number of colleagues. */
  heading: Key;
  look: string;
  autoId: string;
}

/** The order on the status board. */
export const statuses: readonly BoardStatus[] = [
  {
    status: statusTypes.WORKING,
    text: 'app.time.board.working',
    heading: 'app.time.in',
    look: 'SUCCESS',
    autoId: 'clockedIn',
  },
  {
    status: statusTypes.ABSENT,
    text: 'app.time.board.absent',
    heading: 'app.time.absent',
    look: 'ERROR',
    autoId: 'absent',
  },
  {
    status: statusTypes.AT_MEAL,
    text: 'app.time.board.atMeal',
    heading: 'app.time.Meal',
    look: 'WARNING',
    autoId: 'meal',
  },
  {
    status: statusTypes.ON_BREAK,
    text: 'app.time.board.onBreak',
    heading: 'app.time.Break',
    look: 'INFORMATION',
    autoId: 'break',
  },
  {
    status: statusTypes.OUT,
    text: 'app.time.board.out',
    heading: 'app.time.out',
    look: 'NEUTRAL',
    autoId: 'clockedOut',
  },
];
