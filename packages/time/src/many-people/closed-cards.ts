import { withoutZone } from '../clock/clock';
import type { WallClock } from '../records/records';
import { rightsIn } from '../rights/rights';
import type { ManyPeopleEnvironment, ManyPerson } from './action';

const moment = (time: WallClock) => withoutZone(time).slice(0, 19);

/**
 * Returns the people whose time card can't be changed at that time. It is closed, or it is locked
 * and the user may not edit locked cards.
 */
export function peopleWithClosedCards(
  people: readonly ManyPerson[],
  from: WallClock,
  { access }: Pick<ManyPeopleEnvironment, 'access'>,
): ManyPerson[] {
  const mayEditLocked = rightsIn(access).section('CAN_EDIT_LOCKED_TIMECARDS').edit;
  const isOver = (until: WallClock | undefined) => Boolean(until) && moment(from) < moment(until!);
  return people.filter(
    (one) => isOver(one.TimeCardClosedThru) || (!mayEditLocked && isOver(one.TimeCardLockedThru)),
  );
}
