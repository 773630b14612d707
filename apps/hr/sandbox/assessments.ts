import { standardFormatName } from '@vandrel/core/person-name';
import { type Routes, refuse } from '@vandrel/sandbox/area';
import { outsidePage, paragraphMarkup } from '@vandrel/sandbox/outside-page';
import { createRefuseWith, refusalTranslator } from '@vandrel/sandbox/refusals';
import type { Person } from '@vandrel/sandbox/world';
import { escape as escaped, mean, sortBy } from 'es-toolkit';
import type {
  AcknowledgmentResult,
  AnsweredQuestion,
  AnsweredSection,
  AssessmentToAcknowledge,
  AssignedAssessment,
  CompletedAssessment,
  NewReviewer,
  RevieweeAssessment,
  RevieweeReview,
} from '../src/data/assessments';
import type { Answer } from '../src/data/records';
import { assessmentStatuses, reviewerTypes, reviewStatuses } from '../src/data/review-codes';
import type { ReviewerType } from '../src/data/review-records';
import {
  type AssessmentWithReview,
  assessmentsWithReviews,
  assignedRecord,
  completedRecord,
  isOpen,
  isReviewer,
  mayAcknowledge,
  mayRead,
  questionsRecord,
  scoringMethodOf,
  sectionsOf,
} from './assessments-answers';
import { assessmentContentOf, resultPercentOf, visibleFrom } from './assessments-content';
import {
  formerAssessment,
  formerAssessments,
  formerReview,
  hasFormerReview,
} from './assessments-former';
import { peerRoutes } from './assessments-peers';
import { manages, userOfPerson } from './notes-people';
import { type AreaRequest, overseesReviews, revieweeStatuses, summaryOf } from './reviews/answers';
import { dayIn, timeOf } from './reviews/periods';

const message = refusalTranslator(
  {
    ASSESS102: 'Choose a score for each question that needs one.',
    ASSESS103: 'Choose someone else: people can’t complete the manager review about themselves.',
  },
  {
    ASSESS102: 'Elija una puntuación para cada pregunta que la pida.',
    ASSESS103:
      'Elija a otra persona: nadie puede completar la evaluación del gerente sobre sí mismo.',
  },
);
const refuseWith = createRefuseWith(message);
const answer = <Content>(content: Content): Answer<Content> => ({ content });

/** Finds the assessment of a request, and checks whether the user may send it. */
const withAssessment =
  (
    isAllowed: (asked: AreaRequest, found: AssessmentWithReview) => boolean,
    handle: (asked: AreaRequest, found: AssessmentWithReview) => unknown,
  ) =>
  (asked: AreaRequest): unknown => {
    const found = assessmentsWithReviews(asked).find(
      ({ assessment }) =>
        `${assessment.assessmentId}` ===
        (asked.parameters['assessmentId'] ?? asked.parameters['aId']),
    );
    if (!found) return refuse(404);
    return isAllowed(asked, found) ? handle(asked, found) : refuse(403);
  };
/** Wraps requests of the reviewer. */
const asReviewer = (work: (asked: AreaRequest, found: AssessmentWithReview) => unknown) =>
  withAssessment((asked, { assessment }) => isReviewer(asked, assessment), work);

function save(asked: AreaRequest, found: AssessmentWithReview): unknown {
  const { assessment, review } = found;
  const { sections } = review.record.definitions[assessment.type]!;
  const sentSections: readonly AnsweredSection[] = asked.body ?? [];
  const isComplete =
    sentSections.length === sections.length &&
    sections.every(
      ({ questions }, index) => sentSections[index]!.questions.length === questions.length,
    );
  if (!isComplete)
    return refuse(400, { reason: 'Send all sections and questions, in their order.' });
  const isFinal = asked.parameters['isFinal'] === 'true';
  const lacksScore = sentSections.some(({ questions }, sectionIndex) =>
    questions.some(
      ({ score }, index) =>
        sections[sectionIndex]!.questions[index]!.isScoringRequired &&
        typeof score?.value !== 'number',
    ),
  );
  if (isFinal && lacksScore) return refuseWith('ASSESS102', asked);
  const answers = sentSections.map(({ questions }) =>
    questions.map(({ score, writtenResponse }) => ({
      score: score ? { value: score.value } : null,
      writtenResponse,
    })),
  );
  assessment.content = {
    answers,
    finalComment: assessment.content?.finalComment,
    ...(isFinal && { completedOn: asked.book.today }),
  };
  assessment.status = isFinal ? assessmentStatuses.completed : assessmentStatuses.inProgress;
  return answer(questionsRecord(asked, found));
}

const reassign = withAssessment(mayReassign, (asked, { assessment }) => {
  const { book, world, company, body } = asked;
  const { weid, userId }: NewReviewer = body ?? {};
  const person = company.people.find((other) => other.weid === weid);
  const user = world.users.find(
    ({ guid, caids }) => guid === userId && caids.includes(company.caid),
  );
  if (!person && !user) return refuse(404);
  if (
    weid === assessment.reviewee.weid ||
    (user && user === userOfPerson(world, company, assessment.reviewee))
  )
    return refuseWith('ASSESS103', asked);
  const { firstName, lastName } = (person ?? user)!;
  assessment.reviewer = person ? book.people.find(person.weid) : { userId, firstName, lastName };
});
function mayReassign(asked: AreaRequest, { assessment }: AssessmentWithReview): boolean {
  const { user, company } = asked;
  const isInCharge = overseesReviews(user) || user.kind === 'supervisor';
  return isInCharge && manages(user, company, assessment.reviewee) && assessment.type === 'manager';
}

const acknowledge = withAssessment(
  (asked, found) =>
    mayAcknowledge(asked, found) ||
    (found.assessment.content?.acknowledgedOn !== undefined && mayRead(asked, found)),
  (asked, { review, assessment }) => {
    const content = assessmentContentOf(assessment, review.record.definitions[assessment.type]!);
    Object.assign(content, {
      acknowledgedOn: asked.book.today,
      // Acknowledging again without a comment keeps the earlier comment.
      finalComment: `${asked.body?.finalComment ?? ''}`.trim() || content.finalComment,
    });
    return answer<AcknowledgmentResult>({
      needsAcknowledgment: true,
      assessment: {
        assessmentId: assessment.assessmentId,
        reviewId: review.reviewId,
        acknowledgmentDate: timeOf(content.acknowledgedOn!),
      },
      finalComment: content.finalComment,
    });
  },
);

function reopen(asked: AreaRequest): unknown {
  const { parameters, body } = asked;
  const ids = (body ?? []) as readonly number[];
  const found = assessmentsWithReviews(asked).filter(
    ({ review, assessment }) =>
      `${review.reviewId}` === parameters['reviewId'] &&
      assessment.reviewee.weid === parameters['revieweeID'] &&
      ids.includes(assessment.assessmentId),
  );
  if (ids.length === 0 || found.length !== ids.length) return refuse(404);
  const managesAll = found.every(({ assessment }) =>
    manages(asked.user, asked.company, assessment.reviewee),
  );
  if (!overseesReviews(asked.user) || !managesAll) return refuse(403);
  for (const { review, assessment } of found) {
    const { answers, finalComment } = assessmentContentOf(
      assessment,
      review.record.definitions[assessment.type]!,
    );
    Object.assign(assessment, {
      status: assessmentStatuses.inProgress,
      content: { answers, finalComment },
    });
  }
  return undefined;
}

/**
 * Wraps requests about one reviewee. Only the reviewee and users who manage them may send these.
 */
const withReviewee =
  (parameter: string, work: (asked: AreaRequest, person: Person) => unknown) =>
  (asked: AreaRequest): unknown => {
    const { book, user, company, parameters } = asked;
    const person = book.people.find(parameters[parameter]) ?? refuse(404);
    return person.weid === user.weid || manages(user, company, person)
      ? work(asked, person)
      : refuse(403);
  };

function revieweeReviewsIn(asked: AreaRequest, person: Person) {
  return (kept: AssessmentWithReview['review']): RevieweeReview[] => {
    const assessments = kept.assessments.filter((one) => one.reviewee === person);
    if (assessments.length === 0) return [];
    const resultsOf = (type: ReviewerType) => {
      const readable = assessments.filter(
        (one) => one.type === type && mayRead(asked, { review: kept, assessment: one }),
      );
      const results = readable.map((one) => {
        const found = { review: kept, assessment: one };
        return resultPercentOf(
          sectionsOf(asked, found),
          assessmentContentOf(one, kept.record.definitions[type]!),
          scoringMethodOf(asked, found),
        );
      });
      const figures = results.filter((result) => result !== null);
      return results.length > 0
        ? [[type, figures.length > 0 ? Math.round(mean(figures)) : null]]
        : [];
    };
    const results = Object.fromEntries(reviewerTypes.flatMap(resultsOf));
    return [{ ...summaryOf(asked, { ...kept, assessments }), isHroReview: false, results }];
  };
}

const reviewsOf = withReviewee('revieweeWeid', (asked, person) => {
  const { book, company, parameters } = asked;
  const { dateFilter, getHroReviews } = parameters;
  if (dateFilter !== 'Active' && dateFilter !== 'Past')
    return refuse(400, { reason: 'Name a "dateFilter": "Active" or "Past".' });
  const isActive = dateFilter === 'Active';
  const found = book.reviews
    .flatMap(revieweeReviewsIn(asked, person))
    .filter(({ status }) => (status === reviewStatuses.active) === isActive);
  const hasFormer = !isActive && getHroReviews === 'true' && hasFormerReview(company, person);
  const all = sortBy(found, [({ period }) => dayIn(period.startDate) ?? '']).reverse();
  return answer<RevieweeReview[]>([...all, ...(hasFormer ? [formerReview(person)] : [])]);
});

const assessmentsOf = withReviewee('revieweeId', (asked, person) => {
  const { book, company, parameters, user } = asked;
  if (parameters['isHroReview'] === 'true')
    return hasFormerReview(company, person)
      ? answer<RevieweeAssessment[]>(formerAssessments(person))
      : refuse(404);
  const review = book.find(parameters['reviewId']);
  const all =
    review && revieweeStatuses(asked, review).find(({ weId }) => weId === person.weid)?.assessments;
  if (!all) return refuse(404);
  const isOwn = person.weid === user.weid;
  return answer<RevieweeAssessment[]>(
    all
      .filter(({ reviewType }) => !(isOwn && reviewType === 'peer'))
      .map((one) => ({
        ...one,
        effectiveVisibilityDate:
          review.record.definitions[one.reviewType!]?.effectiveVisibilityDate ?? undefined,
      })),
  );
});

/** Answers with a completed assessment, either from the former application or from this one. */
function completed(asked: AreaRequest, work: (record: CompletedAssessment) => unknown): unknown {
  const { isHroReview } = asked.parameters;
  if (isHroReview !== 'true')
    return withAssessment(mayRead, (_, found) => work(completedRecord(asked, found)))(asked);
  return withReviewee('revieweeWeid', (_, person) =>
    hasFormerReview(asked.company, person) ? work(formerAssessment(person)) : refuse(404),
  )(asked);
}

function print(record: CompletedAssessment): Response {
  const questionMarkup = ({ text = '', score, writtenResponse }: AnsweredQuestion) =>
    `<p>${escaped(text)}</p><p>${escaped(score?.description ?? '')}</p>${paragraphMarkup(writtenResponse ?? '')}`;
  const sections = record.sections.map(
    ({ name, questions }) => `<h2>${escaped(name)}</h2>${questions.map(questionMarkup).join('')}`,
  );
  const { firstName, lastName } = record.reviewee;
  const comments = [record.supervisorComments, record.finalComment].map((comment) =>
    paragraphMarkup(comment ?? ''),
  );
  return outsidePage(
    record.reviewTitle ?? '',
    `<p>${escaped(standardFormatName(firstName, lastName))}</p>${sections.join('')}${comments.join('')}`,
  );
}

const base = '/rest_performancemanagement/companies/:caid';
export const assessmentRoutes: Routes<'performance reviews'> = {
  ...peerRoutes,
  [`GET ${base}/reviewer/assessments`]: (asked) => {
    const openAssessments = assessmentsWithReviews(asked).filter(
      (found) => isReviewer(asked, found.assessment) && isOpen(asked, found),
    );
    return answer<AssignedAssessment[]>(
      sortBy(openAssessments, [({ assessment }) => assessment.range.to]).map((found) =>
        assignedRecord(asked, found),
      ),
    );
  },
  [`GET ${base}/reviewee/assessments`]: (asked) => {
    const { user, parameters } = asked;
    if (parameters['guid'] !== user.guid) return refuse(403);
    const isWanted = parameters['needsAcknowledgmentOnly'] === 'true' ? mayAcknowledge : mayRead;
    const ownAssessments = assessmentsWithReviews(asked).filter(
      (found) =>
        found.assessment.reviewee.weid === user.weid &&
        found.assessment.type === 'manager' &&
        isWanted(asked, found),
    );
    return answer<AssessmentToAcknowledge[]>(
      ownAssessments.map(({ review, assessment }) => ({
        reviewTitle: review.record.title,
        assessment: { assessmentId: assessment.assessmentId, reviewId: review.reviewId },
        effectiveVisibilityDate: timeOf(visibleFrom(review.record, assessment)!),
        acknowledgmentPeriodValue: review.record.definitions.manager?.acknowledgmentPeriodValue,
      })),
    );
  },

  [`GET ${base}/assessments/:assessmentId/questions`]: asReviewer((asked, found) =>
    answer(questionsRecord(asked, found)),
  ),
  [`GET ${base}/assessments/:assessmentId/scoring-method`]: asReviewer((asked, found) =>
    answer(scoringMethodOf(asked, found)),
  ),
  [`PUT ${base}/assessments/:assessmentId`]: asReviewer(save),
  [`GET ${base}/assessments/:assessmentId`]: (asked) => completed(asked, answer),
  [`PUT ${base}/assessments/:assessmentId/reviewer`]: reassign,
  [`PUT ${base}/assessments/:assessmentId/acknowledgment`]: acknowledge,
  [`PUT ${base}/reviews/:reviewId/reopen`]: reopen,
  [`GET ${base}/reviewees/reviews`]: reviewsOf,
  [`GET ${base}/reviewees/:revieweeId/assessments`]: assessmentsOf,

  // Reviewers can also print an assessment that they haven't submitted yet.
  'GET /rest_performancemanagement/reviews/:reviewId/print': (asked) => {
    const found = assessmentsWithReviews(asked).find(
      ({ assessment }) => `${assessment.assessmentId}` === asked.parameters['aId'],
    );
    const isOwn =
      found && asked.parameters['isHroReview'] !== 'true' && isReviewer(asked, found.assessment);
    return isOwn ? print(completedRecord(asked, found)) : completed(asked, print);
  },
};
