import '../schedule/schedule.css';
import './scheduler.css';
import { useController } from '@vandrel/framework/controller';
import { useMedia } from '@vandrel/framework/device';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { DayField } from '@vandrel/framework/kit/day-field';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelPaginationControls } from '@vandrel/framework/kit/pagination-controls';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { useText } from '@vandrel/framework/locale';
import { RangeBar } from '@vandrel/schedule-grid/range-bar';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtMenu } from '@vandrel/zarnet/react/menu';
import { ZrtMenuitem } from '@vandrel/zarnet/react/menuitem';
import { ZrtPopup } from '@vandrel/zarnet/react/popup';
import { phoneQuery } from '@vandrel/zarnet/widths';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { ChoiceButtons } from '../schedule/choice-buttons';
import { PeopleFilter } from '../schedule/people-filter';
import { CapacityGrid } from './capacity-grid';
import { Cards } from './cards';
import type { ViewProps } from './grid-parts';
import { PeopleGrid } from './people-grid';
import {
  defaultPageSize,
  SchedulerController,
  type SchedulerHost,
  schedulerMessageArea,
} from './scheduler-controller';
import type { Key } from './texts/en';

const idPrefix = 'vandrel.app.time.admin.scheduler';
const ids = 'advancedScheduler.navigation';
const pageSizes = [10, 25, 50];
const durations = { DAY: `${idPrefix}.day`, WEEK: `${idPrefix}.week` } as const satisfies Record<
  string,
  Key
>;
const perspectives = {
  people: `${idPrefix}.byPeople`,
  capacity: `${idPrefix}.byNeed`,
} as const satisfies Record<string, Key>;

interface SchedulerProps {
  host: SchedulerHost;
  /**
   * True if the user comes back from the templates. The scheduler then starts with its default
   * view.
   */
  forceDefaultView?: boolean;
  /** Buttons beside the filters. `reload` loads the plan again. */
  tools?(reload: () => Promise<void>): ReactNode;
}

/** Plans shifts as drafts, by employee or by the needs of groups, and publishes them. */
export const Scheduler = observer(function Scheduler({
  host,
  forceDefaultView = false,
  tools,
}: SchedulerProps) {
  const text = useText<Key>();
  const controller = useController(() => new SchedulerController(host, forceDefaultView));
  const { employees, groupings, paging, plan, isByNeed } = controller;
  const isNarrow = useMedia(phoneQuery);
  const publish = <Publish controller={controller} />;
  const planByPeople = () => {
    if (paging.matches.length === 0) return <Nothing what="nobody" />;
    return <Planned controller={controller} isNarrow={isNarrow} />;
  };
  const planByNeed = () => (
    <QelLoad load={groupings} header={`${idPrefix}.failed`} skeleton={<QelSkeleton rows={8} />}>
      {(allGroupings) =>
        allGroupings.length === 0 ? (
          <Nothing what="noGroups" />
        ) : (
          <Planned controller={controller} isNarrow={isNarrow} />
        )
      }
    </QelLoad>
  );
  return (
    <div className="time-schedule scheduler" data-testid="advancedScheduler.container">
      <h2 className="sr-only">{text(`${idPrefix}.label`)}</h2>
      <Bar controller={controller}>{!isNarrow && publish}</Bar>
      <Tools controller={controller} publish={isNarrow && publish}>
        {tools?.(plan.reload)}
      </Tools>
      <QelMessages id={schedulerMessageArea} />
      {plan.isIncomplete && <QelAlert status="WARNING" text={`${idPrefix}.incomplete`} />}
      <QelLoad load={employees} header={`${idPrefix}.failed`} skeleton={<QelSkeleton rows={8} />}>
        {isByNeed ? planByNeed : planByPeople}
      </QelLoad>
      {!isByNeed && (paging.pages > 1 || paging.pageSize !== defaultPageSize) && (
        <QelPaginationControls pager={paging} pageSizes={pageSizes} autoId={`${idPrefix}.pages`} />
      )}
    </div>
  );
});

const Nothing = ({ what }: { what: 'nobody' | 'noGroups' }) => (
  <QelEmptyStateMessage
    icon="search_people"
    title={`${idPrefix}.${what}` satisfies Key}
    description={`${idPrefix}.${what}Text` satisfies Key}
  />
);

const Planned = observer(function Planned({
  controller,
  isNarrow,
}: ViewProps & { isNarrow: boolean }) {
  const { plan, isByNeed } = controller;
  const load = isByNeed ? plan.capacity : plan.people;
  const WideGrid = isByNeed ? CapacityGrid : PeopleGrid;
  const Grid = isNarrow ? Cards : WideGrid;
  if (isByNeed && plan.capacity.value?.rows.length === 0) return <Nothing what="noGroups" />;
  return (
    <>
      <QelLoad
        load={load as typeof plan.people}
        header={`${idPrefix}.failed`}
        className="time-schedule-failure"
        skeleton={<QelSkeleton rows={8} />}
      >
        {() => null}
      </QelLoad>
      {/* The grid stays visible while other days are loading, so that keyboard users keep the focus. */}
      {load.value && <Grid controller={controller} />}
    </>
  );
});

const Bar = observer(function Bar({ controller, children }: ViewProps & { children: ReactNode }) {
  const text = useText<Key>();
  const dates = useDates();
  const { duration, day, days, today, move, showDay, show, isLoading } = controller;
  const isWeek = duration === 'WEEK';
  return (
    <RangeBar
      title={
        isWeek
          ? dates.period({ startDate: days.from, endDate: days.to })
          : dates.day(day, 'weekday')
      }
      previous={text(isWeek ? `${idPrefix}.previousWeek` : `${idPrefix}.previousDay`)}
      next={text(isWeek ? `${idPrefix}.nextWeek` : `${idPrefix}.nextDay`)}
      onMove={move}
      onToday={() => showDay(today)}
      isLoading={isLoading}
    >
      {/* biome-ignore lint/a11y/noLabelWithoutControl: the picker holds its field. */}
      <label className="time-schedule-date">
        <span className="sr-only">{text(`${idPrefix}.date`)}</span>
        <DayField value={day} onChange={(next) => next && showDay(next)} />
      </label>
      <ChoiceButtons<keyof typeof durations>
        legend={`${idPrefix}.show`}
        choices={durations}
        value={duration}
        onChange={show}
      />
      {children}
    </RangeBar>
  );
});

const Publish = observer(function Publish({ controller }: ViewProps) {
  const text = useText<Key>();
  const dates = useDates();
  const { plan, days, publishing, isShown } = controller;
  if (!plan.rightsHere.edit) return null;
  const title = plan.hasDrafts
    ? text(`${idPrefix}.publish.days`, dates.period({ startDate: days.from, endDate: days.to }))
    : undefined;
  return (
    <span title={title}>
      <QelButton
        kind="primary"
        size="small"
        text={publishing.isRunning ? `${idPrefix}.publishing` : `${idPrefix}.publish`}
        autoId={`${ids}.publish`}
        disabled={!plan.hasDrafts || !isShown}
        loading={publishing.isRunning}
        onClick={() => void publishing.run()}
      />
    </span>
  );
});

const Tools = observer(function Tools({
  controller,
  publish,
  children,
}: ViewProps & { publish: ReactNode; children?: ReactNode }) {
  const { perspective, turnTo } = controller;
  return (
    <div className="time-schedule-tools">
      <ChoiceButtons<keyof typeof perspectives>
        legend={`${idPrefix}.by`}
        choices={perspectives}
        value={perspective}
        onChange={turnTo}
      />
      {publish}
      <PeopleFilter schedule={controller} />
      {children}
      <Options controller={controller} />
    </div>
  );
});

const Options = observer(function Options({ controller }: ViewProps) {
  const text = useText<Key>();
  const { plan, isByNeed, isShown, regroup, copyAll, removing, publishing, groupings } = controller;
  const { add, edit, delete: canDelete } = plan.rightsHere;
  const canGroup = (groupings.value?.length ?? 0) > 0;
  if (!canGroup && !(add && edit) && !canDelete) return null;
  return (
    <ZrtPopup activation="menu" alignment="end">
      <ZrtButton
        data-testid={`${ids}.options`}
        slot="trigger"
        className="qel-button"
        data-variant="secondary"
        data-size="small"
        disabled={publishing.isRunning}
      >
        {text(`${idPrefix}.options`)}
        <QelIcon name="arrow-line-down" />
      </ZrtButton>
      <ZrtMenu>
        {canGroup && (
          <ZrtMenuitem
            data-testid={`${ids}.group`}
            data-close
            disabled={!isByNeed}
            onClick={() => void regroup()}
          >
            {text(`${idPrefix}.group`)}
          </ZrtMenuitem>
        )}
        {add && edit && (
          <ZrtMenuitem data-testid={`${ids}.copy`} data-close disabled={!isShown} onClick={copyAll}>
            {text(`${idPrefix}.copyAll`)}
          </ZrtMenuitem>
        )}
        {canDelete && (
          <ZrtMenuitem
            data-testid={`${ids}.delete`}
            data-close
            disabled={!isShown}
            onClick={() => void removing.run()}
          >
            {text(`${idPrefix}.deleteAll`)}
          </ZrtMenuitem>
        )}
      </ZrtMenu>
    </ZrtPopup>
  );
});
