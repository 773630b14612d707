import { approvalRoles, statusCodes } from '../../src/codes/codes';
import type {
  ApprovalLists,
  ApprovalRequest,
  ApprovalRole,
  ApprovalStatus,
  TimeCardApprovalOperations,
} from '../../src/operations/time-card-approvals';
import {
  type RequestContext,
  rangeAsked,
  refuse,
  successEnvelope,
  type TimeHandlers,
} from '../handlers';
import {
  approverOf,
  bookForAdmin,
  canChooseApprovalRole,
  chooseRole,
  peopleFor,
  personFor,
  roleOf,
} from '../people/administrators';
import { mustHave } from '../people/rights';
import { userIdOf } from '../schedules/usual';
import { approvalLevelCountOf, isShut } from '../settings';
import { dayIn } from '../wall-clock';
import { approvedAdjustmentIds, canBeApproved, saveManagerApproval } from './approvals';
import {
  cardHashOf,
  cardsOf,
  daysByApproval,
  entriesHashOf,
  managerApprovals,
  ownApprovals,
  type PersonTimeCard,
} from './cards';
import { filterTimeCards } from './filter-time-cards';
import { entriesOf, hasMissingPunch } from './worked-stretches';

const levelsFor = (who: RequestContext) =>
  canChooseApprovalRole(who) ? approvalLevelCountOf(who.book.company) : 0;
const approvalRole = (who: RequestContext): ApprovalRole => ({
  ManagerApprovalRole: bookForAdmin(who) && roleOf(who),
  GeneralConfigTimeCardMgrApprovalLevelTypeAdjusted: levelsFor(who),
});

/** Sorts time cards by approval. A card without anything to approve is in no list. */
function listed(
  cards: readonly PersonTimeCard[],
  of: (card: PersonTimeCard) => { some: boolean; missing: boolean },
): ApprovalLists {
  const lists: ApprovalLists = { ApprovedIds: [], PartApprovedIds: [], NotApprovedIds: [] };
  for (const card of cards) {
    const { some, missing } = of(card);
    const list = missing ? (some ? 'PartApprovedIds' : 'NotApprovedIds') : 'ApprovedIds';
    if (some || missing) lists[list]!.push(userIdOf(card.person));
  }
  return lists;
}

export const cardApprovalHandlers: TimeHandlers<TimeCardApprovalOperations> = {
  'ADMIN.TIMECARD.GET_TIMECARD_APPROVALS': (asked, who) => {
    const { people, cards } = filterTimeCards({ ...asked, IncludedEmployeesUserIds: [] }, who);
    const all = cards(people);
    return {
      EmployeeApprovals: listed(all, ownApprovals),
      ManagerApprovals: listed(all, (card) => managerApprovals(card, who)),
    };
  },

  'ADMIN.TIMETRACK.USERINFO.GET_MANAGER_APPROVAL_ROLE': (_, who) => approvalRole(who),
  'ADMIN.TIMETRACK.USERINFO.SAVE_MANAGER_APPROVAL_ROLE': ({ Role }, who) => {
    const levels = levelsFor(who);
    if (levels === 0) refuse(statusCodes.ACCESS_DENIED);
    if (Role !== approvalRoles.ADMIN && !(Role >= 0 && Role < levels))
      refuse(statusCodes.INVALID_REQUEST);
    chooseRole(who, Role);
    return approvalRole(who);
  },
  'ADMIN.TIMETRACK.TIMECARD.APPROVE': (request, who) => {
    const book = bookForAdmin(who);
    const role = roleOf(who);
    if (role < 0 || request.managerApprovalRole !== role) refuse(statusCodes.ACCESS_DENIED);
    if (!request.approveActions.some((action) => !action.endsWith('_LEVEL')))
      refuse(statusCodes.INVALID_REQUEST);
    const from = dayIn(request.fromDateNoTZ);
    const to = dayIn(request.toDateNoTZ);
    const people = peopleFor(who).filter((person) => userIdOf(person) in request.empIdAndHashDict);
    const statuses = Object.keys(request.empIdAndHashDict).map((id) => [id, 'FAILED']);
    const judgedNow = cardsOf(people, from, to, book).map(
      (card) => [`${userIdOf(card.person)}`, approve(card, request, who)] as const,
    );
    return { UserStatuses: Object.fromEntries([...statuses, ...judgedNow]) };
  },

  'ADMIN.TIMETRACK.TIMECARD.SEND_TIMECARD_NOTIFICATION': ({ UserID }, who) => {
    mustHave(who, 'TIMECARD', 'view');
    const { email } = personFor(who, UserID);
    who.book.world.send({
      to: email,
      subject: 'Please check your time card',
      text: 'Add any missing punches, then approve it.',
    });
    return successEnvelope;
  },
  // Nothing to do here, as hours are always calculated from the punches.
  'ADMIN.TIMETRACK.TIMECARD.PROCESS_TIMECARD_DIRECT': (
    { UserID, TransactionDateTime, TransactionEndDateTime },
    who,
  ) => {
    mustHave(who, 'TIMECARD', 'edit');
    personFor(who, UserID);
    rangeAsked(who, TransactionDateTime, TransactionEndDateTime);
    return successEnvelope;
  },
};

function approve(
  card: PersonTimeCard,
  request: ApprovalRequest,
  who: RequestContext,
): ApprovalStatus {
  const { empIdAndHashDict, approveActions, timeSlicePostsToProcess: ids } = request;
  const { book } = who;
  const { person, adjustments, days, locks } = card;
  const isApproved = !approveActions.includes('UNAPPROVE_TIMECARD');
  const judgement = { ...approverOf(who), isApproved };
  const stamp = empIdAndHashDict[userIdOf(person)];
  if (ids) {
    const [day] = days;
    const all = day ? entriesOf(day, person, book) : [];
    const entries = all.filter(({ id }) => ids.includes(id));
    const seen = approveActions.includes('DAY_LEVEL') ? all : entries;
    if (!day || entries.length < ids.length || stamp !== entriesHashOf(seen, day, card))
      return 'FAILED_HASH_CHECK';
    if (isShut(day.day, locks, true)) return 'FAILED';
    const able = entries.filter(canBeApproved);
    for (const entry of able) saveManagerApproval(person, book, entry, judgement);
    return able.length < entries.length ? 'MISSINGPUNCHES' : 'COMPLETE';
  }
  if (stamp !== cardHashOf(card)) return 'FAILED_HASH_CHECK';
  if (approveActions.includes('APPROVE_PAY_ADJUSTMENT'))
    for (const one of adjustments) approvedAdjustmentIds(person, book).add(one.PayAdjustmentDataID);
  if (isApproved && !approveActions.includes('APPROVE_TIMECARD')) return 'COMPLETE';
  const { open, approved } = daysByApproval(card);
  const meant = isApproved ? open : approved.filter(({ day }) => !isShut(day, locks, true));
  for (const day of meant)
    if (!hasMissingPunch(day))
      for (const entry of entriesOf(day, person, book))
        saveManagerApproval(person, book, entry, judgement);
  return isApproved && open.some(hasMissingPunch) ? 'MISSINGPUNCHES' : 'COMPLETE';
}
