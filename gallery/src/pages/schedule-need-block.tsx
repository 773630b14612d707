/*
 * Shows a week of staffing needs in a timeline with one row per group, and a legend below it. The
 * needs are fixed data that cover the different states. For each item the grid renders a block,
 * which derives its state from the wanted and the assigned number of people.
 */
import { NeedBlock, NeedLegend, needState, useNeedText } from '@vandrel/schedule-grid/need-block';
import { TimelineGrid, type TimeSpan, type TimeWindow } from '@vandrel/schedule-grid/timeline-grid';
import type { Page } from '../page';

interface Need extends TimeSpan {
  id: number;
  group: string;
  /**
   * May be 0, for a time in which nobody is needed although somebody is assigned.
   */
  wantedCount: number;
  /**
   * The length of this list is the assigned count; there is no separate number to keep in step
   * with it.
   */
  assignedNames: readonly string[];
  isDraft?: boolean;
  isFaded?: boolean;
}

/**
 * Deliveries has no needs, so its row stays empty.
 */
const groups = ['Bakery', 'Counter', 'Deliveries'];
/**
 * The day is inserted without padding, so it needs two digits: 14 and 06:00 give
 * 2026-12-14T06:00:00.
 */
const at = (day: number, hour: string) => `2026-12-${day}T${hour}:00`;
const morning = (day: number) => ({ start: at(day, '06:00'), end: at(day, '14:30') });
/**
 * In order: 1 of 3 people, 2 of 2, 2 of 1, a draft overnight with 0 of 1, 1 of 0, and a faded one
 * with 2 of 2.
 */
const needs: Need[] = [
  { id: 1, group: 'Bakery', ...morning(14), wantedCount: 3, assignedNames: ['Cole'] },
  { id: 2, group: 'Bakery', ...morning(15), wantedCount: 2, assignedNames: ['Cole', 'Ortiz'] },
  { id: 3, group: 'Bakery', ...morning(16), wantedCount: 1, assignedNames: ['Cole', 'Marin'] },
  {
    id: 4,
    group: 'Bakery',
    start: at(16, '22:00'),
    end: at(17, '06:00'),
    wantedCount: 1,
    assignedNames: [],
    isDraft: true,
  },
  { id: 5, group: 'Counter', ...morning(14), wantedCount: 0, assignedNames: ['Patel'] },
  {
    id: 6,
    group: 'Counter',
    ...morning(18),
    wantedCount: 2,
    assignedNames: ['Patel', 'Ruiz'],
    isFaded: true,
  },
];
/**
 * Seven days of 24 hours make 168, counted from midnight on Sunday.
 */
const week: TimeWindow = { day: '2026-12-13', startHour: 0, hours: 168 };
/**
 * One label per day of the window above; change both together, or the headings no longer fit the
 * columns.
 */
const days = ['Sun 13', 'Mon 14', 'Tue 15', 'Wed 16', 'Thu 17', 'Fri 18', 'Sat 19'];
/**
 * Cuts hours and minutes out of the ISO text and drops the date, so the draft reads 22:00 – 06:00
 * with no hint that it ends a day later.
 */
const timesOf = ({ start, end }: TimeSpan) => `${start.slice(11, 16)} – ${end.slice(11, 16)}`;

/**
 * Passes isDraft both to the text and to the block, so that wording and look agree.
 */
function Block({ need }: { need: Need }) {
  const { wantedCount, assignedNames, isDraft, isFaded } = need;
  const text = useNeedText();
  const state = needState(wantedCount, assignedNames.length);
  return (
    <NeedBlock
      state={state}
      stateText={text(state, isDraft)}
      count={`${assignedNames.length} of ${wantedCount}`}
      times={timesOf(need)}
      people={assignedNames.join(', ')}
      isDraft={isDraft}
      isFaded={isFaded}
    />
  );
}

export const page: Page = {
  states: {
    'Needs of a week: too few people, enough, too many or nobody, a draft, and nobody needed':
      () => (
        <>
          <TimelineGrid
            label="Needs"
            rows={groups}
            rowKey={(group) => group}
            rowHeader={(group) => group}
            items={(group) => needs.filter((need) => need.group === group)}
            itemKey={({ id }) => id}
            span={(need) => need}
            itemHeight={() => 44}
            window={week}
            step={1440}
            columns={days}
            timesText={timesOf}
            render={({ item }) => <Block need={item} />}
            onAdd={() => undefined}
            onOpen={() => undefined}
          />
          <NeedLegend />
        </>
      ),
  },
};
