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
type Chosen = Record<string, readonly string[]>;
type Person = ReviewEmployee & { workerId: string };

/** The ID of the status of a peer who hasn't started. */
const notStarted = 1;
const upcoming = 5;

const chosenIn = ({ review }: PeerAssignment) => review.definitions.peer?.revieweeToReviewers ?? [];
/**
 * The initial form. It lists every reviewee, because the service removes the peers of those who
 * aren't sent.
 */
const formOf = (assignment: PeerAssignment): Chosen => ({
  ...Object.fromEntries((assignment.review.reviewees.WEIds ?? []).map((weid) => [weid, []])),
  ...Object.fromEntries(chosenIn(assignment).map((one) => [one.revieweeWEId, idsOf(one)])),
});

/**
 * Returns the days on which peers review an employee. Peers who are chosen after the first day get
 * the same number of days.
 */
export function peerDays(
  peerReview: PeerAssignment,
  weid: string,
  hired: Day | undefined,
  now = today(),
): DayRange | undefined {
  const { review } = peerReview;
  const range = participationOf(review, 'peer', hired);
  if (!range || !isRelativeToHireDate(review.schedules.scheduleType) || range.from > now)
    return range;
  const chosen = chosenIn(peerReview).find(({ revieweeWEId }) => revieweeWEId === weid);
  const from = chosen ? (dayIn(chosen.assessmentCreatedDate) ?? range.from) : now;
  return { from, to: addDays(from, daysBetween(range.from, range.to)) };
}

/** Controls the drawer in which a supervisor chooses peers to review their employees. */
export class PeersController {
  readonly people = new Load(async ({ caid }: PeersDrawerContext) => {
    const employees = await reviews.employees(caid);
    const all = employees.filter((one): one is Person => one.workerId !== undefined);
    return sortBy(all, [
      ({ lastName = '' }) => lastName.toLowerCase(),
      ({ firstName = '' }) => firstName.toLowerCase(),
    ]);
  });
  readonly edit = new EditDrawer<Chosen, PeersDrawerContext>({
    open: (context) => {
      void this.people.run(context);
      this.present = context.peerReview;
      return formOf(context.peerReview);
    },
    now: async ({ caid, peerReview }) => {
      const peerAssignments = await assessments.peerAssignments(caid);
      const found = peerAssignments.find(
        ({ review }) => review.reviewId === peerReview.review.reviewId,
      );
      if (!found) return undefined;
      this.present = found;
      return formOf(found);
    },
    save: (chosen, context) => this.save(chosen, context),
    toast: 'assessments.peers.saved',
    onLeft: ({ cause }, { peerReview, isEmployee }) =>
      cause === 'cancel' &&
      peerAnalytics.leave(peerReview, isEmployee, toSend(this.edit.value ?? {})),
  });

  private roles = '';
  /** The peer assignment as it was last loaded. */
  private present!: PeerAssignment;

  connect(place: Place) {
    this.edit.connect(place);
    const { securityRoles = [] } = place.company?.getClientPlatformGroup() ?? {};
    this.roles = securityRoles.flatMap(({ securityRoleName }) => securityRoleName ?? []).join(', ');
    return this.people.end;
  }

  /**
   * The employees for whom peers are chosen. A review of all employees doesn't list them, so they
   * come from the company's list.
   */
  get reviewees(): readonly string[] {
    const { review } = this.edit.context!.peerReview;
    const isIn = (one: Person) =>
      isActive(one) && participationOf(review, 'peer', dayIn(one.hireDate)) !== undefined;
    const all = review.reviewees.isAllEmployees ? (this.people.value ?? []).filter(isIn) : [];
    return uniq([...Object.keys(this.edit.value!), ...all.map(({ workerId }) => workerId)]);
  }

  /** The employees who can be chosen as peers: not the reviewee, and nobody who has left. */
  candidatesFor(weid: string): readonly Person[] {
    const chosen = this.edit.value?.[weid] ?? [];
    return (this.people.value ?? []).filter(
      (one) => one.workerId !== weid && (isActive(one) || chosen.includes(one.workerId)),
    );
  }

  /**
   * Returns the peers who have already started, and so can't be removed. Services use different
   * status IDs, so `isReviewStarted` is checked first.
   */
  begunFor(weid: string): readonly string[] {
    if (this.present.review.isReviewStarted === false) return [];
    const stored = chosenIn(this.present).find((one) => one.revieweeWEId === weid);
    const begun =
      stored?.reviewers.WEIdsStatuses.filter(
        ({ AssessmentStatusId: id }) => ![notStarted, upcoming].includes(Number(id)),
      ) ?? [];
    return begun.map(({ ReviewerWEId }) => ReviewerWEId);
  }
  /**
   * Returns the chosen peers who aren't in the user's list of employees. A colleague chose them.
   */
  unseenFor(weid: string): readonly string[] {
    const chosen = this.edit.value?.[weid] ?? [];
    return chosen.filter((id) => !this.people.value?.some(({ workerId }) => workerId === id));
  }
  choose(weid: string, chosen: readonly string[]): void {
    this.edit.change({
      [weid]: uniq([...this.begunFor(weid), ...this.unseenFor(weid), ...chosen]),
    });
  }

  daysOf(weid: string): DayRange | undefined {
    const { peerReview } = this.edit.context!;
    const hired = dayIn(this.people.value?.find(({ workerId }) => workerId === weid)?.hireDate);
    return peerDays(peerReview, weid, hired);
  }

  private async save(chosen: Chosen, { caid, peerReview, isEmployee }: PeersDrawerContext) {
    // Adds peers who started after the drawer was opened. Otherwise, the service would delete what
    // they have written.
    const peers = toSend(mapValues(chosen, (ids, weid) => uniq([...this.begunFor(weid), ...ids])));
    await explainReviewConflict(assessments.choosePeers(caid, peerReview.review.reviewId!, peers));
    peerAnalytics.leave(peerReview, isEmployee, peers, this.roles);
  }
}

const idsOf = ({ reviewers }: ReturnType<typeof chosenIn>[number]) =>
  reviewers.WEIdsStatuses.map(({ ReviewerWEId }) => ReviewerWEId);
const toSend = (chosen: Chosen): PeersOfReviewee[] =>
  Object.entries(chosen).flatMap(([revieweeWEId, ids]) =>
    ids.length > 0 ? [{ revieweeWEId, reviewers: { IsAllEmployees: false, WEIds: [...ids] } }] : [],
  );
