import { addDays } from '@vandrel/core/day';
import { initials } from '@vandrel/core/person-name';
import { useController } from '@vandrel/framework/controller';
import { openDrawer } from '@vandrel/framework/drawers';
import { QelAvatar } from '@vandrel/framework/kit/avatar';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { Failure } from '@vandrel/framework/kit/failure';
import { ListTools } from '@vandrel/framework/kit/list-tools';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { list } from '@vandrel/framework/list';
import { useText } from '@vandrel/framework/locale';
import { onNotice } from '@vandrel/time/notices';
import type { PersonsTimeOffRequest } from '@vandrel/time/time-off';
import { uniqBy } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { calendarAnalytics } from '../calendar-analytics';
import { nameOf, type TimeOffEnvironment } from '../environment';
import { wholeDays } from '../month-days';
import { BuyoutTag } from '../requests/buyout-tag';
import { taskDrawerArgumentsOf } from '../requests/open-request';
import { daysOf, submittedAt } from '../requests/request-words';
import type { Key } from '../texts/en';

const textPrefix = 'vandrel.app.time.admin.timeOff';
/** How many requests are shown at first, and how many "Load more" adds. */
const pageSize = 10;

const pendingList = ({ account, today: now }: TimeOffEnvironment, isPhone: boolean) => {
  const load = async () => {
    const range = wholeDays({ from: addDays(now, -365), to: addDays(now, 365) });
    const params = { ...range, ...(isPhone && { Filter: null }) };
    const { PendingTORs: requests = [] } = await account.call(
      'ADMIN.TIMEOFF.PENDINGTIMEOFF.GET_ADMIN_PENDING_TIMEOFF_REQUEST',
      params,
    );
    calendarAnalytics.showPending(
      Math.min(requests.length, pending.size ?? pageSize),
      requests.length,
    );
    return requests;
  };
  const pending = list<PersonsTimeOffRequest>()({
    key: ({ TimeOffRequestID }) => `${TimeOffRequestID}`,
    load,
    columns: {
      person: { text: `${textPrefix}.person`, value: nameOf, search: true },
      EmpIdentifier: { text: `${textPrefix}.employeeId`, search: true, hidden: true },
      DateTimeSubmitted: { text: `${textPrefix}.submitted`, sort: 'asc' },
      StartDateTime: { text: `${textPrefix}.firstDay`, sort: 'asc' },
    },
    sortedBy: 'DateTimeSubmitted',
    size: pageSize,
    onChange: (changed) => onNotice('TIME_OFF_CHANGED', changed),
  });
  return pending;
};

const open = (request: PersonsTimeOffRequest, environment: TimeOffEnvironment) =>
  openDrawer(...taskDrawerArgumentsOf(request, environment));

/**
 * Lists all requests that wait for a decision. The calendar's month and filters don't apply here.
 */
export const Pending = observer(function Pending({
  environment,
  isPhone,
}: {
  environment: TimeOffEnvironment;
  isPhone: boolean;
}) {
  const text = useText<Key>();
  const pending = useController(() => pendingList(environment, isPhone));
  const { rows, total, size = pageSize, state, error, isNew, isFiltered } = pending;
  const showMore = () => {
    pending.resize(size + pageSize);
    const countPeople = (requests: readonly PersonsTimeOffRequest[]) =>
      uniqBy(requests, ({ UserID }) => UserID).length;
    calendarAnalytics.showMorePending(
      total,
      countPeople(pending.rows),
      countPeople(pending.tickable),
    );
  };
  return (
    <QelCard
      className="days-off-pending"
      header={`${textPrefix}.pending`}
      description={total > 0 && text(`${textPrefix}.pending.count`, total)}
    >
      {(total > 5 || isFiltered) && (
        <ListTools list={pending} isNarrow>
          {null}
        </ListTools>
      )}
      {state === 'failed' && (
        <Failure
          header={`${textPrefix}.pending.failed`}
          error={error}
          action={{ text: 'qel.core.label.retry', run: pending.reload }}
        />
      )}
      {isNew && state === 'loading' && <QelSkeleton rows={4} />}
      {!isNew && total === 0 && (
        <QelEmptyStateMessage
          title={isFiltered ? 'qel.core.selector.notFound' : `${textPrefix}.pending.none`}
        />
      )}
      <QelCardList>
        {rows.map((request) => (
          <QelRow
            key={request.TimeOffRequestID}
            onOpen={() => open(request, environment)}
            autoId={`timeOff.pending.${request.TimeOffRequestID}`}
          >
            <PendingRequest request={request} />
          </QelRow>
        ))}
      </QelCardList>
      {total > size && (
        <QelButton
          kind="tertiary"
          text="qel.core.pages.more"
          autoId="timeOff.pending.more"
          onClick={showMore}
        />
      )}
    </QelCard>
  );
});

function PendingRequest({ request }: { request: PersonsTimeOffRequest }) {
  const text = useText<Key>();
  const dates = useDates();
  const { PayTypeName, FirstName, LastName, IsBuyoutRequest, EmpIdentifier } = request;
  const submitTime = submittedAt(request);
  return (
    <>
      <QelAvatar initials={initials(FirstName, LastName)} />
      <span className="days-off-about">
        <strong>{nameOf(request)}</strong>
        <small>
          {[PayTypeName, dates.period(daysOf(request))].filter(Boolean).join(', ')}{' '}
          {IsBuyoutRequest && <BuyoutTag />}
        </small>
        <small>
          {[
            EmpIdentifier && `ID ${EmpIdentifier}`,
            submitTime && `${text(`${textPrefix}.submitted`)} ${dates.day(submitTime)}`,
          ]
            .filter(Boolean)
            .join(' · ')}
        </small>
      </span>
    </>
  );
}
