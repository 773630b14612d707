import type { Day } from '@vandrel/core/day';
import type { goalStatuses } from './note-codes';
import type { Instant, NoteFile, NoteTag } from './notes';

/**
 * Goals of people. Each address begins with /goals-rem/goals/company/:caid, and answers `{ content }`, which is told here.
 * Whoever a goal is for sees it, and so do those who look after them.
 */

/** As the goal services name somebody. */
export interface GoalUser {
  name?: { displayFirstName?: string; displayLastName?: string };
}

/**
 * GET /goals?weid=… answers a list of them, the latest first; without `weid`, one’s own. GET /goals/:goalId answers one with its comments.
 * PUT /goals/:goalId/complete and PUT /goals/:goalId/reopen answer it as it stands then; DELETE /goals/:goalId answers nothing.
 * GET /goals/:goalId/print is a page to print. GET /goals/:goalId/documents/:docId answers its file.
 */
export interface Goal {
  id: string;
  subjectCAId: string;
  subjectWEId: string;
  title: string;
  description: string;
  startDate?: Day;
  /** Left out, or null, it has no end. */
  endDate?: Day | null;
  tags: NoteTag[];
  /** At most one. Not every service gives a `docId`: without it the file can’t be opened. */
  attachments: NoteFile[];
  isComplete: boolean;
  completedDate?: Day | null;
  status?: (typeof goalStatuses)[keyof typeof goalStatuses];
  createdByUEId?: string;
  createdBy: GoalUser;
  createdDate?: Instant;
  /** Left out until somebody changes it. */
  lastChangedDate?: Instant;
  commentCount?: number;
  comments?: GoalComment[];
  /** Whether the user may edit and delete it: employees only what they have set themselves. Where a service doesn’t say so, it refuses. */
  canModify?: boolean;
  /** Not every service knows it. */
  requestId?: string;
}

/** POST /goals/:goalId/comments with `{ text }` answers the goal with its comments, the oldest first. */
export interface GoalComment {
  id: string;
  text: string;
  createdByUEId?: string;
  createdBy: GoalUser;
  createdDate?: Instant;
  requestId?: string;
}
export type GoalCommentInput = Pick<GoalComment, 'text' | 'requestId'>;

/** POST /goals and PUT /goals/:goalId: the part "goal", and the file as "attachment". Both answer the goal. */
export interface GoalSaveRequest {
  title: string;
  description: string;
  startDate: Day;
  /** Empty without one. */
  endDate: Day | '';
  subjectWEId: string;
  /** Joined by "|". */
  tags: string;
  /** Of the file that it has, stored or sent. Empty, a stored one goes. */
  attachmentFileName: string;
  /** Of a stored goal. */
  isComplete?: boolean;
  completedDate?: Day | null;
  /** Chosen by the page for a new one: sent again under the same, it is stored once. Not every service knows it. */
  requestId?: string;
}
