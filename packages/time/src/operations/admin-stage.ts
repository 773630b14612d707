import type { Op, ValueAnswer } from '../records/records';

/** Operations of the frame around time administration. */
export interface AdminStageOperations {
  /**
   * Returns the address of the classic application. A form signs the user in there: see
   * `ClassicSignIn` in `classic/classic.ts`.
   */
  'ADMIN.TIMETRACK.BLENDEDEXPEREINCE.GET_TIME_URL': Op<Record<string, never>, ValueAnswer<string>>;
}
