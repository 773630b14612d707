import type { Op, ValueAnswer } from '../records/records';

/** What the frame of time administration asks. */
export interface AdminStageOperations {
  /** Where the classic application is. A form signs the user in there: see `ClassicSignIn` in `classic/classic.ts`. */
  'ADMIN.TIMETRACK.BLENDEDEXPEREINCE.GET_TIME_URL': Op<Record<string, never>, ValueAnswer<string>>;
}
