import '../time-off.css';
import type { Day } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { useDates } from '@vandrel/framework/kit/dates';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { useText } from '@vandrel/framework/locale';
import { dayIn } from '@vandrel/time/clock';
import type { TimeOffPolicy, TimeOffPolicyAssignment } from '@vandrel/time/time-off';
import { observer } from 'mobx-react-lite';
import type { TimeOffPersonDrawerContext } from '../environment';
import type { Key } from '../texts/en';
import { assignAnalytics, leaveTrackingOptions } from './drawer-analytics';

const textPrefix = 'vandrel.app.time.admin.timeOff';

export interface OverrideDrawerContext extends TimeOffPersonDrawerContext {
  policy: TimeOffPolicy;
  from: Day;
  /** The assignments that would remain if later ones are kept, and if they are removed. */
  assignments: {
    RetainAssignmentData: TimeOffPolicyAssignment[];
    RemoveAssignmentData: TimeOffPolicyAssignment[];
  };
}
const choices = [
  { keepsLater: true, id: 'keep' },
  { keepsLater: false, id: 'remove' },
] as const;

const overrideDrawer = () => {
  const leaveAnalytics = {
    ...assignAnalytics,
    cancelled: (weid: string, button: string) =>
      assignAnalytics.cancelled(weid, button, { isWarned: true }),
  };
  const edit = new EditDrawer<{ keepsLater: boolean }, OverrideDrawerContext>({
    open: () => {
      // The form counts as changed from the start. So a user who closes it is warned that the
      // policy isn't assigned yet.
      inject(FormManager).setDirty(edit.formId);
      return { keepsLater: true };
    },
    // This only returns the answer. The drawer below saves it, and there the user can still choose
    // another policy.
    save: (answer) => answer,
    returnsResult: true,
    skipsLeaveQuestion: true,
    ...leaveTrackingOptions(leaveAnalytics),
  });
  return edit;
};

/** The drawer that asks what to do with policies that begin later. */
export const EditTimeOffPolicyAssignDrawer = observer(function EditTimeOffPolicyAssignDrawer() {
  const text = useText<Key>();
  const dates = useDates();
  const edit = useController(overrideDrawer);
  const { context } = edit;
  return (
    <EditDrawerFrame
      edit={edit}
      title={`${textPrefix}.override`}
      subtitle={context?.policy.TimeOffPolicyName}
      save={`${textPrefix}.proceed`}
    >
      {({ keepsLater }) => {
        const { person, assignments, from } = context!;
        const dayText = dates.day(from);
        const remaining = keepsLater
          ? assignments.RetainAssignmentData
          : assignments.RemoveAssignmentData;
        return (
          <div className="days-off-drawer">
            <QelAlert
              status="WARNING"
              text={text(`${textPrefix}.override.text`, person.name, dayText)}
            />
            <fieldset className="days-off-options">
              <legend className="sr-only">{text(`${textPrefix}.override`)}</legend>
              {choices.map((choice) => (
                <label key={choice.id}>
                  <input
                    type="radio"
                    name="later"
                    checked={keepsLater === choice.keepsLater}
                    onChange={() => edit.change({ keepsLater: choice.keepsLater })}
                  />
                  {text(`${textPrefix}.override.${choice.id}`, dayText)}
                </label>
              ))}
            </fieldset>
            <div aria-live="polite">
              <p className="days-off-mark">
                {text(`${textPrefix}.override.then`, remaining.length)}
              </p>
              <QelCardList>
                {remaining.map(({ TimeOffPolicyID, TimeOffPolicyName, EffectiveDate }) => (
                  <li key={`${TimeOffPolicyID} ${EffectiveDate}`}>
                    <span className="days-off-about">
                      <strong>{TimeOffPolicyName}</strong>
                      <small>{text(`${textPrefix}.since`, dates.day(dayIn(EffectiveDate)))}</small>
                    </span>
                  </li>
                ))}
              </QelCardList>
            </div>
          </div>
        );
      }}
    </EditDrawerFrame>
  );
});
