import '../time-off.css';
import { DrawerManager } from '@vandrel/framework/drawers';
import { logAndSwallow } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { useText } from '@vandrel/framework/locale';
import { type TilePerson, type TileProps, useTile } from '@vandrel/framework/tile';
import { isUnknownUserError, timeAccount } from '@vandrel/time/account';
import { dayIn } from '@vandrel/time/clock';
import { onNotice } from '@vandrel/time/notices';
import { isAwayOrPendingDay, type ShownRequest, shownRequest } from '@vandrel/time/time-off';
import { visibleRowCounts } from '@vandrel/time/visible-row-counts';
import { sortBy } from 'es-toolkit';
import { RequestStatus } from '../../tasks/request-status';
import { timeOffRights } from '../environment';
import { Hours, hoursText } from '../hours';
import { daysOf } from '../requests/request-words';
import type { Key } from '../texts/en';
import { managementAnalytics } from './drawer-analytics';
import { tabsFor } from './person-tabs';

const textPrefix = 'vandrel.app.time.admin.timeOff';
async function readTile(
  { weid, workerPk }: TilePerson,
  company: Parameters<typeof timeAccount>[0],
) {
  const account = timeAccount(company);
  const access = await account.access();
  if (tabsFor(timeOffRights(access)).length === 0) return undefined;
  const params = { EmployeeWEID: weid, PayrollEmpID: Number(workerPk) };
  // If one of the two calls fails, the tile still shows the result of the other.
  const failures: unknown[] = [];
  const noteFailure = (error: unknown) => void failures.push(error);
  const [policy, requests, preference, now] = await Promise.all([
    account.call('EMPLOYEE.PTO.GET_USER_TIME_OFF_POLICY', params).catch(noteFailure),
    account.rows('EMPLOYEE.PTO.GET_USER_TIME_OFF_REQUESTS', params).catch(noteFailure),
    account.preference(),
    account.now(),
  ]);
  if (failures.some(isUnknownUserError)) return undefined;
  const today = dayIn(now);
  const balances = (policy?.TimeOffPolicyDetails ?? []).flatMap(({ PayType, TimeOffBalance }) => {
    const name = PayType?.PayTypeName;
    const seconds = TimeOffBalance?.AvailableSecs;
    return name && typeof seconds === 'number' ? { name, seconds } : [];
  });
  // Buyouts are left out, as the employee isn't away then.
  const isUpcoming = ({ IsBuyoutRequest, days }: ShownRequest) =>
    !IsBuyoutRequest && days.some((day) => isAwayOrPendingDay(day) && dayIn(day.start) >= today);
  const upcoming = (requests ?? []).map(shownRequest).filter(isUpcoming);
  // Fails only if there is nothing to show. An empty tile would wrongly say that there is no time
  // off.
  const isEmpty = balances.length === 0 && upcoming.length === 0;
  if (isEmpty && failures.length > 0) throw failures[0];
  return { balances, upcoming: sortBy(upcoming, ['StartDateTime']), preference };
}

/** The tile on an employee's page with their balances and upcoming time off. */
export function TimeOffTile({ worker }: TileProps) {
  const text = useText<Key>();
  const dates = useDates();
  const tile = useTile({
    load: (company) => readTile(worker!, company),
    onChange: (changed) => onNotice('TIME_OFF_CHANGED', changed),
  });
  if (!tile) return null;
  const { balances, upcoming, preference } = tile;
  const [balanceCount, upcomingCount] = visibleRowCounts(balances.length, upcoming.length);
  const hiddenBalances = balances.slice(balanceCount);
  const open = async () => {
    const { ssoCaid, clientId, workerPk: workerId, weid, workerPromise } = worker!;
    const { worker: record } = (await workerPromise) ?? {};
    managementAnalytics.opened(record?.workerType ?? '');
    // The services send the name in one of two formats.
    const {
      givenName,
      familyName,
      firstName: empFirstName = givenName,
      lastName: empLastName = familyName,
    } = record?.name ?? {};
    const context = { ssoCaid, clientId, workerId, weid, empFirstName, empLastName };
    const id = 'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.TimeOffAdmin';
    await inject(DrawerManager)
      .openDrawer(id, 'listPanelDrawer', context)
      .catch(logAndSwallow('The drawer was not opened.'));
  };
  return (
    <QelCard
      header={`${textPrefix}.title`}
      description={balances.length + upcoming.length === 0 && `${textPrefix}.tile.none`}
      actions={
        <QelButton
          kind="tertiary"
          text={`${textPrefix}.tile.all`}
          autoId="timeOff.tile.all"
          onClick={() => void open()}
        />
      }
    >
      <div className="days-off-tile">
        {balanceCount > 0 && (
          <QelCardList>
            {balances.slice(0, balanceCount).map(({ name, seconds }) => (
              <li key={name}>
                <span className="days-off-about">{name}</span>
                <strong>
                  <Hours seconds={seconds} preference={preference} />
                </strong>
              </li>
            ))}
          </QelCardList>
        )}
        {hiddenBalances.length > 0 && (
          <p
            className="days-off-mark"
            title={hiddenBalances
              .map(({ name, seconds }) => `${name} (${hoursText(seconds, preference)})`)
              .join('\n')}
          >
            {text(`${textPrefix}.tile.more`, hiddenBalances.length)}
          </p>
        )}
        {upcomingCount > 0 && (
          <>
            <h3 className="days-off-day">{text(`${textPrefix}.UPCOMING`)}</h3>
            <QelCardList>
              {upcoming.slice(0, upcomingCount).map((request) => (
                <li key={request.TimeOffRequestID}>
                  <span className="days-off-about">
                    {dates.period(daysOf(request))}
                    {request.StatusType !== 'Approved' && (
                      <RequestStatus status={request.StatusType} />
                    )}
                  </span>
                  <Hours seconds={request.seconds} preference={preference} />
                </li>
              ))}
            </QelCardList>
            {upcoming.length > upcomingCount && (
              <p className="days-off-mark">
                {text(`${textPrefix}.tile.moreUpcoming`, upcoming.length - upcomingCount)}
              </p>
            )}
          </>
        )}
      </div>
    </QelCard>
  );
}
