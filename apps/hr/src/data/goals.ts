import type { Day } from '@vandrel/core/day';
import type { OneOf } from '@vandrel/core/one-of';
import type { goalStatuses } from './note-codes';
import type { Instant, NoteFile, NoteTag } from './notes';

/** Goals of employees. The employee and those who manage them can see a goal. */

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
  /** Missing or null if the goal has no end date. */
  endDate?: Day | null;
  tags: NoteTag[];
  /** At most one file. Some services don't send its `docId`, and then it can't be opened. */
  attachments: NoteFile[];
  isComplete: boolean;
  completedDate?: Day | null;
  status?: OneOf<typeof goalStatuses>;
  createdByUEId?: string;
  createdBy: GoalUser;
  createdDate?: Instant;
  /** Missing until the goal is changed. */
  lastChangedDate?: Instant;
  commentCount?: number;
  /** The oldest first. */
  comments?: GoalComment[];
  /**
   * True if the user may edit and delete the goal. Employees can do so only with goals that they
   * set themselves. Some services don't send this, and refuse the request instead.
   */
  canModify?: boolean;
  /** Some services don't return it. */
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
  /** Empty if the goal has no end date. */
  endDate: Day | '';
  subjectWEId: string;
  /** Separated by "|". */
  tags: string;
  /**
   * The name of the file, whether it is new or already saved. If empty, the saved file is deleted.
   */
  attachmentFileName: string;
  /** Only sent for a saved goal. */
  isComplete?: boolean;
  completedDate?: Day | null;
  /**
   * The ID of a new goal's save request, which the page generates. A retry sends the same ID, so
   * that the goal isn't saved twice. Not every service supports it.
   */
  requestId?: string;
}
