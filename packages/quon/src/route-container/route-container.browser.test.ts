import { expect, test } from 'vitest';
import { hostTestComponents } from '../lazyload/fixture';
import './route-container';

test.each<{
  args: Record<string, unknown>;
  former: Record<string, unknown> | undefined;
  expected: object;
}>([
  { args: { a: null }, former: { a: 1, b: { c: 2 } }, expected: { a: null, b: { c: 2 } } },
  {
    args: { b: { c: 1 }, list: [9] },
    former: { b: { c: 2, d: 3 }, list: [1, 2] },
    expected: { b: { c: 1, d: 3 }, list: [9] },
  },
  { args: { a: 1 }, former: undefined, expected: { a: 1 } },
  {
    args: {},
    former: JSON.parse(
      '{"__proto__": {"admin": true}, "constructor": {"prototype": {"admin": true}}}',
    ),
    expected: { constructor: { prototype: { admin: true } } },
  },
])(
  'Completes the new arguments $args with the earlier arguments $former',
  async ({ args, former, expected }) => {
    const page = hostTestComponents();
    const container = document.body.appendChild(document.createElement('quon-route-container'));
    await container.navigate('a', former);
    await container.mergeInArgs(args);
    expect(args).toEqual(expected);
    expect({}).not.toHaveProperty('admin');
    page.end();
  },
);
