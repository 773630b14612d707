import { cloneDeep } from 'es-toolkit';
import { autorun } from 'mobx';
import { expect, test } from 'vitest';
import { BigDecimal } from '../big-decimal/big-decimal';
import { CalendarDate } from '../calendar-date/calendar-date';
import { BaseDTO, contract, decode } from './contracts';

interface Item {
  displayName?: string;
}
interface LocationItem {
  location?: unknown;
  startDate?: CalendarDate | null;
  tags?: string[];
}
const Item = contract<Item>('com.vandrel.test.Item', BaseDTO, ['displayName']);
const LocationItem = contract<LocationItem, Item>('com.vandrel.test.LocationItem', Item, [
  'location',
  'startDate',
  'tags',
]);
const Empty = contract('com.vandrel.test.Empty', BaseDTO, []);

const marks = (dto: BaseDTO) => dto.attrs.map(({ name, changed, nil }) => [name, changed, nil]);
const wire = (value: unknown) => JSON.parse(JSON.stringify(value));

test('A new contract has its inherited fields first, and none is marked as changed', () => {
  const item = new LocationItem('Here');
  expect(item).toBeInstanceOf(Item);
  expect(item.ns).toBe('com.vandrel.test.LocationItem');
  expect(marks(item)).toEqual(
    ['displayName', 'location', 'startDate', 'tags'].map((name) => [name, false, undefined]),
  );
  const walked: string[] = [];
  for (const name in item) if (!Object.hasOwn(item, name)) walked.push(name);
  expect(walked).toEqual(['displayName', 'location', 'startDate', 'tags']);
  expect(item.location).toBe('Here');
});

test('Setting a field marks it as changed, unless the value is the same', () => {
  const tags = ['a'];
  const item = new LocationItem('Here', null, tags);
  item.location = 'Here';
  item.tags!.push('b');
  expect(item.tags).toBe(tags);
  expect(marks(item).some(([, changed]) => changed)).toBe(false);

  item.displayName = 'One';
  item.location = null;
  item.tags = ['a', 'b'];
  expect(marks(item)).toEqual([
    ['displayName', true, false],
    ['location', true, true],
    ['startDate', false, undefined],
    ['tags', true, false],
  ]);

  item.markClean();
  item._vndlMeta.ignoreChanges = true;
  item.displayName = 'Two';
  expect(item.displayName).toBe('Two');
  expect(item.getAttribute('displayName')!.changed).toBe(false);
});

test('A contract without metadata can still be changed and sent', () => {
  const item = new Item();
  delete (item as Partial<BaseDTO>)._vndlMeta;
  for (const attribute of item.attrs) delete attribute._vndlMeta;
  item.displayName = 'One';
  expect(wire(item.attrs)).toEqual([{ name: 'displayName', value: 'One', changed: true }]);

  class Broken extends BaseDTO {
    constructor() {
      super();
      delete (this as Partial<BaseDTO>)._vndlMeta;
    }
  }
  const OfBroken = contract('com.vandrel.test.OfBroken', Broken, []);
  expect(() => new OfBroken()).toThrow('_vndlMeta not initialized by parent');
});

test('Sends nested contracts, decimals and dates, but no internal or empty fields', () => {
  const item = new LocationItem(new Item('Inner'), new CalendarDate(2024, 1, 31));
  item.displayName = undefined;
  item.tags = undefined;
  Object.assign(item, { $node: { open: true } });
  expect(wire([item, new Empty(), { amount: new BigDecimal('0.1') }])).toEqual([
    {
      ns: 'com.vandrel.test.LocationItem',
      attrs: [
        {
          name: 'location',
          value: {
            ns: 'com.vandrel.test.Item',
            attrs: [{ name: 'displayName', value: 'Inner', changed: false }],
          },
          changed: false,
        },
        {
          name: 'startDate',
          value: { ns: 'com.vandrel.framework.dto.CalendarDate', year: 2024, month: 1, date: 31 },
          changed: false,
        },
      ],
    },
    { ns: 'com.vandrel.test.Empty' },
    { amount: 0.1 },
  ]);
});

test('Converts a response into contracts at any depth, and keeps unknown types', () => {
  const type = { ns: 'com.vandrel.type.PayRateType', id: '7' };
  const reply = {
    items: [
      {
        ns: 'com.vandrel.test.LocationItem',
        attrs: [
          {
            name: 'startDate',
            value: { ns: 'com.vandrel.framework.dto.CalendarDate', year: 2024, month: 2, date: 29 },
            changed: true,
          },
          { name: 'rate', value: type },
          { name: 'location', value: 5, partialMaskType: 1 },
        ],
      },
    ],
    other: {
      ns: 'com.vandrel.test.Unknown',
      attrs: [{ name: 'pay', value: { ns: 'com.vandrel.test.Empty' } }],
    },
  };
  const { items, other } = decode(reply);
  const [item] = items;
  expect(item).toBeInstanceOf(LocationItem);
  expect(item.startDate.getDate()).toEqual(new Date(2024, 1, 29));
  expect(item.rate).toEqual(type);
  expect(item.location).toBe(5);
  expect(item.displayName).toBeUndefined();
  expect(item.isAttributeMasked('location')).toBe(true);
  expect(item.isAttributeMasked('rate')).toBe(false);
  expect(item.getAttribute('startDate').changed).toBe(false);
  expect(other.pay).toBeInstanceOf(Empty);
  other.pay = null;
  expect(wire(other)).toEqual({
    ns: 'com.vandrel.test.Unknown',
    attrs: [{ name: 'pay', value: null, changed: true }],
  });
  expect(decode(reply, null).items[0].displayName).toBeNull();
});

test('Field names in a response can’t override built-in properties', () => {
  const names = ['__proto__', 'constructor', 'attrs', 'toJSON', 'hasOwnProperty'];
  const dto = decode({
    ns: 'com.vandrel.test.Odd',
    attrs: names.map((name) => ({ name, value: 1 })),
    ['__proto__']: { x: 1 },
  });
  expect(dto).toBeInstanceOf(BaseDTO);
  expect(dto.attrs).toHaveLength(names.length);
  expect(wire(dto).attrs).toHaveLength(names.length);
  expect(decode(JSON.parse('{"a":{"__proto__":{"admin":true}}}')).a.admin).toBeUndefined();
});

test('Views update when a field changes, even if the server had left it out', () => {
  const [first, second] = decode([
    { ns: 'com.vandrel.test.Person', attrs: [{ name: 'nickname', value: 'Al' }] },
    { ns: 'com.vandrel.test.Person', attrs: [] },
  ]);
  const seenValues: unknown[] = [];
  const stop = autorun(() =>
    seenValues.push([first.nickname, second.nickname, first.getAttribute('nickname').changed]),
  );
  second.nickname = 'Bo';
  first.getAttribute('nickname').changed = true;
  stop();
  first.nickname = 'Cy';
  expect(seenValues).toEqual([
    ['Al', undefined, false],
    ['Al', 'Bo', false],
    ['Al', 'Bo', true],
  ]);
});

test('Changing a deep copy of a contract doesn’t change the original', () => {
  const item = new LocationItem('Here');
  const copy = cloneDeep(item);
  copy.location = 'There';
  expect(item.location).toBe('Here');
  expect(copy.location).toBe('There');
  expect(copy.getAttribute('location')!.changed).toBe(true);
  expect(copy instanceof LocationItem).toBe(true);
});
