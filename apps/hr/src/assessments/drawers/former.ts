import { orderBy, sortBy } from 'es-toolkit';
import type { Acknowledgement, CompletedAssessment } from '../../data/assessments';
import { noEndDay } from '../../data/review-codes';
import { dayIn } from '../../reviews/model/local-time';

/** In characters. */
const longest = 499;
export const shortenComment = (comment: string): string =>
  comment.length > longest ? `${comment.slice(0, longest - 3)}...` : comment;

/** Sorts goals: first those without a target date, then the latest. */
export const latestFirst = (goals: NonNullable<CompletedAssessment['goals']>) =>
  orderBy(
    goals,
    [({ targetDate }) => dayIn(targetDate) ?? noEndDay, ({ goal }) => goal],
    ['desc', 'asc'],
  );

const order = ['Employee', 'Supervisor', 'Manager'];
export const signersInOrder = (all: readonly Acknowledgement[]) =>
  sortBy(all, [
    ({ signatureType = '' }) =>
      order.includes(signatureType) ? order.indexOf(signatureType) : order.length,
  ]);
