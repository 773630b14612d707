import type { AccessTemplate, ListAnswer, Op, SupportedPerson } from '../records/records';

/** What administrators and the firm's staff ask. */
export interface AdminOperations {
  'ADMIN.TIMETRACK.FAT.GET_FEATURE_ACCESS_TEMPLATE_ASSIGNMENT_DATA': Op<{ SectionTypeID: 'ALL' }, AccessTemplate>;
  /** For staff only: whom they can support, by name or number. With `skip` and `top`. */
  'ADMIN.SUPPORT.GET_EMPLOYEES': Op<{ SearchText: string }, ListAnswer<SupportedPerson>>;
}
