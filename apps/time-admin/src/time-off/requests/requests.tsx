import { addMonths, type DayRange, dayOf } from '@vandrel/core/day';
import { lastNameFirst } from '@vandrel/core/person-name';
import { useController } from '@vandrel/framework/controller';
import { openDrawer } from '@vandrel/framework/drawers';
import { screenFilter } from '@vandrel/framework/filters';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelFilterDialog } from '@vandrel/framework/kit/filter-dialog';
import { IconButton } from '@vandrel/framework/kit/icon-button';
import { QelList } from '@vandrel/framework/kit/list';
import { list } from '@vandrel/framework/list';
import { tabStorage } from '@vandrel/framework/local-storage';
import { useText } from '@vandrel/framework/locale';
import type { Place } from '@vandrel/framework/place';
import { browserWallClockAt, displayTime } from '@vandrel/time/clock';
import { onNotice } from '@vandrel/time/notices';
import { chooseDays } from '@vandrel/time/period-navigator';
import type { PersonsTimeOffRequest } from '@vandrel/time/time-off';
import { statusDisplayOf, statusOrder } from '@vandrel/time/time-off-status';
import { sortBy } from 'es-toolkit';
import { reaction } from 'mobx';
import { observer } from 'mobx-react-lite';
import { RequestStatus } from '../../tasks/request-status';
import type { TimeOffEnvironment } from '../environment';
import { wholeDays } from '../month-days';
import type { Key } from '../texts/en';
import { requestFilterOf, requestFilters } from '../time-off-filters';
import { BuyoutTag } from './buyout-tag';
import { InsightsButton } from './insights';
import { NoteButton } from './note';
import { taskDrawerArgumentsOf, trackRequestOpening } from './open-request';
import { useDayFormatter } from './recent-day';
import { daysOf, dayWords, submittedAt } from './request-words';

const textPrefix = 'vandrel.app.time.admin.timeOff';
const filterNames = Object.keys(requestFilters) as (keyof typeof requestFilters)[];
const maxRangeDays = 730;
const pageSizes = [10, 25, 50];
const pageSizeKey = 'vandrel.timeOff.itemsPerPage';

type Row = PersonsTimeOffRequest;
interface RowProps {
  row: Row;
}

/** The range that is shown at first: the next two months. */
const comingDays = ({ today }: TimeOffEnvironment): DayRange => ({
  from: today,
  to: addMonths(today, 2),
});

/**
 * Creates the list of requests. The number of rows per page is remembered until the browser tab is
 * closed.
 */
function listController(environment: TimeOffEnvironment) {
  const { account } = environment;
  const chosenSize = tabStorage.get<number>(pageSizeKey) ?? 0;
  const requests = list<Row>()({
    key: ({ TimeOffRequestID }) => `${TimeOffRequestID}`,
    async load(
      _: ClientSelectionItem,
      { filters: { range, status, type, unit, job, distribution, custom } },
    ) {
      const Filter = requestFilterOf({ status, type, unit, job, distribution, custom });
      const params = { ...wholeDays(range), Pagination: null, ...(Filter && { Filter }) };
      const { Requests = [] } = await account.call('ADMIN.TIMEOFF.GET_TIMEOFF_REQUESTS', params);
      // Rows that are equal in the chosen sort order keep this order: the request that was
      // submitted first comes first.
      return sortBy(Requests, ['DateTimeSubmitted', 'TimeOffRequestID']);
    },
    columns: {
      person: {
        text: `${textPrefix}.person`,
        value: ({ FirstName, LastName }) => lastNameFirst(LastName, FirstName),
        draw: ({ row }: RowProps) => <Person row={row} environment={environment} />,
        sort: 'asc',
        search: true,
      },
      request: {
        text: `${textPrefix}.request`,
        value: ({ StartDateTime, PayTypeName }) => `${StartDateTime} ${PayTypeName}`,
        draw: ({ row }: RowProps) => (
          <span className="days-off-request">
            <Request row={row} environment={environment} />
            <Tools row={row} environment={environment} />
          </span>
        ),
        sort: 'asc',
      },
      DateTimeSubmitted: {
        text: `${textPrefix}.submitted`,
        draw: ({ row }: RowProps) => <Submitted row={row} environment={environment} />,
        sort: 'desc',
      },
      StatusType: {
        text: `${textPrefix}.status`,
        value: ({ StatusType }) => (StatusType ? statusOrder(StatusType) : undefined),
        draw: ({ row }: RowProps) => <RequestStatus status={row.StatusType ?? ''} />,
        sort: 'asc',
      },
      EmpIdentifier: { text: `${textPrefix}.employeeId`, search: true, hidden: true },
      PayTypeName: { text: `${textPrefix}.type`, search: true, hidden: true },
      statusText: {
        text: `${textPrefix}.status`,
        value: statusText,
        texts: {},
        search: true,
        hidden: true,
      },
      buyout: {
        text: `${textPrefix}.buyout`,
        value: buyoutText,
        texts: {},
        search: true,
        hidden: true,
      },
      days: { text: `${textPrefix}.days`, value: dayWords, search: true, hidden: true },
    },
    sortedBy: 'request',
    filters: { ...requestFilters, range: screenFilter(comingDays(environment)) },
    size: pageSizes.includes(chosenSize) ? chosenSize : pageSizes[0],
    sizes: pageSizes,
    remember: 'timeOffRequests',
    onChange: (changed) => onNotice('TIME_OFF_CHANGED', changed),
  });
  const keepSize = (size: number | undefined) => tabStorage.set(pageSizeKey, size);
  return {
    requests,
    connect: (place: Place) => [
      ...requests.connect(place),
      reaction(() => requests.size, keepSize),
    ],
  };
}
const statusText = ({ StatusType }: Row) =>
  StatusType && (statusDisplayOf(StatusType)?.text ?? StatusType);
const buyoutText = ({ IsBuyoutRequest }: Row) =>
  IsBuyoutRequest ? (`${textPrefix}.buyout` satisfies Key) : undefined;

export const Requests = observer(function Requests({
  environment,
}: {
  environment: TimeOffEnvironment;
}) {
  const text = useText<Key>();
  const { requests } = useController(() => listController(environment));
  const { filters } = requests;
  const showRange = (range: DayRange) => {
    filters.edit({ range });
    filters.apply('range');
  };
  return (
    <QelList
      list={requests}
      narrowRow={(row) => (
        <div className="days-off-card">
          <Person row={row} environment={environment} />
          <RequestStatus status={row.StatusType ?? ''} />
          <Request row={row} environment={environment} />
          <Tools row={row} environment={environment} />
        </div>
      )}
      label={`${textPrefix}.requests`}
      tools={
        <>
          <Range environment={environment} range={filters.applied.range} onChange={showRange} />
          <QelFilterDialog filters={filters} names={filterNames} />
          {!requests.isOutdated && requests.total > 0 && (
            <span className="days-off-mark" data-vndlautoid="timeOff.requests.total">
              {text(`${textPrefix}.requests.total`, requests.total)}
            </span>
          )}
        </>
      }
      empty={
        <QelEmptyStateMessage
          icon="quon-i-time-calendar-01"
          title={`${textPrefix}.none`}
          description={`${textPrefix}.none.text`}
        />
      }
    />
  );
});

interface RangeProps {
  environment: TimeOffEnvironment;
  range: DayRange;
  onChange(range: DayRange): void;
}

function Range({ environment, range, onChange }: RangeProps) {
  const text = useText<Key>();
  const dates = useDates();
  const choose = async () => {
    const chosenRange = await chooseDays({
      period: { ...range, selection: 'CustomDates' },
      maxDays: maxRangeDays,
      autoId: 'timeOff.range',
    });
    if (chosenRange) onChange({ from: chosenRange.from, to: chosenRange.to });
  };
  return (
    <div className="days-off-range" data-vndlautoid="timeOff.range.id">
      <strong data-vndlautoid="timeOff.range.date.label">
        {dates.period({ startDate: range.from, endDate: range.to })}
      </strong>
      <IconButton
        icon="quon-i-time-calendar-01"
        label={text(`${textPrefix}.chooseDays`)}
        data-vndlautoid="timeOff.range.calendar.icon"
        onClick={() => void choose()}
      />
      <QelButton
        kind="tertiary"
        size="small"
        text={`${textPrefix}.coming`}
        autoId="timeOff.range.current.button"
        onClick={() => onChange(comingDays(environment))}
      />
    </div>
  );
}

function Person({ row, environment: { rights } }: RowProps & { environment: TimeOffEnvironment }) {
  const { UserID: tlrUserId, FirstName: empFirstName, LastName: empLastName } = row;
  const name = lastNameFirst(empLastName, empFirstName);
  const open = () =>
    openDrawer('vandrel.app.time.admin.drawers.TimeOffAdminDrawers.TimeOffAdmin', {
      tlrUserId,
      empFirstName,
      empLastName,
    });
  return (
    <span className="days-off-about">
      {rights.canViewRequests || rights.canViewBalances ? (
        <button type="button" className="zrt-link" onClick={open}>
          {name}
        </button>
      ) : (
        <span>{name}</span>
      )}
      <small>{row.EmpIdentifier}</small>
    </span>
  );
}

function Request({ row, environment }: RowProps & { environment: TimeOffEnvironment }) {
  const dates = useDates();
  const { PayTypeName, IsBuyoutRequest } = row;
  const open = () => {
    trackRequestOpening(row, environment);
    openDrawer(...taskDrawerArgumentsOf(row, environment));
  };
  return (
    <span className="days-off-about">
      <button type="button" className="zrt-link" onClick={open}>
        {dates.period(daysOf(row))}
      </button>
      <small>
        {PayTypeName} {IsBuyoutRequest && <BuyoutTag />}
      </small>
    </span>
  );
}

const Tools = ({ row, environment }: RowProps & { environment: TimeOffEnvironment }) => (
  <span className="days-off-tools">
    <NoteButton request={row} />
    {environment.hasInsights && <InsightsButton request={row} environment={environment} />}
  </span>
);

function Submitted({ row, environment }: RowProps & { environment: TimeOffEnvironment }) {
  const formatDay = useDayFormatter();
  const submitTime = submittedAt(row);
  if (!submitTime) return '—';
  return (
    <span className="days-off-about">
      <span>{formatDay(dayOf(submitTime))}</span>
      <small>{displayTime(browserWallClockAt(submitTime), environment.preference)}</small>
    </span>
  );
}
