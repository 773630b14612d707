import { orderBy, sortBy } from 'es-toolkit';
import type { Acknowledgement, CompletedAssessment } from '../../data/assessments';
import { noEndDay } from '../../data/review-codes';
import { dayIn } from '../../reviews/model/local-time';

/** In characters. */
const maxLength = 499;
export const shortenComment = (comment: string): string =>
  comment.length > maxLength ? `${comment.slice(0, maxLength - 3)}...` : comment;

/** Sorts goals: first those without a target date, then the latest. */
export const latestFirst = (goals: NonNullable<CompletedAssessment['goals']>) =>
  orderBy(
    goals,
    [({ targetDate }) => dayIn(targetDate) ?? noEndDay, ({ goal }) => goal],
    ['desc', 'asc'],
  );

const signerOrder = ['Employee', 'Supervisor', 'Manager'];
export const signersInOrder = (all: readonly Acknowledgement[]) =>
  sortBy(all, [
    ({ signatureType = '' }) =>
      signerOrder.includes(signatureType) ? signerOrder.indexOf(signatureType) : signerOrder.length,
  ]);
