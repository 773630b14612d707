import { withoutZone } from '../clock/clock';
import type { WallClock } from '../records/records';
import { rightsIn } from '../rights/rights';
import type { ManyPeopleEnvironment, ManyPerson } from './action';

const withoutMilliseconds = (time: WallClock) => withoutZone(time).slice(0, 19);

/**
 * Returns the people whose time card can't be changed at that time. It is closed, or it is locked
 * and the user may not edit locked cards.
 */
export function peopleWithClosedCards(
  people: readonly ManyPerson[],
  time: WallClock,
  { access }: Pick<ManyPeopleEnvironment, 'access'>,
): ManyPerson[] {
  const mayEditLocked = rightsIn(access).section('CAN_EDIT_LOCKED_TIMECARDS').edit;
  const isBefore = (end: WallClock | undefined): boolean =>
    Boolean(end) && withoutMilliseconds(time) < withoutMilliseconds(end!);
  return people.filter(({ TimeCardClosedThru, TimeCardLockedThru }) => {
    const isClosed = isBefore(TimeCardClosedThru);
    const isLocked = isBefore(TimeCardLockedThru);
    return isClosed || (isLocked && !mayEditLocked);
  });
}
