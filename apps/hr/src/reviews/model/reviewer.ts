import { isDone } from '../../data/review-codes';
import type { ReviewAssessment, ReviewEmployee } from '../../data/review-records';

const endings: readonly (string | undefined)[] = ['TERM', 'TERMINATED', 'TRANSFERRED'];
/** Whoever is only on leave comes back, and can sign in meanwhile. */
export const hasLeft = ({ employmentStatus }: Pick<ReviewEmployee, 'employmentStatus'>): boolean => endings.includes(employmentStatus);

export const isReviewer = ({ workerId, userId }: ReviewEmployee, { reviewer }: ReviewAssessment): boolean =>
  reviewer !== undefined && (reviewer.weId ? workerId === reviewer.weId : userId !== undefined && userId === reviewer.uuId);

/** Of all people, who was to complete it, and has left the company without doing so. */
export const leaverWith = (people: readonly ReviewEmployee[], assessment: ReviewAssessment): ReviewEmployee | undefined =>
  isDone(assessment) ? undefined : people.find((one) => hasLeft(one) && isReviewer(one, assessment));
