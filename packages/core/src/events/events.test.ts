import { expect, test } from 'vitest';
import { error } from '../errors/errors';
import { inSeries } from '../functions/functions';
import { bus } from './events';

test('listeners hear an event in their order, with context and arguments, until they leave', async () => {
  const owner = { name: 'owner' };
  const events = bus(owner);
  const heard: unknown[] = [];
  const listener = function (this: unknown, ...args: unknown[]) {
    heard.push([this, ...args]);
  };
  const leave = events.on('saved', listener);
  events.on('saved', listener);
  await events.fire('saved', 1, 2);
  expect(heard).toEqual([
    [owner, 1, 2],
    [owner, 1, 2],
  ]);
  leave();
  leave();
  await events.fire('saved');
  expect(heard).toHaveLength(3);
});

test('one hears the next event only, and may leave before it', async () => {
  const events = bus();
  let heard = 0;
  const listener = () => {
    heard += 1;
    throw error('No');
  };
  events.one('saved', listener);
  events.one('saved', listener)();
  await expect(events.fire('saved')).rejects.toThrow('No');
  await events.fire('saved');
  expect(heard).toBe(1);
});

test('one hears it once, also when a listener before it fires the same event again', async () => {
  const events = bus();
  const heard: string[] = [];
  events.on('saved', (by) => by === 'user' && events.fire('saved', 'listener'));
  events.one('saved', (by) => void heard.push(by));
  await events.fire('saved', 'user');
  expect(heard).toEqual(['listener']);
});

test('whoever fires learns of the failure, with event and arguments, and the others are heard', async () => {
  const events = bus(undefined, inSeries);
  const failure = error('No');
  events.on('saved', () => Promise.reject(failure));
  const others: string[] = [];
  events.on('saved', (name) => others.push(name));
  await expect(events.fire('saved', 'a')).rejects.toBe(failure);
  expect(failure).toMatchObject({ event: 'saved', args: ['a'] });
  expect(others).toEqual(['a']);
});

test('a stopped bus loses events; without listeners an event succeeds', async () => {
  const events = bus();
  let heard = 0;
  events.on('saved', () => {
    heard += 1;
  });
  events.stop();
  expect(events.fire('saved')).toBe(false);
  events.resume();
  await events.fire('saved');
  expect(heard).toBe(1);
  await expect(events.fire('nobody listens')).resolves.toBeDefined();
});
