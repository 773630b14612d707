import { ApplicationConstants } from '@vandrel/framework/application-constants';
import { openDrawer } from '@vandrel/framework/drawers';
import { QelButton } from '@vandrel/framework/kit/button';
import { usePlace } from '@vandrel/framework/place';
import { rightCodes, useRights } from '@vandrel/framework/rights';
import { isStaff } from '@vandrel/framework/runtime-config';
import { UserInfoHelper } from '@vandrel/framework/user';
import type { AssignedAssessment } from '../../data/assessments';

/** Opens the notes about the reviewee from the period of the review. */
export function NotesButton({ assigned: assessment }: { assigned: AssignedAssessment }) {
  const { company } = usePlace();
  const { talks } = useRights(rightCodes);
  const { weId: weid } = assessment.reviewee;
  // Without a `weid`, the drawer would show the user's own notes.
  if (!company || !weid || isStaff() || !talks.visible) return null;
  if (
    !UserInfoHelper.helper.clientHasProduct(
      company.displayId,
      ApplicationConstants.HRO_PERF_APP_CODE,
    )
  )
    return null;
  const open = () =>
    openDrawer('vandrel.app.humanresources.drawers.hlAdminNoteListDrawer', {
      clientId: company.displayId,
      ssoCaid: company.caid,
      weid,
      displayBreadcrumb: true,
      assessmentData: assessment,
      defaultFilter: true,
      showDefaultFilterTooltip: true,
    });
  return <QelButton kind="tertiary" text="assessments.notes" onClick={open} />;
}
