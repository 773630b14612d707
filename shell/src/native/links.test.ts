import { expect, test } from 'vitest';
import { queryOf } from './links';

test.each<[data: Record<string, unknown>, query: string]>([
  [{ app: 'ABC', clients: [1, 2] }, 'app=ABC&clients=1&clients=2'],
  [{ mode: undefined, app: 'A & B', isNew: true }, 'app=A%20%26%20B&isNew=true'],
  [
    { clients: [], day: new Date(0), appContext: { id: 7 }, panel: null },
    'clients=&day=1970-01-01T00:00:00.000Z&appContext=%7B%22id%22%3A7%7D&panel=null',
  ],
  [{}, ''],
])('A shortcut stored with %o opens the address "%s"', (data, query) =>
  expect(queryOf(data)).toBe(query),
);
