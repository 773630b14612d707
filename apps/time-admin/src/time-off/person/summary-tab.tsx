import { useController } from '@vandrel/framework/controller';
import { logAndSwallow } from '@vandrel/framework/errors';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { useText } from '@vandrel/framework/locale';
import { dayIn } from '@vandrel/time/clock';
import { useState } from 'react';
import type { TimeOffPerson } from '../environment';
import { Hours } from '../hours';
import { readPolicy } from '../policy';
import type { Key } from '../texts/en';
import { managementAnalytics } from './drawer-analytics';
import { readBalances } from './ledger';
import { personsLoad } from './person';
import type { TabProps } from './person-drawer';
import type { RecalculatedBalance } from './recalculate-drawer';

const textPrefix = 'vandrel.app.time.admin.timeOff';
const drawerIdPrefix = 'vandrel.app.time.admin.drawers.TimeOffAdminDrawers';

async function readSummary(person: TimeOffPerson) {
  const { account, userId: TLRUserID } = person;
  const [policy, balances, buyout] = await Promise.all([
    readPolicy(person),
    readBalances(person),
    account
      .call('ADMIN.TIMEOFFADMIN.TIMEOFFBALANCE.GET_TIMEOFF_PAYTYPES_WITH_BUYOUT', { TLRUserID })
      .catch(logAndSwallow('What can be paid out is not known.')),
  ]);
  return { policy, balances, canBuyOut: (buyout?.PayTypes ?? []).length > 0 };
}

export function Summary({ person, drawer }: TabProps) {
  const text = useText<Key>();
  const dates = useDates();
  const { load } = useController(() => personsLoad(person, () => readSummary(person)));
  const [recalculated, setRecalculated] = useState<RecalculatedBalance>();
  const { rights, preference } = person;
  const open = (name: string, context: object = {}) =>
    void drawer.open(`${drawerIdPrefix}.${name}`, { person, ...context });
  const openPolicy = (policyName = '') => {
    managementAnalytics.policyOpened(person.weid, policyName);
    open('ManageBalances');
  };
  return (
    <QelLoad load={load} skeleton={<QelSkeleton />}>
      {({ policy, balances, canBuyOut }) => (
        <>
          {recalculated && (
            <QelAlert status="INFORMATION" onDismiss={() => setRecalculated(undefined)}>
              {text(
                `${textPrefix}.recalculated`,
                recalculated.payTypeName,
                dates.day(recalculated.from),
              )}
            </QelAlert>
          )}
          {policy ? (
            <>
              <QelCard
                header={`${textPrefix}.balances`}
                className="days-off-type"
                actions={
                  rights.canDecide && (
                    <QelButton
                      kind="primary"
                      text={`${textPrefix}.schedule`}
                      autoId="timeOff.schedule"
                      onClick={() => open('ScheduleTimeOff')}
                    />
                  )
                }
              >
                <QelCardList>
                  {balances.map((balance, index) => (
                    <QelRow
                      key={balance.PayTypeID}
                      autoId={`timeOff.balances.paytypename.${index}`}
                      onOpen={() => open('ManageBalancesDetail', { balance })}
                    >
                      <span className="days-off-about">{balance.PayTypeName}</span>
                      <strong>
                        <Hours seconds={balance.CurrentAvailableSecs} preference={preference} />
                      </strong>
                    </QelRow>
                  ))}
                </QelCardList>
              </QelCard>
              <QelCard header={`${textPrefix}.policy`} className="days-off-type">
                <QelCardList>
                  <QelRow
                    autoId="timeOff.policy"
                    onOpen={() => openPolicy(policy.TimeOffPolicyName)}
                  >
                    <span className="days-off-about">
                      <strong>{policy.TimeOffPolicyName}</strong>
                      <small>
                        {text(`${textPrefix}.since`, dates.day(dayIn(policy.EffectiveDate)))}
                      </small>
                    </span>
                  </QelRow>
                </QelCardList>
              </QelCard>
            </>
          ) : (
            <QelEmptyStateMessage
              title={`${textPrefix}.noPolicy`}
              description={`${textPrefix}.noPolicy.text`}
            />
          )}
          <div className="days-off-actions">
            {policy && rights.canAdjust && (
              <QelButton
                text={`${textPrefix}.adjust`}
                autoId="timeOff.adjust"
                onClick={() => open('AddAdjustment')}
              />
            )}
            {policy && rights.canPause && (
              <QelButton
                text={`${textPrefix}.pause`}
                autoId="timeOff.pause"
                onClick={() => open('PauseAccrual')}
              />
            )}
            {policy && canBuyOut && rights.canDecide && (
              <QelButton
                text={`${textPrefix}.buyOut`}
                autoId="timeOff.buyOut"
                onClick={() => open('AddBuyout')}
              />
            )}
            {policy && rights.canRecalculate && (
              <QelButton
                text={`${textPrefix}.recalculate`}
                autoId="timeOff.recalculate"
                onClick={() => open('RecalculateBalance', { onDone: setRecalculated })}
              />
            )}
            {rights.canEditPolicy && (
              <QelButton
                text={`${textPrefix}.assign`}
                autoId="timeOff.assign"
                onClick={() => open('AssignTimeOffPolicy')}
              />
            )}
          </div>
        </>
      )}
    </QelLoad>
  );
}
