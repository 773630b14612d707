/*
 * Shows the list in its variants: plain, with search and filters, partly selectable, paged, with
 * many columns, and while loading, empty or failed. Each variant is a function that creates a
 * list, `state` wraps it into a gallery state, and `People` creates the list through
 * `useController` when the state is drawn. The rows are computed from their index, so they are the
 * same on each load.
 */
import { useController } from '@vandrel/framework/controller';
import { loadedOptionsFilter, optionsFilter } from '@vandrel/framework/filters';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelList } from '@vandrel/framework/kit/list';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { type List, list } from '@vandrel/framework/list';
import type { Page } from '../page';
import { Place } from '../place';

interface Person {
  id: string;
  name: string;
  unit: string;
  hired: string;
  pay: number;
  status: 'ready' | 'missing';
}

const units = ['Kitchen', 'Counter', 'Delivery'];
const names = [
  'Marisol Alvarez',
  'Cole Bennett',
  'Anika Chowdhury',
  'Mathieu Dubois',
  'Tove Eriksen',
  'Samir Farouk',
  'Imani Grant',
];
/**
 * The first seven people have plain names; later ones repeat them with the index, such as `Marisol
 * Alvarez 7`, so that names stay unique. The index also sets the rest: 16 gives the unit
 * `Counter`, the date `2011-08-15` and the pay 1800 + 2192 % 1500 = 2492. Months stay between 1
 * and 9, which the fixed zero before them needs. Every fifth person, from index 2 on, misses a
 * punch.
 */
const people = (count: number): Person[] =>
  Array.from({ length: count }, (_, index) => ({
    id: String(index),
    name: index < names.length ? names[index]! : `${names[index % names.length]} ${index}`,
    unit: units[index % units.length]!,
    hired: `20${10 + (index % 15)}-0${1 + (index % 9)}-15`,
    pay: 1800 + ((index * 137) % 1500),
    status: index % 5 === 2 ? 'missing' : 'ready',
  }));

const statuses = { ready: 'Ready', missing: 'Missing punch' };
const Status = ({ row: { status } }: { row: Person }) => (
  <QelStatusIndicator
    statusType={status === 'ready' ? 'SUCCESS' : 'WARNING'}
    text={statuses[status]}
  />
);

/**
 * `as const` keeps values such as `asc` and `end` as literal types. `name` is the only column to
 * search in.
 */
const columns = {
  name: { text: 'Name', sort: 'asc', search: true },
  unit: { text: 'Unit', sort: 'asc' },
  hired: { text: 'Hired', date: 'medium', sort: 'desc' },
  pay: { text: 'Amount', align: 'end', sort: 'desc' },
  status: { text: 'Status', draw: Status },
} as const;
/**
 * The id is unique within a list, which a key must be.
 */
const key = ({ id }: Person) => id;
/**
 * Takes only the loader, as the simple states differ in nothing else. `list<Person>()` fixes the
 * row type first, so that the second call can infer the rest from its argument.
 */
const plainList = (load: () => Promise<Person[]>) => () => list<Person>()({ key, load, columns });

const filters = {
  status: optionsFilter(statuses),
  unit: loadedOptionsFilter(async () => units.map((name) => ({ id: name, name }))),
};
const listWithSelection = () =>
  list<Person>()({
    key,
    // Enough rows to show how the list copes with thousands of them.
    load: async () => people(5000),
    columns,
    filters,
    sortedBy: 'name',
    select: 'many',
  });
/** Some rows can't be selected. */
const partlySelectableList = () =>
  list<Person>()({
    key,
    load: async () => people(7),
    columns,
    select: 'many',
    // Of the seven people only index 2 isn't ready, so six can be selected.
    canSelect: ({ status }) => status === 'ready',
  });
const pagedList = () =>
  list<Person>()({
    key,
    // Pages count from 1: page 2 with size 5 takes the rows 5 to 9. `total` stays 240 whatever the
    // page, which makes 48 pages.
    load: async (_company, { page, size }) => ({
      rows: people(240).slice((page - 1) * size, page * size),
      total: 240,
    }),
    columns: {
      name: { text: 'Name' },
      unit: { text: 'Unit' },
      hired: { text: 'Hired', date: 'medium' },
    },
    size: 5,
  });

/** The response defines the columns. */
const wideList = () =>
  list<Person>()({
    key,
    // Returns the names of the columns beside the rows; `extraColumns` reads them from this
    // response.
    load: async () => ({
      rows: people(60),
      hours: [
        'Regular',
        'Overtime',
        'Unpaid',
        'Vacation',
        'Sick',
        'Training',
        'Travel',
        'Night',
        'Paid',
      ],
    }),
    columns: { name: { text: 'Name', sort: 'asc' } },
    // Makes one column for each name, nine beside `name`. The name is also the key, so a repeated
    // name would replace the earlier column.
    extraColumns: ({ hours }) =>
      Object.fromEntries(
        hours.map((text, index) => [
          text,
          {
            text,
            align: 'end',
            // Made-up figures that differ by column: a pay of 1800 gives 45.00 in the first and
            // 43.90 in the second.
            value: ({ pay }) => (pay / (index + 40)).toFixed(2),
            phone: index === 0 ? undefined : false,
          },
        ]),
      ),
    select: 'many',
  });

/**
 * Inside this component `people` is the list, not the function above that makes the rows.
 */
function People({ create, hasActions }: { create(): List<Person, any>; hasActions?: boolean }) {
  const people = useController(create);
  return (
    <QelList
      list={people}
      label="People"
      onOpen={() => undefined}
      empty={
        <QelEmptyStateMessage
          title="No employees yet"
          description="People you hire will appear here."
        />
      }
      actions={hasActions && <QelButton size="small" text="Approve" />}
    />
  );
}
/**
 * Returns a function, so no list exists until the gallery draws the state. `hasActions` is false
 * unless a state asks for the button.
 */
const state =
  (create: () => List<Person, any>, { hasActions = false } = {}) =>
  () => (
    <Place>
      <People create={create} hasActions={hasActions} />
    </Place>
  );

/**
 * `Loading` uses a promise that never settles, and `Failed` one that rejects, so both states last
 * without a timer.
 */
export const page: Page = {
  states: {
    'A few rows': state(plainList(async () => people(7))),
    'With search, filters and selection': state(listWithSelection, { hasActions: true }),
    'Some rows can’t be selected': state(partlySelectableList, { hasActions: true }),
    'In pages': state(pagedList),
    'More columns than fit': state(wideList),
    Loading: state(plainList(() => new Promise(() => undefined))),
    Empty: state(plainList(async () => [])),
    Failed: state(plainList(() => Promise.reject(new Error('No connection')))),
  },
};
