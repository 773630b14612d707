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
  /** From the page of somebody who has no other part in the reviews. */
  isEmployee: boolean;
}

/** By the `weid` of the reviewed those of their peers. */
type Chosen = Record<string, readonly string[]>;
type Person = ReviewEmployee & { workerId: string };

/** The states of a peer who has not begun yet. */
const notStarted = 1;
const upcoming = 5;

const chosenIn = ({ review }: PeerAssignment) => review.definitions.peer?.revieweeToReviewers ?? [];
/** What is not sent again is taken away. */
const formOf = (assignment: PeerAssignment): Chosen => ({
  ...Object.fromEntries((assignment.review.reviewees.WEIds ?? []).map((weid) => [weid, []])),
  ...Object.fromEntries(chosenIn(assignment).map((one) => [one.revieweeWEId, idsOf(one)])),
});

/** When peers answer about somebody. Those asked only after their time has begun have as many days as everybody. */
export function peerDays(peerReview: PeerAssignment, weid: string, hired: Day | undefined, now = today()): DayRange | undefined {
  const { review } = peerReview;
  const range = participationOf(review, 'peer', hired);
  if (!range || !isRelativeToHireDate(review.schedules.scheduleType) || range.from > now) return range;
  const chosen = chosenIn(peerReview).find(({ revieweeWEId }) => revieweeWEId === weid);
  const from = chosen ? (dayIn(chosen.assessmentCreatedDate) ?? range.from) : now;
  return { from, to: addDays(from, daysBetween(range.from, range.to)) };
}

/** Somebody chooses who else reviews their people. */
export class PeersController {
  readonly people = new Load(async ({ caid }: PeersDrawerContext) => {
    const all = (await reviews.employees(caid)).filter((one): one is Person => one.workerId !== undefined);
    return sortBy(all, [({ lastName = '' }) => lastName.toLowerCase(), ({ firstName = '' }) => firstName.toLowerCase()]);
  });
  readonly edit = new EditDrawer<Chosen, PeersDrawerContext>({
    open: (context) => {
      void this.people.run(context);
      this.present = context.peerReview;
      return formOf(context.peerReview);
    },
    now: async ({ caid, peerReview }) => {
      const found = (await assessments.peerAssignments(caid)).find(({ review }) => review.reviewId === peerReview.review.reviewId);
      if (!found) return undefined;
      this.present = found;
      return formOf(found);
    },
    save: (chosen, context) => this.save(chosen, context),
    toast: 'assessments.peers.saved',
    onLeft: ({ cause }, { peerReview, isEmployee }) =>
      cause === 'cancel' && peerAnalytics.leave(peerReview, isEmployee, toSend(this.edit.value ?? {})),
  });

  private roles = '';
  /** As it was read last. */
  private present!: PeerAssignment;

  connect(place: Place) {
    this.edit.connect(place);
    const { securityRoles = [] } = place.company?.getClientPlatformGroup() ?? {};
    this.roles = securityRoles.flatMap(({ securityRoleName }) => securityRoleName ?? []).join(', ');
    return this.people.end;
  }

  /** For whom peers are chosen. A review of everybody names nobody. */
  get reviewees(): readonly string[] {
    const { review } = this.edit.context!.peerReview;
    const isIn = (one: Person) => isActive(one) && participationOf(review, 'peer', dayIn(one.hireDate)) !== undefined;
    const all = review.reviewees.isAllEmployees ? (this.people.value ?? []).filter(isIn) : [];
    return uniq([...Object.keys(this.edit.value!), ...all.map(({ workerId }) => workerId)]);
  }

  /** Whom somebody can have: not themselves, nor who has left. */
  candidatesFor(weid: string): readonly Person[] {
    const chosen = this.edit.value?.[weid] ?? [];
    return (this.people.value ?? []).filter((one) => one.workerId !== weid && (isActive(one) || chosen.includes(one.workerId)));
  }

  /** Whoever has begun stays. Not every service numbers the states alike: as long as nobody has begun, it says so itself. */
  begunFor(weid: string): readonly string[] {
    if (this.present.review.isReviewStarted === false) return [];
    const stored = chosenIn(this.present).find((one) => one.revieweeWEId === weid);
    const begun =
      stored?.reviewers.WEIdsStatuses.filter(({ AssessmentStatusId: id }) => ![notStarted, upcoming].includes(Number(id))) ?? [];
    return begun.map(({ ReviewerWEId }) => ReviewerWEId);
  }
  /** A colleague has chosen them from people whom the user doesn't see. */
  unseenFor(weid: string): readonly string[] {
    const chosen = this.edit.value?.[weid] ?? [];
    return chosen.filter((id) => !this.people.value?.some(({ workerId }) => workerId === id));
  }
  choose(weid: string, chosen: readonly string[]): void {
    this.edit.change({ [weid]: uniq([...this.begunFor(weid), ...this.unseenFor(weid), ...chosen]) });
  }

  daysOf(weid: string): DayRange | undefined {
    const { peerReview } = this.edit.context!;
    const hired = dayIn(this.people.value?.find(({ workerId }) => workerId === weid)?.hireDate);
    return peerDays(peerReview, weid, hired);
  }

  private async save(chosen: Chosen, { caid, peerReview, isEmployee }: PeersDrawerContext) {
    // Whoever has begun since this was opened: what they have written would be gone.
    const peers = toSend(mapValues(chosen, (ids, weid) => uniq([...this.begunFor(weid), ...ids])));
    await explainReviewConflict(assessments.choosePeers(caid, peerReview.review.reviewId!, peers));
    peerAnalytics.leave(peerReview, isEmployee, peers, this.roles);
  }
}

const idsOf = ({ reviewers }: ReturnType<typeof chosenIn>[number]) => reviewers.WEIdsStatuses.map(({ ReviewerWEId }) => ReviewerWEId);
const toSend = (chosen: Chosen): PeersOfReviewee[] =>
  Object.entries(chosen).flatMap(([revieweeWEId, ids]) =>
    ids.length > 0 ? [{ revieweeWEId, reviewers: { IsAllEmployees: false, WEIds: [...ids] } }] : [],
  );
