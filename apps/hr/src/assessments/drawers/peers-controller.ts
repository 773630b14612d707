import { addDays, type Day, type DayRange, daysBetween, today } from '@vandrel/core/day';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { Load } from '@vandrel/framework/load';
import type { Place } from '@vandrel/framework/place';
import { mapValues, sortBy, uniq } from 'es-toolkit';
import type { PeerAssignment, PeersOfReviewee } from '../../data/assessments';
import type { ReviewEmployee } from '../../data/review-records';
import { explainReviewConflict } from '../../reviews/data/explain-review-conflict';
import { reviews } from '../../reviews/data/reviews-service';
import { isRelativeToHireDate, participationOf } from '../../reviews/model/days';
import { isActive } from '../../reviews/model/draft';
import { dayIn } from '../../reviews/model/local-time';
import { peerAnalytics } from '../analytics';
import { assessments } from '../assessments-service';

export interface PeersDrawerContext {
  caid: string;
  peerReview: PeerAssignment;
  /** True if the drawer was opened from the page for users who can't see the company's reviews. */
  isEmployee: boolean;
}

/** The `weid` of each chosen peer, by the `weid` of the reviewee. */
type ChosenPeers = Record<string, readonly string[]>;
type Employee = ReviewEmployee & { workerId: string };

/** The status IDs of peers who haven't started. */
const notStarted = 1;
const upcoming = 5;

const storedPeersIn = ({ review }: PeerAssignment) =>
  review.definitions.peer?.revieweeToReviewers ?? [];
/**
 * The initial form. It lists every reviewee, because the service removes the peers of those who
 * aren't sent.
 */
const formOf = (assignment: PeerAssignment): ChosenPeers => ({
  ...Object.fromEntries((assignment.review.reviewees.WEIds ?? []).map((weid) => [weid, []])),
  ...Object.fromEntries(storedPeersIn(assignment).map((one) => [one.revieweeWEId, peerIdsOf(one)])),
});

/**
 * Returns the days on which peers review an employee. Peers who are chosen after the first day get
 * the same number of days.
 */
export function peerDays(
  peerReview: PeerAssignment,
  weid: string,
  hireDate: Day | undefined,
  now = today(),
): DayRange | undefined {
  const { review } = peerReview;
  const peerPeriod = participationOf(review, 'peer', hireDate);
  const hasBegun = peerPeriod !== undefined && peerPeriod.from <= now;
  if (!hasBegun || !isRelativeToHireDate(review.schedules.scheduleType)) return peerPeriod;
  const chosen = storedPeersIn(peerReview).find(({ revieweeWEId }) => revieweeWEId === weid);
  const from = chosen ? (dayIn(chosen.assessmentCreatedDate) ?? peerPeriod.from) : now;
  return { from, to: addDays(from, daysBetween(peerPeriod.from, peerPeriod.to)) };
}

/** Controls the drawer in which a supervisor chooses peers to review their employees. */
export class PeersController {
  readonly employees = new Load(async ({ caid }: PeersDrawerContext) => {
    const users = await reviews.employees(caid);
    const employees = users.filter((one): one is Employee => one.workerId !== undefined);
    return sortBy(employees, [
      ({ lastName = '' }) => lastName.toLowerCase(),
      ({ firstName = '' }) => firstName.toLowerCase(),
    ]);
  });
  readonly edit = new EditDrawer<ChosenPeers, PeersDrawerContext>({
    open: (context) => {
      void this.employees.clearAndLoad(context);
      this.currentAssignment = context.peerReview;
      return formOf(context.peerReview);
    },
    loadCurrent: async ({ caid, peerReview }) => {
      const peerAssignments = await assessments.peerAssignments(caid);
      const found = peerAssignments.find(
        ({ review }) => review.reviewId === peerReview.review.reviewId,
      );
      if (!found) return undefined;
      this.currentAssignment = found;
      return formOf(found);
    },
    save: (chosen, context) => this.save(chosen, context),
    toast: 'assessments.peers.saved',
    onLeave: ({ cause }, { peerReview, isEmployee }) => {
      if (cause !== 'cancel') return;
      peerAnalytics.cancel(peerReview, isEmployee, peersToSend(this.edit.value ?? {}));
    },
  });

  /** The user's roles in the company, for analytics. */
  private roles = '';
  /** The peer assignment as it was last loaded. */
  private currentAssignment!: PeerAssignment;

  connect(place: Place) {
    this.edit.connect(place);
    const { securityRoles = [] } = place.company?.getClientPlatformGroup() ?? {};
    this.roles = securityRoles.flatMap(({ securityRoleName }) => securityRoleName ?? []).join(', ');
    return this.employees.end;
  }

  /**
   * The employees for whom peers are chosen. A review of all employees doesn't list them, so they
   * come from the company's list.
   */
  get reviewees(): readonly string[] {
    const { review } = this.edit.context!.peerReview;
    const listed = Object.keys(this.edit.value!);
    if (!review.reviewees.isAllEmployees) return listed;
    const participants = (this.employees.value ?? []).filter(
      (one) => isActive(one) && participationOf(review, 'peer', dayIn(one.hireDate)) !== undefined,
    );
    return uniq([...listed, ...participants.map(({ workerId }) => workerId)]);
  }

  /** The employees who can be chosen as peers: not the reviewee, and nobody who has left. */
  candidatesFor(weid: string): readonly Employee[] {
    const chosen = this.edit.value?.[weid] ?? [];
    return (this.employees.value ?? []).filter(
      (one) => one.workerId !== weid && (isActive(one) || chosen.includes(one.workerId)),
    );
  }

  /**
   * Returns the peers who have already started, and so can't be removed. Services use different
   * status IDs, so `isReviewStarted` is checked first.
   */
  startedPeersOf(weid: string): readonly string[] {
    if (this.currentAssignment.review.isReviewStarted === false) return [];
    const stored = storedPeersIn(this.currentAssignment).find((one) => one.revieweeWEId === weid);
    const peers = stored?.reviewers.WEIdsStatuses ?? [];
    const startedPeers = peers.filter(
      ({ AssessmentStatusId: id }) => ![notStarted, upcoming].includes(Number(id)),
    );
    return startedPeers.map(({ ReviewerWEId }) => ReviewerWEId);
  }
  /**
   * Returns the chosen peers who aren't in the user's list of employees. A colleague chose them.
   */
  hiddenPeersOf(weid: string): readonly string[] {
    const chosen = this.edit.value?.[weid] ?? [];
    return chosen.filter((id) => !this.employees.value?.some(({ workerId }) => workerId === id));
  }
  choose(weid: string, chosen: readonly string[]): void {
    this.edit.change({
      [weid]: uniq([...this.startedPeersOf(weid), ...this.hiddenPeersOf(weid), ...chosen]),
    });
  }

  daysOf(weid: string): DayRange | undefined {
    const { peerReview } = this.edit.context!;
    const reviewee = this.employees.value?.find(({ workerId }) => workerId === weid);
    return peerDays(peerReview, weid, dayIn(reviewee?.hireDate));
  }

  private async save(chosen: ChosenPeers, { caid, peerReview, isEmployee }: PeersDrawerContext) {
    // Adds peers who started after the drawer was opened. Otherwise, the service would delete what
    // they have written.
    const allPeers = mapValues(chosen, (ids, weid) => uniq([...this.startedPeersOf(weid), ...ids]));
    const peers = peersToSend(allPeers);
    await explainReviewConflict(assessments.choosePeers(caid, peerReview.review.reviewId!, peers));
    peerAnalytics.save(peerReview, isEmployee, peers, this.roles);
  }
}

const peerIdsOf = ({ reviewers }: ReturnType<typeof storedPeersIn>[number]) =>
  reviewers.WEIdsStatuses.map(({ ReviewerWEId }) => ReviewerWEId);
function peersToSend(chosen: ChosenPeers): PeersOfReviewee[] {
  const withPeers = Object.entries(chosen).filter(([, peerIds]) => peerIds.length > 0);
  return withPeers.map(([revieweeWEId, peerIds]) => ({
    revieweeWEId,
    reviewers: { IsAllEmployees: false, WEIds: [...peerIds] },
  }));
}
