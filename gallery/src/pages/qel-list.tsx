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

const columns = {
  name: { text: 'Name', sort: 'asc', search: true },
  unit: { text: 'Unit', sort: 'asc' },
  hired: { text: 'Hired', date: 'medium', sort: 'desc' },
  pay: { text: 'Amount', align: 'end', sort: 'desc' },
  status: { text: 'Status', draw: Status },
} as const;
const key = ({ id }: Person) => id;
const plain = (load: () => Promise<Person[]>) => () => list<Person>()({ key, load, columns });

const filters = {
  status: optionsFilter(statuses),
  unit: loadedOptionsFilter(async () => units.map((name) => ({ id: name, name }))),
};
const full = () =>
  list<Person>()({
    key,
    load: async () => people(5000),
    columns,
    filters,
    sortedBy: 'name',
    select: 'many',
  });
/** Some rows can't be selected. */
const picky = () =>
  list<Person>()({
    key,
    load: async () => people(7),
    columns,
    select: 'many',
    canSelect: ({ status }) => status === 'ready',
  });
const paged = () =>
  list<Person>()({
    key,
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
const wide = () =>
  list<Person>()({
    key,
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
    extraColumns: ({ hours }) =>
      Object.fromEntries(
        hours.map((text, index) => [
          text,
          {
            text,
            align: 'end',
            value: ({ pay }) => (pay / (index + 40)).toFixed(2),
            phone: index === 0 ? undefined : false,
          },
        ]),
      ),
    select: 'many',
  });

function Shown({ create, isChoosing }: { create(): List<Person, any>; isChoosing?: boolean }) {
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
      actions={isChoosing && <QelButton size="small" text="Approve" />}
    />
  );
}
const state =
  (create: () => List<Person, any>, isChoosing = false) =>
  () => (
    <Place>
      <Shown create={create} isChoosing={isChoosing} />
    </Place>
  );

export const page: Page = {
  states: {
    'A few rows': state(plain(async () => people(7))),
    'Five thousand, searched, filtered and chosen': state(full, true),
    'Not all can be chosen': state(picky, true),
    'In pages': state(paged),
    'More columns than there is room for': state(wide),
    Loading: state(plain(() => new Promise(() => undefined))),
    Empty: state(plain(async () => [])),
    Failed: state(plain(() => Promise.reject(new Error('No connection')))),
  },
};
