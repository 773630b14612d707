import { approvalRoles, serviceStatusCodes } from '../../src/codes/codes';
import type {
  ApprovalLists,
  ApprovalRequest,
  ApprovalRole,
  ApprovalStatus,
  TimeCardApprovalOperations,
} from '../../src/operations/time-card-approvals';
import {
  type RequestContext,
  refuse,
  requestedRange,
  successEnvelope,
  type TimeHandlers,
} from '../handlers';
import {
  approverOf,
  bookForAdmin,
  canChooseApprovalRole,
  chooseRole,
  mustBeAdministrator,
  roleOf,
  visiblePeople,
  visiblePerson,
} from '../people/administrators';
import { mustHaveRight } from '../people/rights';
import { userIdOf } from '../schedules/usual';
import { approvalLevelCountOf, isClosed } from '../settings';
import { dayIn } from '../wall-clock';
import { approvedAdjustmentIds, canBeApproved, saveManagerApproval } from './approvals';
import {
  type ApprovalState,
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

const levelsFor = (context: RequestContext) =>
  canChooseApprovalRole(context) ? approvalLevelCountOf(context.book.company) : 0;
function approvalRoleOf(context: RequestContext): ApprovalRole {
  mustBeAdministrator(context);
  return {
    ManagerApprovalRole: roleOf(context),
    GeneralConfigTimeCardMgrApprovalLevelTypeAdjusted: levelsFor(context),
  };
}

/** Sorts time cards by approval. A card without anything to approve is in no list. */
function approvalListsOf(
  cards: readonly PersonTimeCard[],
  approvalsOf: (card: PersonTimeCard) => ApprovalState,
): ApprovalLists {
  const ApprovedIds: number[] = [];
  const PartApprovedIds: number[] = [];
  const NotApprovedIds: number[] = [];
  for (const card of cards) {
    const { hasApproved, hasUnapproved } = approvalsOf(card);
    const id = userIdOf(card.person);
    if (hasApproved && hasUnapproved) PartApprovedIds.push(id);
    else if (hasApproved) ApprovedIds.push(id);
    else if (hasUnapproved) NotApprovedIds.push(id);
  }
  return { ApprovedIds, PartApprovedIds, NotApprovedIds };
}

export const cardApprovalHandlers: TimeHandlers<TimeCardApprovalOperations> = {
  'ADMIN.TIMECARD.GET_TIMECARD_APPROVALS': (params, context) => {
    const filter = { ...params, IncludedEmployeesUserIds: [] };
    const { people, cardsFor } = filterTimeCards(filter, context);
    const cards = cardsFor(people);
    return {
      EmployeeApprovals: approvalListsOf(cards, ownApprovals),
      ManagerApprovals: approvalListsOf(cards, (card) => managerApprovals(card, context)),
    };
  },

  'ADMIN.TIMETRACK.USERINFO.GET_MANAGER_APPROVAL_ROLE': (_, context) => approvalRoleOf(context),
  'ADMIN.TIMETRACK.USERINFO.SAVE_MANAGER_APPROVAL_ROLE': ({ Role }, context) => {
    const levels = levelsFor(context);
    if (levels === 0) refuse(serviceStatusCodes.ACCESS_DENIED);
    if (Role !== approvalRoles.ADMIN && !(Role >= 0 && Role < levels))
      refuse(serviceStatusCodes.INVALID_REQUEST);
    chooseRole(context, Role);
    return approvalRoleOf(context);
  },
  'ADMIN.TIMETRACK.TIMECARD.APPROVE': (request, context) => {
    const book = bookForAdmin(context);
    const role = roleOf(context);
    if (role < 0 || request.managerApprovalRole !== role) refuse(serviceStatusCodes.ACCESS_DENIED);
    if (!request.approveActions.some((action) => !action.endsWith('_LEVEL')))
      refuse(serviceStatusCodes.INVALID_REQUEST);
    const from = dayIn(request.fromDateNoTZ);
    const to = dayIn(request.toDateNoTZ);
    const people = visiblePeople(context).filter(
      (person) => userIdOf(person) in request.empIdAndHashDict,
    );
    const UserStatuses: Record<string, ApprovalStatus> = {};
    // Employees whom the user can't see stay at this status.
    for (const id of Object.keys(request.empIdAndHashDict)) UserStatuses[id] = 'FAILED';
    for (const card of cardsOf(people, from, to, book))
      UserStatuses[userIdOf(card.person)] = approveCard(card, request, context);
    return { UserStatuses };
  },

  'ADMIN.TIMETRACK.TIMECARD.SEND_TIMECARD_NOTIFICATION': ({ UserID }, context) => {
    mustHaveRight(context, 'TIMECARD', 'view');
    const { email } = visiblePerson(context, UserID);
    context.book.world.send({
      to: email,
      subject: 'Please check your time card',
      text: 'Add any missing punches, then approve it.',
    });
    return successEnvelope;
  },
  // Nothing to do here, as hours are always calculated from the punches.
  'ADMIN.TIMETRACK.TIMECARD.PROCESS_TIMECARD_DIRECT': (
    { UserID, TransactionDateTime, TransactionEndDateTime },
    context,
  ) => {
    mustHaveRight(context, 'TIMECARD', 'edit');
    visiblePerson(context, UserID);
    requestedRange(context, TransactionDateTime, TransactionEndDateTime);
    return successEnvelope;
  },
};

function approveCard(
  card: PersonTimeCard,
  request: ApprovalRequest,
  context: RequestContext,
): ApprovalStatus {
  const { empIdAndHashDict, approveActions, timeSlicePostsToProcess: ids } = request;
  const { book } = context;
  const { person, adjustments, days, timeUser } = card;
  const isApproved = !approveActions.includes('UNAPPROVE_TIMECARD');
  const approval = { ...approverOf(context), isApproved };
  const hash = empIdAndHashDict[userIdOf(person)];
  if (ids) {
    const [day] = days;
    if (!day) return 'FAILED_HASH_CHECK';
    const entriesOfDay = entriesOf(day, person, book);
    const entries = entriesOfDay.filter(({ id }) => ids.includes(id));
    const hashedEntries = approveActions.includes('DAY_LEVEL') ? entriesOfDay : entries;
    if (entries.length < ids.length || hash !== entriesHashOf(hashedEntries, day, card))
      return 'FAILED_HASH_CHECK';
    if (isClosed(day.day, timeUser)) return 'FAILED';
    const completeEntries = entries.filter(canBeApproved);
    for (const entry of completeEntries) saveManagerApproval(person, book, entry, approval);
    return completeEntries.length < entries.length ? 'MISSINGPUNCHES' : 'COMPLETE';
  }
  if (hash !== cardHashOf(card)) return 'FAILED_HASH_CHECK';
  if (approveActions.includes('APPROVE_PAY_ADJUSTMENT'))
    for (const one of adjustments) approvedAdjustmentIds(person, book).add(one.PayAdjustmentDataID);
  if (isApproved && !approveActions.includes('APPROVE_TIMECARD')) return 'COMPLETE';
  const { openDays, approvedDays } = daysByApproval(card);
  const changedDays = isApproved
    ? openDays
    : approvedDays.filter(({ day }) => !isClosed(day, timeUser));
  for (const day of changedDays) {
    if (hasMissingPunch(day)) continue;
    for (const entry of entriesOf(day, person, book))
      saveManagerApproval(person, book, entry, approval);
  }
  return isApproved && openDays.some(hasMissingPunch) ? 'MISSINGPUNCHES' : 'COMPLETE';
}
