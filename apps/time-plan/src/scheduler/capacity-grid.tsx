import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelRowMenu } from '@vandrel/framework/kit/row-menu';
import { useText } from '@vandrel/framework/locale';
import { NeedBlock, NeedLegend, needState, useNeedText } from '@vandrel/schedule-grid/need-block';
import { TimelineGrid } from '@vandrel/schedule-grid/timeline-grid';
import type { CapacityShift } from '@vandrel/time/advanced';
import { dayIn, displayDuration, displayTimes } from '@vandrel/time/clock';
import { compact } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { shortTimes } from '../schedule/shift-block';
import { spanOf } from '../schedule/shift-times';
import { Corner, useTimeline, type ViewProps, wholeDollars } from './grid-parts';
import type { CapacityRow } from './plan-records';
import type { SchedulerController } from './scheduler-controller';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.admin.scheduler';
const none: readonly never[] = [];

/** Shows how many employees each group needs, and how many are assigned. */
export const CapacityGrid = observer(function CapacityGrid({ controller }: ViewProps) {
  const text = useText<Key>();
  const { groups, collapsedGroupIds, plan, reveal, openNeed } = controller;
  const { isWeek, dayNameOf, timeline } = useTimeline(controller);
  const { add, edit } = plan.rights.capacity;
  const renderNeed = useNeedRenderer(controller);
  return (
    <>
      <TimelineGrid
        {...timeline}
        key={plan.query?.grouping?.ID}
        label={text(`${textPrefix}.needs`)}
        rows={groups}
        rowKey={({ ID }) => ID}
        rowHeader={(row) => <GroupHead controller={controller} row={row} />}
        rowName={({ Name }) => Name}
        corner={<Corner controller={controller} />}
        items={({ ID, CapacityShifts }) => (collapsedGroupIds.has(ID) ? none : CapacityShifts)}
        itemKey={({ CapacityDetailID, IsDraft }) => `${CapacityDetailID}${IsDraft ? 'd' : ''}`}
        span={(need) => spanOf(need)}
        itemHeight={() => 44}
        render={({ item }) =>
          renderNeed(item, isWeek ? dayNameOf(dayIn(item.StartDateTime)) : undefined)
        }
        canOpen={() => edit}
        onOpen={(need, row) => openNeed(row, dayIn(need.StartDateTime), need)}
        onAdd={add ? (row, at) => openNeed(row, dayIn(at)) : undefined}
        canAdd={({ ID }) => !collapsedGroupIds.has(ID)}
        tools={(need, row) => <NeedMenu controller={controller} row={row} need={need} />}
        reveal={reveal}
      />
      <NeedLegend />
    </>
  );
});

/**
 * Returns a function that draws a need. It looks up shared data once, because there can be hundreds
 * of needs.
 */
export function useNeedRenderer({
  host,
  duration,
  names,
  matchingUserIds,
}: SchedulerController): (need: CapacityShift, day?: string) => ReactNode {
  const text = useText<Key>();
  const stateText = useNeedText();
  return (need, day) => {
    const { AssignedUserIDs, TotalCapacity, IsDraft } = need;
    const { start, end } = spanOf(need);
    const times = displayTimes(start, end, host.preference);
    const state = needState(TotalCapacity, AssignedUserIDs.length);
    return (
      <>
        {day && <span className="sr-only">{day}, </span>}
        <NeedBlock
          state={state}
          stateText={stateText(state, IsDraft)}
          count={text(`${textPrefix}.count`, AssignedUserIDs.length, TotalCapacity)}
          times={duration === 'WEEK' ? shortTimes(times) : times}
          people={AssignedUserIDs.flatMap((id) => names.get(id) ?? []).join(', ')}
          isDraft={IsDraft}
          isFaded={matchingUserIds && !AssignedUserIDs.some((id) => matchingUserIds.has(id))}
        />
      </>
    );
  };
}

/** The header of a group. Clicking the name collapses its needs. */
export const GroupHead = observer(function GroupHead({
  controller,
  row,
}: ViewProps & { row: CapacityRow }) {
  const text = useText<Key>();
  const { collapsedGroupIds, toggle, totals, host, publishing } = controller;
  const { wantedSeconds = 0, plannedSeconds = 0, wages } = totals.get(row.ID) ?? {};
  const isOpen = !collapsedGroupIds.has(row.ID);
  const hoursOf = (seconds: number) => displayDuration(seconds, host.preference);
  return (
    <div className="scheduler-group">
      <button
        type="button"
        data-testid={`advancedScheduler.capacity.title-${row.ID}`}
        aria-expanded={isOpen}
        disabled={publishing.isRunning}
        onClick={() => toggle(row)}
      >
        <QelIcon name={isOpen ? 'arrow-line-down' : 'arrow-line-right'} />
        <span>{row.Name}</span>
      </button>
      <small>{text(`${textPrefix}.totals`, hoursOf(plannedSeconds), hoursOf(wantedSeconds))}</small>
      {wages ? <small>{text(`${textPrefix}.wage`, wholeDollars(wages))}</small> : null}
    </div>
  );
});

export const NeedMenu = observer(function NeedMenu({
  controller,
  row,
  need,
}: ViewProps & { row: CapacityRow; need: CapacityShift }) {
  const text = useText<Key>();
  const { plan, host, copyNeed, removeNeed, openNeed, publishing } = controller;
  const { add, edit, delete: canDelete } = plan.rights.capacity;
  if (publishing.isRunning || !(add || canDelete)) return null;
  const idOf = (option: string) => `advancedScheduler.capacity.${option}_${need.CapacityDetailID}`;
  const options = () =>
    compact([
      add && {
        text: `${textPrefix}.addNeed`,
        onClick: () => openNeed(row, dayIn(need.StartDateTime)),
      },
      add &&
        edit && {
          text: `${textPrefix}.copyNeed`,
          autoId: idOf('copyShift'),
          onClick: () => copyNeed(row, need),
        },
      canDelete && {
        text: `${textPrefix}.deleteNeed`,
        autoId: idOf('deleteShift'),
        onClick: () => removeNeed(row, need),
      },
    ]);
  const { start, end } = spanOf(need);
  return (
    <QelRowMenu
      label={text(`${textPrefix}.more`, displayTimes(start, end, host.preference))}
      options={options}
    />
  );
});
