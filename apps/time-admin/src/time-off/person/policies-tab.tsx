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
import { ensureDeleted } from '@vandrel/time/account';
import { dayIn } from '@vandrel/time/clock';
import { sendNotice } from '@vandrel/time/notices';
import type { TimeOffPolicyAssignment } from '@vandrel/time/time-off';
import type { TimeOffPerson } from '../environment';
import { isAssigned, readAssignments } from '../policy';
import type { Key } from '../texts/en';
import { explainTimeOffRefusal, personsLoad } from './person';
import type { TabProps } from './person-drawer';

const idPrefix = 'vandrel.app.time.admin.timeOff';
const messages = 'timeOffPolicyHistory';

function history(person: TimeOffPerson) {
  const { account, userId } = person;
  const unassign = async ({
    TimeOffPolicyID,
    TimeOffPolicyName = '–',
    EffectiveDate,
  }: TimeOffPolicyAssignment) => {
    const day = dayIn(EffectiveDate);
    const args = [TimeOffPolicyName, plainDates.day(day), person.name];
    const question = {
      header: `${idPrefix}.unassign`,
      text: `${idPrefix}.unassign.text`,
      args,
      id: 'unassignpolicyprompt',
    };
    const isConfirmed = await agreedToDelete(question);
    if (!isConfirmed) return;
    const change = { TLRUserID: userId, TimeOffPolicyID, EffectiveDate: day };
    const isGone = async () =>
      !isAssigned((await readAssignments(person)).policyAssignments, TimeOffPolicyID, day);
    try {
      await ensureDeleted(
        explainTimeOffRefusal(account.call('ADMIN.TIMEOFF.UNASSIGN_POLICY', change)),
        isGone,
      );
    } finally {
      // Other screens reload even after a failure, as a colleague may have changed the policy
      // first.
      sendNotice('TIME_OFF_CHANGED', { userId });
    }
  };
  return {
    ...personsLoad(person, () => readAssignments(person)),
    unassigning: new Action(unassign, messages),
  };
}

export function Policies({ person, drawer }: TabProps) {
  const text = useText<Key>();
  const dates = useDates();
  const { load, unassigning } = useController(() => history(person));
  const { canEditPolicy } = person.rights;
  const assign = () =>
    void drawer.open('vandrel.app.time.admin.drawers.TimeOffAdminDrawers.AssignTimeOffPolicy', {
      person,
    });
  return (
    <>
      <QelMessages id={messages} />
      <QelLoad load={load} skeleton={<QelSkeleton />}>
        {({ policyAssignments: assignments, isFullHistory }) => {
          const present = assignments.find(
            ({ EffectiveDate }) => dayIn(EffectiveDate) <= person.today,
          );
          return (
            <>
              {assignments.length === 0 && <QelEmptyStateMessage title={`${idPrefix}.noPolicy`} />}
              <QelCardList>
                {assignments.map((one) => (
                  <li key={`${one.TimeOffPolicyID} ${one.EffectiveDate}`}>
                    <span className="days-off-about">
                      <strong>
                        {one.TimeOffPolicyID === 0
                          ? text(`${idPrefix}.noPolicy`)
                          : one.TimeOffPolicyName}
                      </strong>
                      <small>
                        {text(`${idPrefix}.since`, dates.day(dayIn(one.EffectiveDate)))}
                      </small>
                    </span>
                    {one === present && <small>{text(`${idPrefix}.present`)}</small>}
                    {isFullHistory && canEditPolicy && one.TimeOffPolicyID !== 0 && (
                      <QelRowMenu
                        label={text(`${idPrefix}.moreFor`, one.TimeOffPolicyName)}
                        options={() => [
                          {
                            text: `${idPrefix}.unassign.do`,
                            disabled: unassigning.isRunning,
                            onClick: () => unassigning.run(one),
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
            text={`${idPrefix}.assign`}
            autoId="timeOff.policies.assign"
            onClick={assign}
          />
        </div>
      )}
    </>
  );
}
