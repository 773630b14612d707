import type { Day } from '@vandrel/core/day';
import type { OneOf } from '@vandrel/core/one-of';
import type { goalStatuses } from './note-codes';
import type { Instant, NoteFile, NoteTag } from './notes';

/** Goals of people. Whoever a goal is for sees it, and so do those who look after them. */

/** As the goal services name somebody. */
export interface GoalUser {
  name?: { displayFirstName?: string; displayLastName?: string };
}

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
  status?: OneOf<typeof goalStatuses>;
  createdByUEId?: string;
  createdBy: GoalUser;
  createdDate?: Instant;
  /** Left out until somebody changes it. */
  lastChangedDate?: Instant;
  commentCount?: number;
  /** The oldest first. */
  comments?: GoalComment[];
  /** Whether the user may edit and delete it: employees only what they have set themselves. Where a service doesn’t say so, it refuses. */
  canModify?: boolean;
  /** Not every service knows it. */
  requestId?: string;
}

export interface GoalComment {
  id: string;
  text: string;
  createdByUEId?: string;
  createdBy: GoalUser;
  createdDate?: Instant;
  requestId?: string;
}
export type GoalCommentInput = Pick<GoalComment, 'text' | 'requestId'>;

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
