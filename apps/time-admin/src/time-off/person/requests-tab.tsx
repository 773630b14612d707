import { addYears, type DayRange } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { logAndSwallow } from '@vandrel/framework/errors';
import { QelButton } from '@vandrel/framework/kit/button';
import { dates } from '@vandrel/framework/kit/dates';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelList } from '@vandrel/framework/kit/list';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { QelTabs } from '@vandrel/framework/kit/tabs';
import { list } from '@vandrel/framework/list';
import { translator, useText } from '@vandrel/framework/locale';
import { dayStartWallClock } from '@vandrel/time/clock';
import type { PersonsTimeOffRequest } from '@vandrel/time/time-off';
import { statusDisplayOf } from '@vandrel/time/time-off-status';
import { orderBy, partition } from 'es-toolkit';
import { reaction } from 'mobx';
import { type ReactNode, useState } from 'react';
import { RequestStatus } from '../../tasks/request-status';
import type { TimeOffPerson } from '../environment';
import { hoursText } from '../hours';
import { BuyoutTag } from '../requests/buyout-tag';
import { taskDrawerArgumentsOf } from '../requests/open-request';
import { daysOf, lastDayOf } from '../requests/request-words';
import { measureTimeOffStep } from '../steps';
import type { Key } from '../texts/en';
import { personsLoad } from './person';
import type { TabProps } from './person-drawer';

const textOf = translator<Key>();

const textPrefix = 'vandrel.app.time.admin.timeOff';
const pageSize = 10;
const views = ['UPCOMING', 'HISTORY'] as const;
type View = (typeof views)[number];

/** The range of the list: from two years ago to one year from now. */
export const shownDays = ({ today }: TimeOffPerson): DayRange => ({
  from: addYears(today, -2),
  to: addYears(today, 1),
});

export async function readRequests(
  { account, userId }: TimeOffPerson,
  { from, to }: DayRange,
  step?: Parameters<typeof account.call>[2],
): Promise<PersonsTimeOffRequest[]> {
  const params = {
    userIDs: [userId],
    startDate: dayStartWallClock(from),
    endDate: dayStartWallClock(to),
  };
  const operation = 'ADMIN.TIMEOFFADMIN.TIMEOFFREQUEST.GET_EMPLOYEE_TIME_OFF_REQUESTS';
  const { Requests } = await account.call(operation, params, step);
  return Requests ?? [];
}

async function readAll(person: TimeOffPerson) {
  const { account, userId: TLRUserID } = person;
  const requests = await measureTimeOffStep('requests', (step) =>
    readRequests(person, shownDays(person), step),
  );
  const [upcoming, past] = partition(requests, (request) => lastDayOf(request) >= person.today);
  // Employees without a policy can't get time off. This only changes the text of an empty list, so
  // the policy is loaded only then.
  const asksForPolicy = upcoming.length === 0 || past.length === 0;
  const policy = asksForPolicy
    ? await account
        .call('ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.GET_EMPLOYEE_TIME_OFF_POLICY', { TLRUserID })
        .catch(logAndSwallow('The policy is not known.'))
    : undefined;
  return {
    // Buyouts come first. Upcoming requests are then sorted with the next one first, past requests
    // with the latest first.
    UPCOMING: orderBy(upcoming, ['IsBuyoutRequest', 'StartDateTime'], ['desc', 'asc']),
    HISTORY: orderBy(past, ['IsBuyoutRequest', 'StartDateTime'], ['desc', 'desc']),
    hasPolicy: !policy || Boolean(policy.TimeOffPolicyID),
  };
}

type Loaded = ReturnType<typeof personsLoad<Awaited<ReturnType<typeof readAll>>>>['load'];

const requestsIn = (load: Loaded, view: View, { preference }: TimeOffPerson) =>
  list<PersonsTimeOffRequest>()({
    key: ({ TimeOffRequestID }) => `${TimeOffRequestID}`,
    load: async () => load.value?.[view] ?? [],
    onChange: (changed) => reaction(() => load.value, changed),
    columns: {
      days: {
        text: `${textPrefix}.days`,
        value: (request) => dates.period(daysOf(request)),
        search: true,
      },
      PayTypeName: { text: `${textPrefix}.type`, search: true },
      DurationSeconds: {
        text: `${textPrefix}.length`,
        value: ({ DurationSeconds }) =>
          DurationSeconds === undefined ? '' : hoursText(DurationSeconds, preference),
        search: true,
      },
      buyout: {
        text: `${textPrefix}.buyout`,
        value: ({ IsBuyoutRequest }) => (IsBuyoutRequest ? textOf(`${textPrefix}.buyout`) : ''),
        search: true,
        hidden: true,
      },
      StatusType: {
        text: `${textPrefix}.status`,
        value: ({ StatusType }) => statusDisplayOf(StatusType)?.text ?? StatusType,
        texts: {},
        draw: Status,
        search: true,
      },
    },
    size: pageSize,
  });

function Status({ row }: { row: PersonsTimeOffRequest }) {
  return (
    <span className="days-off-tools">
      {row.IsBuyoutRequest && <BuyoutTag />}
      <RequestStatus status={row.StatusType} />
    </span>
  );
}

export function PersonRequests({ person, drawer }: TabProps) {
  const text = useText<Key>();
  const { load } = useController(() => personsLoad(person, () => readAll(person)));
  const [view, setView] = useState<View>('UPCOMING');
  const schedule = () =>
    void drawer.open('vandrel.app.time.admin.drawers.TimeOffAdminDrawers.ScheduleTimeOff', {
      person,
    });
  return (
    <QelLoad load={load} skeleton={<QelSkeleton tabs={2} />}>
      {({ hasPolicy }) => (
        <QelTabs
          label={`${textPrefix}.requests`}
          tabs={views.map((id) => ({
            id,
            text: `${textPrefix}.${id}` satisfies Key,
            autoId: `timeOff.requests.${id}`,
          }))}
          value={view}
          onChange={setView}
        >
          <RequestList
            key={view}
            person={person}
            drawer={drawer}
            load={load}
            view={view}
            empty={
              <QelEmptyStateMessage
                title={`${textPrefix}.none.${view}` satisfies Key}
                description={
                  hasPolicy ? undefined : text(`${textPrefix}.noPolicyOf`, person.firstName)
                }
              >
                {hasPolicy && person.rights.canDecide && (
                  <QelButton
                    text={text(`${textPrefix}.scheduleFor`, person.firstName)}
                    autoId="timeOff.requests.schedule"
                    onClick={schedule}
                  />
                )}
              </QelEmptyStateMessage>
            }
          />
        </QelTabs>
      )}
    </QelLoad>
  );
}

interface RequestListProps extends TabProps {
  load: Loaded;
  view: View;
  empty: ReactNode;
}

function RequestList({ person, drawer, load, view, empty }: RequestListProps) {
  const requests = useController(() => requestsIn(load, view, person));
  const open = (request: PersonsTimeOffRequest) => {
    const [id, context] = taskDrawerArgumentsOf(request, person);
    void drawer.open(id, { ...context, isTOMRequestHistoryDrawer: true, selectedTab: 'REQUESTS' });
  };
  return <QelList list={requests} label={`${textPrefix}.requests`} onOpen={open} empty={empty} />;
}
