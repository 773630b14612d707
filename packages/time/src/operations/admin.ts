import type { AccessTemplate, ListAnswer, Op, SupportedPerson } from '../records/records';

export interface AdminOperations {
  'ADMIN.TIMETRACK.FAT.GET_FEATURE_ACCESS_TEMPLATE_ASSIGNMENT_DATA': Op<
    { SectionTypeID: 'ALL' },
    AccessTemplate
  >;
  /**
   * Returns the employees whom staff can support, by name or number. Takes `skip` and `top`. Only
   * for staff.
   */
  'ADMIN.SUPPORT.GET_EMPLOYEES': Op<{ SearchText: string }, ListAnswer<SupportedPerson>>;
}
