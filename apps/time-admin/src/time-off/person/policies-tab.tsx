import { Action } from '@vandrel/framework/action';
import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { dates as plainDates, useDates } from '@vandrel/framework/kit/dates';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelRowMenu } from '@vandrel/framework/kit/row-menu';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { useText } from '@vandrel/framework/locale';
import { agreedToDelete } from '@vandrel/framework/notifications';
import { ensureGone } from '@vandrel/time/account';
import { dayIn } from '@vandrel/time/clock';
import { sendNotice } from '@vandrel/time/notices';
import type { TimeOffPolicyAssignment } from '@vandrel/time/time-off';
import type { TimeOffPerson } from '../environment';
import { isAssigned, readAssignments } from '../policy';
import type { Key } from '../texts/en';
import { explainTimeOffRefusal, personsLoad } from './person';
import type { TabProps } from './person-drawer';

const textPrefix = 'vandrel.app.time.admin.timeOff';
const messageArea = 'timeOffPolicyHistory';

function policyHistory(person: TimeOffPerson) {
  const { account, userId } = person;
  const unassign = async ({
    TimeOffPolicyID,
    TimeOffPolicyName = '–',
    EffectiveDate,
  }: TimeOffPolicyAssignment) => {
    const day = dayIn(EffectiveDate);
    const args = [TimeOffPolicyName, plainDates.day(day), person.name];
    const question = {
      header: `${textPrefix}.unassign`,
      text: `${textPrefix}.unassign.text`,
      args,
      id: 'unassignpolicyprompt',
    };
    const isConfirmed = await agreedToDelete(question);
    if (!isConfirmed) return;
    const change = { TLRUserID: userId, TimeOffPolicyID, EffectiveDate: day };
    const isUnassigned = async () => {
      const { policyAssignments } = await readAssignments(person);
      return !isAssigned(policyAssignments, TimeOffPolicyID, day);
    };
    try {
      const unassigning = account.call('ADMIN.TIMEOFF.UNASSIGN_POLICY', change);
      await ensureGone(explainTimeOffRefusal(unassigning), isUnassigned);
    } finally {
      // Other screens reload even after a failure, as a colleague may have changed the policy
      // first.
      sendNotice('TIME_OFF_CHANGED', { userId });
    }
  };
  return {
    ...personsLoad(person, () => readAssignments(person)),
    unassigning: new Action(unassign, messageArea),
  };
}

export function Policies({ person, drawer }: TabProps) {
  const text = useText<Key>();
  const dates = useDates();
  const { load, unassigning } = useController(() => policyHistory(person));
  const { canEditPolicy } = person.rights;
  const assign = () =>
    void drawer.open('vandrel.app.time.admin.drawers.TimeOffAdminDrawers.AssignTimeOffPolicy', {
      person,
    });
  return (
    <>
      <QelMessages id={messageArea} />
      <QelLoad load={load} skeleton={<QelSkeleton />}>
        {({ policyAssignments: assignments, isFullHistory }) => {
          const current = assignments.find(
            ({ EffectiveDate }) => dayIn(EffectiveDate) <= person.today,
          );
          return (
            <>
              {assignments.length === 0 && (
                <QelEmptyStateMessage title={`${textPrefix}.noPolicy`} />
              )}
              <QelCardList>
                {assignments.map((assignment) => (
                  <li key={`${assignment.TimeOffPolicyID} ${assignment.EffectiveDate}`}>
                    <span className="days-off-about">
                      <strong>
                        {assignment.TimeOffPolicyID === 0
                          ? text(`${textPrefix}.noPolicy`)
                          : assignment.TimeOffPolicyName}
                      </strong>
                      <small>
                        {text(`${textPrefix}.since`, dates.day(dayIn(assignment.EffectiveDate)))}
                      </small>
                    </span>
                    {assignment === current && <small>{text(`${textPrefix}.present`)}</small>}
                    {isFullHistory && canEditPolicy && assignment.TimeOffPolicyID !== 0 && (
                      <QelRowMenu
                        label={text(`${textPrefix}.moreFor`, assignment.TimeOffPolicyName)}
                        options={() => [
                          {
                            text: `${textPrefix}.unassign.do`,
                            disabled: unassigning.isRunning,
                            onClick: () => unassigning.run(assignment),
                          },
                        ]}
                      />
                    )}
                  </li>
                ))}
              </QelCardList>
            </>
          );
        }}
      </QelLoad>
      {canEditPolicy && (
        <div className="days-off-actions">
          <QelButton
            text={`${textPrefix}.assign`}
            autoId="timeOff.policies.assign"
            onClick={assign}
          />
        </div>
      )}
    </>
  );
}
