import '../time-off.css';
import type { Day } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { useDates } from '@vandrel/framework/kit/dates';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelRows } from '@vandrel/framework/kit/rows';
import { useText } from '@vandrel/framework/locale';
import { dayIn } from '@vandrel/time/clock';
import type { TimeOffPolicy, TimeOffPolicyAssignment } from '@vandrel/time/time-off';
import { observer } from 'mobx-react-lite';
import type { TimeOffPersonDrawerContext } from '../environment';
import type { Key } from '../texts/en';
import { assignAnalytics, leaveTrackingOptions } from './drawer-analytics';

const own = 'vandrel.app.time.admin.timeOff';

export interface OverrideDrawerContext extends TimeOffPersonDrawerContext {
  policy: TimeOffPolicy;
  from: Day;
  /** What there would be if later ones were kept, or removed. */
  assignments: { RetainAssignmentData: TimeOffPolicyAssignment[]; RemoveAssignmentData: TimeOffPolicyAssignment[] };
}
const choices = [
  { keepsLater: true, id: 'keep' },
  { keepsLater: false, id: 'remove' },
] as const;

const overriding = () => {
  const reports = {
    ...assignAnalytics,
    cancelled: (weid: string, button: string) => assignAnalytics.cancelled(weid, button, true),
  };
  const edit = new EditDrawer<{ keepsLater: boolean }, OverrideDrawerContext>({
    open: () => {
      // Whoever closes it without an answer is asked: the policy is not assigned yet.
      inject(FormManager).setDirty(edit.formId);
      return { keepsLater: true };
    },
    // The drawer below does it: there the policy can still be another.
    save: (answer) => answer,
    handsBack: true,
    isQuick: true,
    ...leaveTrackingOptions(reports),
  });
  return edit;
};

/** What is to become of policies that somebody was given from a later day on. */
export const EditTimeOffPolicyAssignDrawer = observer(function EditTimeOffPolicyAssignDrawer() {
  const text = useText<Key>();
  const dates = useDates();
  const edit = useController(overriding);
  const { context } = edit;
  return (
    <EditDrawerFrame edit={edit} title={`${own}.override`} subtitle={context?.policy.TimeOffPolicyName} save={`${own}.proceed`}>
      {({ keepsLater }) => {
        const { person, assignments, from } = context!;
        const written = dates.day(from);
        const left = keepsLater ? assignments.RetainAssignmentData : assignments.RemoveAssignmentData;
        return (
          <div className="days-off-drawer">
            <QelAlert status="WARNING" text={text(`${own}.override.text`, person.name, written)} />
            <fieldset className="days-off-options">
              <legend className="sr-only">{text(`${own}.override`)}</legend>
              {choices.map((choice) => (
                <label key={choice.id}>
                  <input
                    type="radio"
                    name="later"
                    checked={keepsLater === choice.keepsLater}
                    onChange={() => edit.change({ keepsLater: choice.keepsLater })}
                  />
                  {text(`${own}.override.${choice.id}`, written)}
                </label>
              ))}
            </fieldset>
            <div aria-live="polite">
              <p className="days-off-mark">{text(`${own}.override.then`, left.length)}</p>
              <QelRows>
                {left.map((one) => (
                  <li key={`${one.TimeOffPolicyID} ${one.EffectiveDate}`}>
                    <span className="days-off-about">
                      <strong>{one.TimeOffPolicyName}</strong>
                      <small>{text(`${own}.since`, dates.day(dayIn(one.EffectiveDate)))}</small>
                    </span>
                  </li>
                ))}
              </QelRows>
            </div>
          </div>
        );
      }}
    </EditDrawerFrame>
  );
});
