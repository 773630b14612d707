import './schedule.css';
import { useController } from '@vandrel/framework/controller';
import { useMedia } from '@vandrel/framework/device';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelPaginationControls } from '@vandrel/framework/kit/pagination-controls';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { useText } from '@vandrel/framework/locale';
import { RangeBar } from '@vandrel/schedule-grid/range-bar';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useLayoutEffect } from 'react';
import { listMediaQuery } from '../shifts/notify';
import { ChoiceButtons } from './choice-buttons';
import { ConflictNotices } from './conflict-notices';
import { DateField } from './date-field';
import { DayList } from './day-list';
import { PeopleFilter } from './people-filter';
import { Planner } from './planner';
import { scheduleAnalytics } from './schedule-analytics';
import { ScheduleController, type ScheduleHost } from './schedule-controller';
import { scheduleMessageArea } from './schedule-shift-actions';
import type { Key } from './texts/en';

const idPrefix = 'vandrel.app.time.admin.schedule';
const pageSizes = [25, 50, 100, 500];

interface ScheduleProps {
  host: ScheduleHost;
  /** Buttons beside the filters. */
  tools?(schedule: ScheduleController): ReactNode;
}

export const Schedule = observer(function Schedule({ host, tools }: ScheduleProps) {
  const text = useText<Key>();
  const isNarrow = useMedia(listMediaQuery);
  const controller = useController(() => new ScheduleController(host, isNarrow));
  const { people, plan, matchingPeople, page, pages, pageSize, resize, setNarrow } = controller;
  const Grid = controller.view === 'MOBILE_VIEW' ? DayList : Planner;
  useLayoutEffect(() => setNarrow(isNarrow), [setNarrow, isNarrow]);
  const pager = {
    page,
    pages,
    pageSize,
    resize,
    turnTo(to: number) {
      controller.turnTo(to, { [page + 1]: 'Next Page', [page - 1]: 'Previous Page' }[to]);
      // The page buttons are below the list, so the next page has to start at its top.
      document.getElementById('appContainer')?.scrollTo({ top: 0 });
    },
  };
  return (
    <div id="taaAdminSchedule" className="time-schedule">
      <h2 className="sr-only">{text(`${idPrefix}.label`)}</h2>
      <Bar controller={controller} />
      <Tools controller={controller}>{tools?.(controller)}</Tools>
      <QelMessages id={scheduleMessageArea} />
      <ConflictNotices controller={controller} />
      {plan.value && !plan.value.isTimeOffComplete && (
        <QelAlert status="WARNING" text={`${idPrefix}.noTimeOff`} />
      )}
      {plan.value && !(plan.value.hours && plan.value.conflicts && plan.value.availability) && (
        <QelAlert status="WARNING" text={`${idPrefix}.incomplete`} />
      )}
      <QelLoad load={people} header={`${idPrefix}.failed`} skeleton={<QelSkeleton rows={8} />}>
        {() =>
          matchingPeople.length === 0 ? (
            <QelEmptyStateMessage
              icon="search_people"
              title={`${idPrefix}.nobody`}
              description={`${idPrefix}.nobodyText`}
            />
          ) : (
            <>
              {/* The grid stays visible while its shifts are loading, so that keyboard users keep the focus. If loading fails, it is hidden, because everybody would seem to be free. */}
              <QelLoad
                load={plan}
                header={`${idPrefix}.failed`}
                className="time-schedule-failure"
                skeleton={null}
              >
                {() => null}
              </QelLoad>
              {plan.state !== 'failed' && <Grid controller={controller} />}
            </>
          )
        }
      </QelLoad>
      {matchingPeople.length > pageSizes[0]! && (
        <QelPaginationControls pager={pager} pageSizes={pageSizes} autoId={`${idPrefix}.pages`} />
      )}
    </div>
  );
});

interface ViewProps {
  controller: ScheduleController;
}

const views = {
  DAY_VIEW: `${idPrefix}.day`,
  WEEK_VIEW: `${idPrefix}.week`,
} as const satisfies Record<string, Key>;

const Bar = observer(function Bar({ controller }: ViewProps) {
  const text = useText<Key>();
  const dates = useDates();
  const { view, day, week, today, move, showDay, turnView, people, plan, rights, notifying } =
    controller;
  const isWeek = view === 'WEEK_VIEW';
  const isPending = plan.value?.hasPendingNotifications ?? false;
  return (
    <RangeBar
      title={
        isWeek
          ? dates.period({ startDate: week.from, endDate: week.to })
          : dates.day(day, 'weekday')
      }
      previous={text(isWeek ? `${idPrefix}.previousWeek` : `${idPrefix}.previousDay`)}
      next={text(isWeek ? `${idPrefix}.nextWeek` : `${idPrefix}.nextDay`)}
      onMove={move}
      onToday={() => showDay(today)}
      isLoading={
        people.state === 'loading' || (people.state === 'loaded' && plan.state === 'loading')
      }
    >
      <DateField controller={controller} />
      {view !== 'MOBILE_VIEW' && (
        <ChoiceButtons<keyof typeof views>
          legend={`${idPrefix}.view`}
          choices={views}
          value={view}
          autoId={(one) => `${views[one]}.button`}
          onChange={turnView}
        />
      )}
      {(rights.edit || rights.add || rights.delete) && (
        <QelButton
          kind={isPending ? 'primary' : 'secondary'}
          size="small"
          text={`${idPrefix}.notify`}
          autoId={`${idPrefix}.notify`}
          loading={notifying.isRunning}
          onClick={() => void notifying.run()}
        />
      )}
    </RangeBar>
  );
});

const Tools = observer(function Tools({
  controller,
  children,
}: ViewProps & { children?: ReactNode }) {
  const text = useText<Key>();
  const { shownSchedule, plan } = controller;
  return (
    <div className="time-schedule-tools">
      <PeopleFilter
        schedule={controller}
        onUse={(step) => {
          if (step === 'open') scheduleAnalytics.openFilters(shownSchedule);
          if (step === 'cancel') scheduleAnalytics.cancelFilters(shownSchedule.filter);
        }}
      />
      {children}
      {plan.value?.hasPendingNotifications && (
        <span className="time-schedule-pending">{text(`${idPrefix}.pending`)}</span>
      )}
    </div>
  );
});
