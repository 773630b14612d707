import { type Routes, refuse, sandboxOnly } from '@vandrel/sandbox/area';
import type { Person } from '@vandrel/sandbox/world';
import { omit, remove, uniq } from 'es-toolkit';
import type { PeerAssignment, PeersAssigned, PeersOfReviewee } from '../src/data/assessments';
import type { Answer } from '../src/data/records';
import { assessmentStatuses, reviewStatuses } from '../src/data/review-codes';
import type { RevieweeToReviewers } from '../src/data/review-records';
import { assignedRecord, isReviewer } from './assessments-answers';
import { sectionsWithTexts } from './assessments-content';
import { type AreaRequest, reviewRecord } from './reviews/answers';
import { questionLibrary } from './reviews/library';
import { timeOf } from './reviews/periods';
import type { KeptReview } from './reviews/review-book';

const statusIds = { notStarted: 1, inProgress: 2, completed: 3, migrated: 4, upcoming: 5 } as const;

/** The reviewees whose peers the user chooses: the employees whom the user supervises. */
const revieweesOfSupervisor = ({ book, user }: AreaRequest, { record }: KeptReview): Person[] =>
  book
    .revieweesOf(record)
    .filter(
      (person) => user.weid !== undefined && book.people.supervisorOf(person)?.weid === user.weid,
    );

const isOpenForPeers = ({ book }: AreaRequest, kept: KeptReview) =>
  [reviewStatuses.upcoming, reviewStatuses.active].some(
    (status) => status === book.statusOf(kept),
  ) && kept.record.schedules.peer !== undefined;

const peersOf = ({ record }: KeptReview): readonly RevieweeToReviewers[] =>
  record.definitions.peer?.revieweeToReviewers ?? [];
const peerIdsOf = ({ reviewers }: RevieweeToReviewers) =>
  reviewers.WEIdsStatuses.map(({ ReviewerWEId }) => ReviewerWEId);

/** The first day of the reviewee's first peer assessment. */
const firstPeerDayOf = (assessments: KeptReview['assessments'], weid: string) => {
  const days = assessments
    .filter((one) => one.type === 'peer' && one.reviewee.weid === weid)
    .map(({ range }) => range.from);
  return days.length > 0 ? timeOf(days.sort()[0]!) : undefined;
};

/** The chosen peers of a reviewee, with the status of each peer's assessment. */
const peersRecord = (
  { assessments }: KeptReview,
  revieweeWEId: string,
  weids: readonly string[],
): RevieweeToReviewers => ({
  revieweeWEId,
  ...sandboxOnly({ assessmentCreatedDate: firstPeerDayOf(assessments, revieweeWEId) }),
  reviewers: {
    WEIdsStatuses: weids.map((ReviewerWEId) => {
      const assessment = assessments.find(
        (one) =>
          one.type === 'peer' &&
          one.reviewee.weid === revieweeWEId &&
          one.reviewer?.weid === ReviewerWEId,
      );
      return {
        ReviewerWEId,
        AssessmentStatusId: statusIds[assessment?.status ?? assessmentStatuses.upcoming],
      };
    }),
  },
});

function assignmentRecord(asked: AreaRequest, kept: KeptReview): PeerAssignment {
  const people = revieweesOfSupervisor(asked, kept).map(({ weid }) => weid);
  const review = reviewRecord(asked, kept);
  // Sends only the days. The other fields are for the wizard that sets up the review.
  const schedule = omit(review.schedules.peer!, ['startModifier', 'endModifier', 'dateOption']);
  const peer = review.definitions.peer!;
  const revieweeToReviewers = peersOf(kept)
    .filter(({ revieweeWEId }) => people.includes(revieweeWEId))
    .map((one) => peersRecord(kept, one.revieweeWEId, peerIdsOf(one)));
  const topics = [
    ...(peer.topics ?? []),
    ...questionLibrary(asked.language).map(({ topicId, title }) => ({ topicId, title })),
  ];
  return {
    review: {
      ...review,
      schedules: { ...review.schedules, peer: schedule },
      reviewees: { isAllEmployees: false, WEIds: people, positionEntIds: [] },
      definitions: {
        ...review.definitions,
        peer: {
          ...peer,
          sections: sectionsWithTexts(peer, asked.language),
          topics,
          revieweeToReviewers,
        },
      },
    },
    totalReviewees: people.length,
  };
}

function savePeers(asked: AreaRequest): Answer<PeersAssigned> {
  const { book, company, parameters, body } = asked;
  const review = book.find(parameters['reviewId']);
  if (!review?.record.definitions.peer) return refuse(404);
  const revieweeIds = revieweesOfSupervisor(asked, review).map(({ weid }) => weid);
  const sentPeers = (body ?? []) as readonly PeersOfReviewee[];
  if (!sentPeers.every(({ revieweeWEId }) => revieweeIds.includes(revieweeWEId)))
    return refuse(403);
  const isPeer = (revieweeWEId: string) => (weid: string) =>
    weid !== revieweeWEId && company.people.some((one) => one.weid === weid);
  if (
    !sentPeers.every(({ revieweeWEId, reviewers }) => reviewers.WEIds.every(isPeer(revieweeWEId)))
  )
    return refuse(422);

  const isOfReviewees = (one: KeptReview['assessments'][number]) =>
    one.type === 'peer' && revieweeIds.includes(one.reviewee.weid);
  const chosenPeers = revieweeIds
    .map((weid) => ({
      weid,
      peers: uniq(
        sentPeers.find(({ revieweeWEId }) => revieweeWEId === weid)?.reviewers.WEIds ?? [],
      ),
    }))
    .filter(({ peers }) => peers.length > 0);
  const ofOtherSupervisors = peersOf(review).filter(
    ({ revieweeWEId }) => !revieweeIds.includes(revieweeWEId),
  );
  review.record.definitions.peer.revieweeToReviewers = [
    ...ofOtherSupervisors,
    ...chosenPeers.map(({ weid, peers }) => peersRecord(review, weid, peers)),
  ];

  const earlierAssessments = new Set(review.assessments);
  const isChosen = (one: KeptReview['assessments'][number]) =>
    chosenPeers.some(
      ({ weid, peers }) => weid === one.reviewee.weid && peers.includes(one.reviewer?.weid ?? ''),
    );
  const removed = remove(review.assessments, (one) => isOfReviewees(one) && !isChosen(one));
  book.createDueAssessments(review);
  const ownRecords = (assessments: KeptReview['assessments']) =>
    assessments
      .filter((one) => isReviewer(asked, one))
      .map((one) => assignedRecord(asked, { review, assessment: one }));
  return {
    content: {
      revieweeToReviewers: chosenPeers.map(({ weid, peers }) => ({
        revieweeWEId: weid,
        reviewers: { IsAllEmployees: false, WEIds: peers },
      })),
      userAssessmentsCreated: ownRecords(
        review.assessments.filter((one) => !earlierAssessments.has(one)),
      ),
      userAssessmentsDeleted: ownRecords(removed),
    },
  };
}

export const peerRoutes: Routes<'performance reviews'> = {
  'GET /rest_performancemanagement/companies/:caid/peer-assignments': (
    asked,
  ): Answer<PeerAssignment[]> => ({
    content: asked.book.reviews
      .filter(
        (kept) => isOpenForPeers(asked, kept) && revieweesOfSupervisor(asked, kept).length > 0,
      )
      .map((kept) => assignmentRecord(asked, kept)),
  }),
  'PUT /rest_performancemanagement/companies/:caid/reviews/:reviewId/peers': savePeers,
};
