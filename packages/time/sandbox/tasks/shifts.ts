import { addDays, weekStart } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import { sumBy } from 'es-toolkit';
import { serviceStatusCodes } from '../../src/codes/codes';
import type { ShiftRequester, TaskOperations } from '../../src/tasks/tasks';
import type { TimeBook } from '../book';
import { shiftInWords } from '../days-in-words';
import {
  type RequestContext,
  refuse,
  refuseBecause,
  successEnvelope,
  type TimeHandlers,
} from '../handlers';
import { bookForAdmin, canSeePay, visiblePeople, visiblePerson } from '../people/administrators';
import { mustHaveRight } from '../people/rights';
import { wageOf } from '../schedules/own';
import type { PlannedShift } from '../schedules/planned-shift';
import { type SwapToDecide, swapsOf } from '../schedules/swaps';
import { shiftMinutes, workdaySeconds } from '../schedules/usual';
import { weeklyLimitSeconds } from '../time-cards/hours';
import { addMinutes, overlap } from '../wall-clock';
import { mustBeOwnCompany, refuseAsDecided } from './answers';

const noneChosen = { en: 'Choose who gets the shift.', es: 'Elija quién recibe el turno.' };
type Handlers = TimeHandlers<{
  [Name in keyof TaskOperations as Name extends `ADMIN.SCHEDULE.SHIFTSWAP.${string}`
    ? Name
    : never]: TaskOperations[Name];
}>;

function findSwap(context: RequestContext, id: number, type: string): SwapToDecide {
  const swap = swapsOf(bookForAdmin(context)).swapsToDecide.find(
    (one) => one.id === id && one.type === type,
  );
  if (!swap) return refuseAsDecided();
  // The employee who offers the shift. For an open shift, the first one who wants it.
  const employee = swap.shift?.weid ?? swap.requests[0]?.weid;
  const isVisible = visiblePeople(context).some(({ weid }) => weid === employee);
  return isVisible ? swap : refuseAsDecided();
}
const timesOf = (
  { shift, start }: SwapToDecide,
  { wallClock }: TimeBook,
): Pick<PlannedShift, 'start' | 'end'> =>
  shift ?? { start: wallClock(start), end: addMinutes(wallClock(start), shiftMinutes) };

function requesterOf(
  person: Person,
  swap: SwapToDecide,
  { requestId, note }: SwapToDecide['requests'][number],
  book: TimeBook,
): ShiftRequester {
  const { roster, company, timeOff } = book;
  const times = timesOf(swap, book);
  const firstDay = weekStart(swap.day, company.weekStartsOn);
  const shiftsOfWeek = roster.shiftsBetween(person, firstDay, addDays(firstDay, 6));
  const plannedSeconds = sumBy(shiftsOfWeek, roster.paidSecondsOf);
  const secondsWithSwap =
    plannedSeconds + (swap.shift ? roster.paidSecondsOf(swap.shift) : workdaySeconds);
  const overtime = Math.max(0, secondsWithSwap - Math.max(weeklyLimitSeconds, plannedSeconds));
  const isBusy = roster
    .shiftsBetween(person, addDays(swap.day, -1), addDays(swap.day, 1))
    .some((shift) => overlap(shift, times));
  return {
    ...book.nameOf(person),
    ShiftSwapRequestID: requestId,
    EmployeeNote: note,
    OvertimeSecs: person.pay.type === 'hourly' ? overtime : 0,
    HasConflict: isBusy || timeOff.isAway(person, swap.day),
  };
}

export const shiftTaskHandlers: Handlers = {
  'ADMIN.SCHEDULE.SHIFTSWAP.GET_SHIFT_SWAP_REQUEST': (
    { requestId, taskType, customerId },
    context,
  ) => {
    mustBeOwnCompany(context, customerId);
    const { book } = context;
    const swap = findSwap(context, requestId, taskType);
    const { shift, requests, note } = swap;
    const findPerson = (weid: string) => book.people.find((person) => person.weid === weid)!;
    const { start, end } = timesOf(swap, book);
    const [firstRequest] = requests;
    const person = findPerson(shift?.weid ?? firstRequest!.weid);
    const unit = shift
      ? book.laborLevels.unitFor(person, shift.workDetails)
      : book.laborLevels.homeOf(person);
    return {
      ...successEnvelope,
      ShiftSwapRequestID: firstRequest?.requestId ?? requestId,
      StartDateTime: start,
      EndDateTime: end,
      DurationSecs: shift ? book.roster.paidSecondsOf(shift) : workdaySeconds,
      LaborLevelName: unit.DetailName,
      Poster: shift ? book.nameOf(person) : null,
      EmployeeNote: note,
      Requesters: requests.map((wish) => requesterOf(findPerson(wish.weid), swap, wish, book)),
      NumberOfShifts: 1,
    };
  },
  'ADMIN.SCHEDULE.SHIFTSWAP.DECIDE_SHIFT_SWAP_REQUEST': (
    { requestId, taskType, isApprove, ShiftSwapRequestIDs: ids, mgrNote },
    context,
  ) => {
    mustHaveRight(context, 'SCHEDULES_VISUALSCHEDULER', 'edit');
    const { book } = context;
    const swap = findSwap(context, requestId, taskType);
    // Otherwise, an employee only offers the shift.
    const isTakeover = swap.type === 'ShiftSwapPick';
    const chosenRequests = swap.requests.filter((wish) => ids.includes(wish.requestId));
    // Some of the chosen employees have withdrawn their request or have left.
    if (chosenRequests.length < ids.length) refuse(serviceStatusCodes.FAILED_HASH_CHECK);
    if (isApprove && isTakeover && chosenRequests.length !== 1) refuseBecause(context, noneChosen);
    swapsOf(book).decide(swap, { isApproved: isApprove, newWeid: chosenRequests[0]?.weid });
    const { start, end } = timesOf(swap, book);
    const shiftText = shiftInWords(start, end);
    const askingWeids = isTakeover ? swap.requests.map(({ weid }) => weid) : [swap.shift!.weid];
    for (const person of book.people.filter(({ weid }) => askingWeids.includes(weid))) {
      const isGranted = isApprove && (!isTakeover || person.weid === chosenRequests[0]?.weid);
      const decisionText = `Your shift request was ${isGranted ? 'approved' : 'denied'}`;
      // An approved offer only means that colleagues can request the shift. Until then, the
      // employee keeps it.
      const isNowOffered = isGranted && !isTakeover;
      book.world.send({
        to: person.email,
        subject: isNowOffered ? 'Others can request your shift now' : decisionText,
        text: [shiftText, mgrNote].filter(Boolean).join('\n'),
      });
    }
    // The employee who offered the shift is told that they don't have to work.
    const formerOwner = book.people.find(({ weid }) => weid === swap.shift?.weid);
    if (isApprove && isTakeover && formerOwner)
      book.world.send({
        to: formerOwner.email,
        subject: 'Someone else works your shift now',
        text: shiftText,
      });
    return successEnvelope;
  },
  'ADMIN.SCHEDULE.SHIFTSWAP.GET_ESTIMATED_WAGES_FOR_USERS': (
    { shiftSwapRequestId, userIDs },
    context,
  ) => {
    if (!canSeePay(context)) refuse(serviceStatusCodes.ACCESS_DENIED);
    const { book } = context;
    const hasRequestedId = ({ id, type, requests }: SwapToDecide) =>
      type === 'ShiftSwapPost'
        ? id === shiftSwapRequestId
        : requests.some(({ requestId }) => requestId === shiftSwapRequestId);
    const swap = swapsOf(book).swapsToDecide.find(hasRequestedId) ?? refuseAsDecided();
    const seconds = swap.shift ? book.roster.paidSecondsOf(swap.shift) : workdaySeconds;
    return {
      ...successEnvelope,
      EstimatedWagesForUsers: userIDs.map((UserID) => {
        const person = visiblePerson(context, UserID);
        // A salary doesn't depend on a single shift, so there is no estimate.
        const isHourly = person.pay.type === 'hourly';
        return { UserID, Success: isHourly, TotalWages: wageOf(person, seconds) };
      }),
    };
  },
};
