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

const textPrefix = 'vandrel.app.time.admin.timeOff';
const overrideDrawerId =
  'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.EditTimeOffPolicyAssign';

interface Entered {
  policies: readonly TimeOffPolicy[];
  policy: string;
  from: Day;
}

function assignDrawer() {
  const request = new IdempotentRequest();
  /** The assignments as they were when the drawer opened. */
  let assignmentsAtFirst: readonly TimeOffPolicyAssignment[] = [];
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
      assignmentsAtFirst = policyAssignments;
      assignAnalytics.opened(weid, policies.length);
      return { policies, policy: '', from: today };
    },
    // Finds out whether a colleague has assigned another policy from the same day in the meantime.
    async loadCurrent({ person }) {
      const { policyAssignments } = await readAssignments(person);
      const newAssignments = differenceWith(policyAssignments, assignmentsAtFirst, isEqual);
      const sameDayAssignment = newAssignments.find(
        ({ EffectiveDate }) => dayIn(EffectiveDate) === edit.value!.from,
      );
      return {
        ...edit.knownRecord.latest,
        ...(sameDayAssignment && { policy: `${sameDayAssignment.TimeOffPolicyID}` }),
      };
    },
    // Other screens reload even after a failure, as the policy may have been assigned and only the
    // response was lost.
    save: (entered, { person }) =>
      save(entered, person).finally(() =>
        sendNotice('TIME_OFF_CHANGED', { userId: person.userId }),
      ),
    toast: `${textPrefix}.assign.done`,
    ...leaveTrackingOptions(assignAnalytics),
  });

  async function save(
    { policies, policy: chosenId, from: EffectiveDate }: Entered,
    person: TimeOffPerson,
  ) {
    const { account, userId, weid, today } = person;
    const policy = policies.find(({ TimeOffPolicyID }) => TimeOffPolicyID === Number(chosenId))!;
    const { TimeOffPolicyID, TimeOffPolicyName = '' } = policy;
    const params = { TLRUserID: userId, TimeOffPolicyID, EffectiveDate };
    const report = (result: string, landing: string) =>
      assignAnalytics.saved(weid, TimeOffPolicyName, {
        result,
        days: daysBetween(today, EffectiveDate),
        landing,
      });
    /** `laterChoice` is missing if the employee has no policies that begin later. */
    const assign = async (laterChoice?: { KeepFutureAssignFlag: boolean }) => {
      let status: string | undefined;
      const send = () =>
        measureTimeOffStep(laterChoice ? 'override' : 'assign', async (step) => {
          const operation = 'ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.ASSIGN_TIME_OFF_POLICY';
          const answer = await account.call(operation, { ...params, ...laterChoice }, step);
          status = answer.assignStatus;
        });
      const wasAssigned = async () => {
        const { policyAssignments, isFullHistory } = await readAssignments(person);
        if (laterChoice?.KeepFutureAssignFlag === false) {
          const areLaterRemoved =
            isFullHistory &&
            policyAssignments.every((existing) => dayIn(existing.EffectiveDate) <= EffectiveDate);
          if (!areLaterRemoved) return false;
        }
        return isAssigned(policyAssignments, TimeOffPolicyID, EffectiveDate);
      };
      await request.send(send, wasAssigned);
      return status;
    };

    /** Resolves with `undefined` if the employee has no policies that begin later. */
    const loadLaterPolicies = async () => {
      const answer = await measureTimeOffStep('assign', (step) =>
        account.call(
          'ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.VALIDATE_TIME_OFF_POLICY_ASSIGN',
          params,
          step,
        ),
      );
      if (!answer.IsFuturePolicyAssignmentExist) return undefined;
      const { RetainAssignmentData = [], RemoveAssignmentData = [] } = answer;
      return { RetainAssignmentData, RemoveAssignmentData };
    };
    /**
     * Asks what to do with policies that begin later. Rejects if the user goes back. Nothing is
     * assigned then.
     */
    const askAndAssign = async (
      assignments: OverrideDrawerContext['assignments'],
    ): Promise<void> => {
      report('Success with Error or Warning', ': Edit Time Off Policy Assignments');
      const answer: { keepsLater: boolean } | undefined = await edit.openDrawer(overrideDrawerId, {
        person,
        policy,
        from: EffectiveDate,
        assignments,
      });
      if (!answer) throw new UserCancellationError('No policy was assigned.');
      const { keepsLater } = answer;
      if (!keepsLater) {
        // The later policies are about to be removed. If a colleague has added one since, the user
        // has to see it first.
        const current = await loadLaterPolicies();
        const newAssignments = differenceWith(
          current?.RetainAssignmentData ?? [],
          assignments.RetainAssignmentData,
          isEqual,
        );
        if (current && newAssignments.length > 0) return askAndAssign(current);
      }
      const remaining = keepsLater
        ? assignments.RetainAssignmentData
        : assignments.RemoveAssignmentData;
      await trackOutcome(assign({ KeepFutureAssignFlag: keepsLater }), (isDone) =>
        assignAnalytics.overridden(weid, TimeOffPolicyName, {
          isDone,
          assignments: remaining.length,
          keepsLater,
        }),
      );
    };

    const reportFailure = (error: unknown): never => {
      report('Fail', ': Assign Time Off Policies');
      throw error;
    };
    const laterPolicies = await loadLaterPolicies().catch(reportFailure);
    if (laterPolicies) {
      await askAndAssign(laterPolicies);
      return;
    }
    const status = await assign().catch(reportFailure);
    if (status !== 'TimeOffPolicyOverlapValidationFailure') {
      report('Success', ': Summary');
      return;
    }
    // A colleague has assigned a later policy in the meantime, so the user is asked. If there is
    // none, this throws, as asking again wouldn't help.
    const addedPolicies = await loadLaterPolicies();
    if (!addedPolicies)
      throw new DataError('The policy overlaps with another one, and nobody says with which.');
    await askAndAssign(addedPolicies);
  }
  return edit;
}

/** The drawer that assigns a time off policy to an employee from a day on. */
export const AssignTimeOffPolicyDrawer = observer(function AssignTimeOffPolicyDrawer() {
  const edit = useController(assignDrawer);
  return (
    <EditDrawerFrame
      edit={edit}
      title={`${textPrefix}.assign`}
      subtitle={edit.context?.person.name}
    >
      {({ policies }) => (
        <div className="days-off-drawer">
          <QelField
            {...edit.field('policy')}
            label={`${textPrefix}.policy`}
            required
            error={`${textPrefix}.policyMissing`}
            empty={`${textPrefix}.choosePolicy`}
            options={policies.map(({ TimeOffPolicyID, TimeOffPolicyName = '–' }) => [
              TimeOffPolicyID,
              TimeOffPolicyName,
            ])}
            autoId="timeOff.assign.policy"
          />
          <DayField
            {...edit.field('from')}
            label={`${textPrefix}.effective`}
            required
            autoId="timeOff.assign.from"
          />
        </div>
      )}
    </EditDrawerFrame>
  );
});
