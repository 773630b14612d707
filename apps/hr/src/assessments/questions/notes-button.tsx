import { ApplicationConstants } from '@vandrel/framework/application-constants';
import { openDrawer } from '@vandrel/framework/drawers';
import { QelButton } from '@vandrel/framework/kit/button';
import { usePlace } from '@vandrel/framework/place';
import { rightCodes, useRights } from '@vandrel/framework/rights';
import { isStaff } from '@vandrel/framework/runtime-config';
import { UserInfoHelper } from '@vandrel/framework/user';
import type { AssignedAssessment } from '../../data/assessments';

/** What has been written down on talks in the time that the review is about. */
export function NotesButton({ assigned }: { assigned: AssignedAssessment }) {
  const { company } = usePlace();
  const { talks } = useRights(rightCodes);
  const { weId: weid } = assigned.reviewee;
  // Without whose they are they would be the user’s own.
  if (!company || !weid || isStaff() || !talks.visible) return null;
  if (!UserInfoHelper.helper.clientHasProduct(company.displayId, ApplicationConstants.HRO_PERF_APP_CODE)) return null;
  const open = () =>
    openDrawer('vandrel.app.humanresources.drawers.hlAdminNoteListDrawer', {
      clientId: company.displayId,
      ssoCaid: company.caid,
      weid,
      displayBreadcrumb: true,
      assessmentData: assigned,
      defaultFilter: true,
      showDefaultFilterTooltip: true,
    });
  return <QelButton kind="tertiary" text="assessments.notes" onClick={open} />;
}
