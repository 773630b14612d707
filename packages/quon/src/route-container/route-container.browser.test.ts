import { expect, test } from 'vitest';
import { hostTestComponents } from '../lazyload/fixture';
import './route-container';

test.each([
  [{ a: null }, { a: 1, b: { c: 2 } }, { a: null, b: { c: 2 } }],
  [
    { b: { c: 1 }, list: [9] },
    { b: { c: 2, d: 3 }, list: [1, 2] },
    { b: { c: 1, d: 3 }, list: [9] },
  ],
  [{ a: 1 }, undefined, { a: 1 }],
  [
    {},
    JSON.parse('{"__proto__": {"admin": true}, "constructor": {"prototype": {"admin": true}}}'),
    { constructor: { prototype: { admin: true } } },
  ],
])(
  'Completes the new arguments %j with the earlier arguments %j',
  async (args: Record<string, unknown>, former, expected) => {
    const page = hostTestComponents();
    const container = document.body.appendChild(document.createElement('quon-route-container'));
    await container.navigate('a', former);
    await container.mergeInArgs(args);
    expect(args).toEqual(expected);
    expect({}).not.toHaveProperty('admin');
    page.end();
  },
);
