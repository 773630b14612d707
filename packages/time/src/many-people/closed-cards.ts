import { withoutZone } from '../clock/clock';
import type { WallClock } from '../records/records';
import { rightsIn } from '../rights/rights';
import type { ManyPeopleEnvironment, ManyPerson } from './action';

const moment = (time: WallClock) => withoutZone(time).slice(0, 19);

/** Whose time card cannot be changed any more at that moment: it is closed, or locked for whoever may not change locked ones. */
export function peopleWithClosedCards(
  people: readonly ManyPerson[],
  from: WallClock,
  { access }: Pick<ManyPeopleEnvironment, 'access'>,
): ManyPerson[] {
  const mayEditLocked = rightsIn(access).section('CAN_EDIT_LOCKED_TIMECARDS').edit;
  const isOver = (until: WallClock | undefined) => Boolean(until) && moment(from) < moment(until!);
  return people.filter((one) => isOver(one.TimeCardClosedThru) || (!mayEditLocked && isOver(one.TimeCardLockedThru)));
}
