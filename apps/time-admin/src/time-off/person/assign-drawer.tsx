import '../time-off.css';
import { type Day, daysBetween } from '@vandrel/core/day';
import { trackOutcome } from '@vandrel/framework/analytics';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { DataError, UserCancellationError } from '@vandrel/framework/errors';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { DayField } from '@vandrel/framework/kit/day-field';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelField } from '@vandrel/framework/kit/field';
import { dayIn } from '@vandrel/time/clock';
import { sendNotice } from '@vandrel/time/notices';
import type { TimeOffPolicy, TimeOffPolicyAssignment } from '@vandrel/time/time-off';
import { differenceWith, isEqual } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import type { TimeOffPerson, TimeOffPersonDrawerContext } from '../environment';
import { isAssigned, readAssignments } from '../policy';
import { measureTimeOffStep } from '../steps';
import { assignAnalytics, leaveTrackingOptions } from './drawer-analytics';
import type { OverrideDrawerContext } from './override-drawer';

const idPrefix = 'vandrel.app.time.admin.timeOff';
const overrideDrawer = 'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.EditTimeOffPolicyAssign';

interface Entered {
  policies: readonly TimeOffPolicy[];
  policy: string;
  from: Day;
}

function assigning() {
  const entry = new IdempotentRequest();
  let before: readonly TimeOffPolicyAssignment[] = [];
  const edit: EditDrawer<Entered, TimeOffPersonDrawerContext> = new EditDrawer<
    Entered,
    TimeOffPersonDrawerContext
  >({
    async open({ person }) {
      const { account, weid, today } = person;
      const [{ TimeOffPolicyList: policies = [] }, { policyAssignments }] = await Promise.all([
        measureTimeOffStep('openAssign', (step) =>
          account.call('ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.GET_ACTIVE_TIME_OFF_POLICIES', {}, step),
        ),
        readAssignments(person),
      ]);
      before = policyAssignments;
      assignAnalytics.opened(weid, policies.length);
      return { policies, policy: '', from: today };
    },
    // Finds out whether a colleague has assigned another policy from the same day in the meantime.
    async now({ person }) {
      const { policyAssignments } = await readAssignments(person);
      const theirs = differenceWith(policyAssignments, before, isEqual).find(
        ({ EffectiveDate }) => dayIn(EffectiveDate) === edit.value!.from,
      );
      return { ...edit.known.latest, ...(theirs && { policy: `${theirs.TimeOffPolicyID}` }) };
    },
    // Other screens reload even after a failure, as the policy may have been assigned and only the
    // response was lost.
    save: (entered, { person }) =>
      save(entered, person).finally(() =>
        sendNotice('TIME_OFF_CHANGED', { userId: person.userId }),
      ),
    toast: `${idPrefix}.assign.done`,
    ...leaveTrackingOptions(assignAnalytics),
  });

  async function save(
    { policies, policy: chosen, from: EffectiveDate }: Entered,
    person: TimeOffPerson,
  ) {
    const { account, userId, weid, today } = person;
    const policy = policies.find(({ TimeOffPolicyID }) => TimeOffPolicyID === Number(chosen))!;
    const { TimeOffPolicyID, TimeOffPolicyName = '' } = policy;
    const asked = { TLRUserID: userId, TimeOffPolicyID, EffectiveDate };
    const report = (result: string, landing: string) =>
      assignAnalytics.saved(
        weid,
        TimeOffPolicyName,
        result,
        daysBetween(today, EffectiveDate),
        landing,
      );
    const assign = async (more?: { KeepFutureAssignFlag: boolean }) => {
      let status: string | undefined;
      const send = () =>
        measureTimeOffStep(more ? 'override' : 'assign', async (step) => {
          const operation = 'ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.ASSIGN_TIME_OFF_POLICY';
          status = (await account.call(operation, { ...asked, ...more }, step)).assignStatus;
        });
      await entry.send(send, async () => {
        const { policyAssignments, isFullHistory } = await readAssignments(person);
        const isDone =
          more?.KeepFutureAssignFlag !== false ||
          (isFullHistory &&
            policyAssignments.every((one) => dayIn(one.EffectiveDate) <= EffectiveDate));
        return isDone && isAssigned(policyAssignments, TimeOffPolicyID, EffectiveDate);
      });
      return status;
    };

    const laterOnes = async () => {
      const found = await measureTimeOffStep('assign', (step) =>
        account.call(
          'ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.VALIDATE_TIME_OFF_POLICY_ASSIGN',
          asked,
          step,
        ),
      );
      if (!found.IsFuturePolicyAssignmentExist) return undefined;
      const { RetainAssignmentData = [], RemoveAssignmentData = [] } = found;
      return { RetainAssignmentData, RemoveAssignmentData };
    };
    /**
     * Asks what to do with policies that begin later. Rejects if the user goes back. Nothing is
     * assigned then.
     */
    const override = async (assignments: OverrideDrawerContext['assignments']): Promise<void> => {
      report('Success with Error or Warning', ': Edit Time Off Policy Assignments');
      const answer: { keepsLater: boolean } | undefined = await edit.ask(overrideDrawer, {
        person,
        policy,
        from: EffectiveDate,
        assignments,
      });
      if (!answer) throw new UserCancellationError('No policy was assigned.');
      // The later policies are about to be removed. If a colleague has added one since, the user
      // has to see it first.
      const now = answer.keepsLater ? undefined : await laterOnes();
      if (
        now &&
        differenceWith(now.RetainAssignmentData, assignments.RetainAssignmentData, isEqual).length >
          0
      )
        return override(now);
      const kept = answer.keepsLater
        ? assignments.RetainAssignmentData
        : assignments.RemoveAssignmentData;
      const told = (isDone: boolean) =>
        assignAnalytics.overridden(weid, TimeOffPolicyName, isDone, kept.length, answer.keepsLater);
      await trackOutcome(assign({ KeepFutureAssignFlag: answer.keepsLater }), told);
    };

    const failed = (error: unknown): never => {
      report('Fail', ': Assign Time Off Policies');
      throw error;
    };
    const later = await laterOnes().catch(failed);
    if (later) await override(later);
    else if ((await assign().catch(failed)) === 'TimeOffPolicyOverlapValidationFailure') {
      // A colleague has assigned a later policy in the meantime, so the user is asked. If there is
      // none, this throws, as asking again wouldn't help.
      const now = await laterOnes();
      if (!now)
        throw new DataError('The policy overlaps with another one, and nobody says with which.');
      await override(now);
    } else report('Success', ': Summary');
  }
  return edit;
}

/** The drawer that assigns a time off policy to an employee from a day on. */
export const AssignTimeOffPolicyDrawer = observer(function AssignTimeOffPolicyDrawer() {
  const edit = useController(assigning);
  return (
    <EditDrawerFrame edit={edit} title={`${idPrefix}.assign`} subtitle={edit.context?.person.name}>
      {({ policies }) => (
        <div className="days-off-drawer">
          <QelField
            {...edit.field('policy')}
            label={`${idPrefix}.policy`}
            required
            error={`${idPrefix}.policyMissing`}
            empty={`${idPrefix}.choosePolicy`}
            options={policies.map(({ TimeOffPolicyID, TimeOffPolicyName = '–' }) => [
              TimeOffPolicyID,
              TimeOffPolicyName,
            ])}
            autoId="timeOff.assign.policy"
          />
          <DayField
            {...edit.field('from')}
            label={`${idPrefix}.effective`}
            required
            autoId="timeOff.assign.from"
          />
        </div>
      )}
    </EditDrawerFrame>
  );
});
