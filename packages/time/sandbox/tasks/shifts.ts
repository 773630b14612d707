import { addDays, weekStart } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import { sumBy } from 'es-toolkit';
import { statusCodes } from '../../src/codes/codes';
import type { ShiftRequester, TaskOperations } from '../../src/tasks/tasks';
import type { TimeBook } from '../book';
import { shiftInWords } from '../days-in-words';
import {
  decline,
  type RequestContext,
  refuse,
  successEnvelope,
  type TimeHandlers,
} from '../handlers';
import { bookForAdmin, canSeePay, peopleFor, personFor } from '../people/administrators';
import { mustHave } from '../people/rights';
import type { PlannedShift } from '../schedules/planned-shift';
import { type SwapToDecide, swapsOf } from '../schedules/swaps';
import { shiftMinutes, workdaySeconds } from '../schedules/usual';
import { weekLimit } from '../time-cards/hours';
import { after, overlap } from '../wall-clock';
import { mustBeOwnCompany, refuseAsDecided } from './answers';

const noneChosen = { en: 'Choose who gets the shift.', es: 'Elija quién recibe el turno.' };
type Handlers = TimeHandlers<{
  [Name in keyof TaskOperations as Name extends `ADMIN.SCHEDULE.SHIFTSWAP.${string}`
    ? Name
    : never]: TaskOperations[Name];
}>;

function swapFor(who: RequestContext, id: number, type: string): SwapToDecide {
  const swap = swapsOf(bookForAdmin(who)).swapsToDecide.find(
    (one) => one.id === id && one.type === type,
  );
  const about = swap && (swap.shift?.weid ?? swap.wishes[0]?.weid);
  return swap && peopleFor(who).some(({ weid }) => weid === about) ? swap : refuseAsDecided();
}
const timesOf = (
  { shift, start }: SwapToDecide,
  { wallClock }: TimeBook,
): Pick<PlannedShift, 'start' | 'end'> =>
  shift ?? { start: wallClock(start), end: after(wallClock(start), shiftMinutes) };

function requesterOf(
  person: Person,
  swap: SwapToDecide,
  { requestId, note }: SwapToDecide['wishes'][number],
  book: TimeBook,
): ShiftRequester {
  const { roster, company, timeOff } = book;
  const times = timesOf(swap, book);
  const first = weekStart(swap.day, company.weekStartsOn);
  const planned = sumBy(roster.between(person, first, addDays(first, 6)), roster.paidOf);
  const more = planned + (swap.shift ? roster.paidOf(swap.shift) : workdaySeconds);
  const isBusy = roster
    .between(person, addDays(swap.day, -1), addDays(swap.day, 1))
    .some((shift) => overlap(shift, times));
  return {
    ...book.nameOf(person),
    ShiftSwapRequestID: requestId,
    EmployeeNote: note,
    OvertimeSecs:
      person.pay.type === 'hourly' ? Math.max(0, more - Math.max(weekLimit, planned)) : 0,
    HasConflict: isBusy || timeOff.isAway(person, swap.day),
  };
}

export const shiftTaskHandlers: Handlers = {
  'ADMIN.SCHEDULE.SHIFTSWAP.GET_SHIFT_SWAP_REQUEST': ({ requestId, taskType, customerId }, who) => {
    mustBeOwnCompany(who, customerId);
    const { book } = who;
    const swap = swapFor(who, requestId, taskType);
    const { shift, wishes, note } = swap;
    const named = (weid: string) => book.people.find((person) => person.weid === weid)!;
    const { start, end } = timesOf(swap, book);
    const [first] = wishes;
    const person = named(shift?.weid ?? first!.weid);
    return {
      ...successEnvelope,
      ShiftSwapRequestID: first?.requestId ?? requestId,
      StartDateTime: start,
      EndDateTime: end,
      DurationSecs: shift ? book.roster.paidOf(shift) : workdaySeconds,
      LaborLevelName: (shift
        ? book.laborLevels.unitFor(person, shift.where)
        : book.laborLevels.homeOf(person)
      ).DetailName,
      Poster: shift ? book.nameOf(person) : null,
      EmployeeNote: note,
      Requesters: wishes.map((wish) => requesterOf(named(wish.weid), swap, wish, book)),
      NumberOfShifts: 1,
    };
  },
  'ADMIN.SCHEDULE.SHIFTSWAP.DECIDE_SHIFT_SWAP_REQUEST': (
    { requestId, taskType, isApprove, ShiftSwapRequestIDs: ids, mgrNote },
    who,
  ) => {
    mustHave(who, 'SCHEDULES_VISUALSCHEDULER', 'edit');
    const { book } = who;
    const swap = swapFor(who, requestId, taskType);
    const isWanted = swap.type === 'ShiftSwapPick';
    const chosen = swap.wishes.filter((wish) => ids.includes(wish.requestId));
    // Some of the chosen employees have withdrawn their request or have left.
    if (chosen.length < ids.length) refuse(statusCodes.FAILED_HASH_CHECK);
    if (isApprove && isWanted && chosen.length !== 1) decline(who, noneChosen);
    swapsOf(book).decide(swap, isApprove, chosen[0]?.weid);
    const { start, end } = timesOf(swap, book);
    const concerned = isWanted ? swap.wishes.map(({ weid }) => weid) : [swap.shift!.weid];
    for (const person of book.people.filter(({ weid }) => concerned.includes(weid))) {
      const isGranted = isApprove && (!isWanted || person.weid === chosen[0]?.weid);
      // An approved offer only means that colleagues can request the shift. Until then, the
      // employee keeps it.
      const subject =
        isGranted && !isWanted
          ? 'Others can request your shift now'
          : `Your shift request was ${isGranted ? 'approved' : 'denied'}`;
      book.world.send({
        to: person.email,
        subject,
        text: [shiftInWords(start, end), mgrNote].filter(Boolean).join('\n'),
      });
    }
    // The employee who offered the shift is told that they don't have to work.
    const former =
      isApprove && isWanted ? book.people.find(({ weid }) => weid === swap.shift?.weid) : undefined;
    if (former)
      book.world.send({
        to: former.email,
        subject: 'Someone else works your shift now',
        text: shiftInWords(start, end),
      });
    return successEnvelope;
  },
  'ADMIN.SCHEDULE.SHIFTSWAP.GET_ESTIMATED_WAGES_FOR_USERS': (
    { shiftSwapRequestId, userIDs },
    who,
  ) => {
    if (!canSeePay(who)) refuse(statusCodes.ACCESS_DENIED);
    const { book } = who;
    const isIt = ({ id, type, wishes }: SwapToDecide) =>
      type === 'ShiftSwapPost'
        ? id === shiftSwapRequestId
        : wishes.some(({ requestId }) => requestId === shiftSwapRequestId);
    const swap = swapsOf(book).swapsToDecide.find(isIt) ?? refuseAsDecided();
    const seconds = swap.shift ? book.roster.paidOf(swap.shift) : workdaySeconds;
    return {
      ...successEnvelope,
      EstimatedWagesForUsers: userIDs.map((UserID) => {
        const { pay } = personFor(who, UserID);
        // A salary doesn't depend on a single shift, so there is no estimate.
        const isHourly = pay.type === 'hourly';
        return {
          UserID,
          Success: isHourly,
          TotalWages: isHourly ? Math.round((Number(pay.rate) * 100 * seconds) / 3600) / 100 : 0,
        };
      }),
    };
  },
};
