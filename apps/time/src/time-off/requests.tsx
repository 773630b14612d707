import { useController } from '@vandrel/framework/controller';
import type { DrawerBase } from '@vandrel/framework/drawer-base';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelList } from '@vandrel/framework/kit/list';
import { QelTabs } from '@vandrel/framework/kit/tabs';
import { type List, list } from '@vandrel/framework/list';
import { translator } from '@vandrel/framework/locale';
import type { Place } from '@vandrel/framework/place';
import { hoursIn, type ShownRequest } from '@vandrel/time/time-off';
import { reaction } from 'mobx';
import { useRef } from 'react';
import { timeOffAnalytics } from './analytics';
import { isUpcoming, type OwnTimeOff, requestKeyOf } from './own-time-off';
import { RequestStatus, requestDaysText, statusKeys } from './request-row';
import type { Key } from './texts/en';

const textOf = translator<Key>();

const views = [
  { id: 'upcoming', text: 'app.time.off.upcoming', autoId: 'timeOff.upcoming' },
  { id: 'past', text: 'app.time.off.past', autoId: 'timeOff.past' },
] as const satisfies readonly { id: string; text: Key; autoId: string }[];
export type RequestView = (typeof views)[number]['id'];

const pageSize = 10;
/** The search field only appears if there are more requests than this. */
const mostWithoutSearch = 5;

/** The requests of one view. They are updated after every change. */
class RequestList {
  readonly list: List<ShownRequest>;

  constructor(
    private readonly timeOff: OwnTimeOff,
    readonly isUpcoming: boolean,
    private readonly onLeft: (list: RequestList) => void,
  ) {
    const search = this.rows.length > mostWithoutSearch;
    this.list = list<ShownRequest>()({
      key: requestKeyOf,
      load: async () => this.rows,
      onChange: (changed) => reaction(() => this.rows, changed),
      columns: {
        PayTypeName: { text: 'app.time.off.type', search },
        days: { text: 'app.time.off.days', value: requestDaysText, search },
        hours: {
          text: 'app.time.off.length',
          value: ({ seconds }) => textOf('app.time.off.hours', hoursIn(seconds)),
          search,
        },
        buyout: {
          text: 'app.time.employee.pto.drawer.requests.buyoutRequestTag',
          value: ({ IsBuyoutRequest }) =>
            IsBuyoutRequest ? textOf('app.time.employee.pto.drawer.requests.buyoutRequestTag') : '',
          search,
        },
        StatusType: {
          text: 'app.time.off.status',
          texts: statusKeys,
          draw: ({ row }) => <RequestStatus status={row.StatusType} />,
          search,
        },
      },
      size: pageSize,
    });
  }

  connect(place: Place) {
    const report = (searched: string) =>
      timeOffAnalytics.search(searched, { ...this.counts, shownCount: this.list.total });
    return [
      ...[this.list.connect(place)].flat(),
      reaction(() => this.list.search, report, { delay: 500 }),
      () => this.onLeft(this),
    ];
  }

  get counts() {
    const { list, rows, isUpcoming } = this;
    return { shownCount: list.rows.length, total: rows.length, isUpcoming };
  }
  get rows(): readonly ShownRequest[] {
    const { requests = [], today = '' } = this.timeOff.load.value ?? {};
    const rows = requests.filter((one) => isUpcoming(one, today) === this.isUpcoming);
    // Upcoming requests start with the next one, and past requests with the latest one.
    return this.isUpcoming ? rows.toReversed() : rows;
  }
}

interface RequestsProps {
  timeOff: OwnTimeOff;
  /** The drawer from which the user opens the details of a request. */
  drawer: DrawerBase;
  view: RequestView;
  onViewChange(view: RequestView): void;
  /**
   * Returns true if the user has left the list for the summary. It is called when the list closes.
   */
  isLeftForSummary(): boolean;
}

export function Requests({ view, onViewChange, isLeftForSummary, ...props }: RequestsProps) {
  const currentView = useRef(view);
  currentView.current = view;
  const leave = ({ counts, isUpcoming }: RequestList) => {
    const leftView = isUpcoming ? 'upcoming' : 'past';
    // If the user only switches between the two views, no event is sent.
    if (leftView === currentView.current)
      timeOffAnalytics.leaveRequests(counts, { isToSummary: isLeftForSummary() });
  };
  return (
    <QelTabs label="app.time.off.requests" tabs={views} value={view} onChange={onViewChange}>
      <RequestsOfView key={view} {...props} isUpcoming={view === 'upcoming'} onLeft={leave} />
    </QelTabs>
  );
}

interface RequestsOfViewProps extends Pick<RequestsProps, 'timeOff' | 'drawer'> {
  isUpcoming: boolean;
  onLeft(list: RequestList): void;
}

function RequestsOfView({ timeOff, drawer, isUpcoming, onLeft }: RequestsOfViewProps) {
  const requests = useController(() => new RequestList(timeOff, isUpcoming, onLeft));
  const show = (request: ShownRequest) => {
    timeOffAnalytics.openRequest(request, requests.counts);
    void drawer.open('vandrel.app.time.employee.drawers.PTORequestDetailDrawer', {
      timeOff,
      request,
    });
  };
  return (
    <QelList
      list={requests.list}
      label="app.time.employee.pto.drawer.requests.title"
      onOpen={show}
      empty={
        <QelEmptyStateMessage
          title={isUpcoming ? 'app.time.off.noneUpcoming' : 'app.time.off.nonePast'}
        />
      }
      ids={{ row: (index) => `timeOff.request.${index}` }}
    />
  );
}
