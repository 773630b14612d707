import { openDrawer } from '@vandrel/framework/drawers';
import { QelButton } from '@vandrel/framework/kit/button';
import { usePlace } from '@vandrel/framework/place';
import { HrHeader } from '../../stage/header';
import { AssignedWork } from './assigned-view';

/** The reviews page for users who can't see the company's reviews. */
export function EmployeeView() {
  const { company } = usePlace();
  const all = (
    <QelButton
      kind="tertiary"
      text="assessments.mine"
      onClick={() =>
        openDrawer('vandrel.app.humanresources.drawers.prRevieweeDrawer', {
          ssoCaid: company!.caid,
        })
      }
    />
  );
  return (
    <>
      <HrHeader titleKey="assessments.employee" actions={company && all} />
      <AssignedWork isEmployee />
    </>
  );
}
