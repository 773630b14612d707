import { expect, test } from 'vitest';
import { error } from '../errors/errors';
import { inSeries } from '../functions/functions';
import { bus } from './events';

test('Listeners receive an event in the order they were added, until they are removed', async () => {
  const owner = { name: 'owner' };
  const events = bus(owner);
  const receivedEvents: unknown[] = [];
  const listener = function (this: unknown, ...args: unknown[]) {
    receivedEvents.push([this, ...args]);
  };
  const unsubscribe = events.on('saved', listener);
  events.on('saved', listener);
  await events.fire('saved', 1, 2);
  expect(receivedEvents).toEqual([
    [owner, 1, 2],
    [owner, 1, 2],
  ]);
  unsubscribe();
  unsubscribe();
  await events.fire('saved');
  expect(receivedEvents).toHaveLength(3);
});

test('A one-time listener receives only the next event, and can be removed before it', async () => {
  const events = bus();
  let callCount = 0;
  const listener = () => {
    callCount += 1;
    throw error('No');
  };
  events.one('saved', listener);
  events.one('saved', listener)();
  await expect(events.fire('saved')).rejects.toThrow('No');
  await events.fire('saved');
  expect(callCount).toBe(1);
});

test('A one-time listener runs only once, even if another listener fires the event again', async () => {
  const events = bus();
  const senders: string[] = [];
  events.on('saved', (by) => by === 'user' && events.fire('saved', 'listener'));
  events.one('saved', (by) => void senders.push(by));
  await events.fire('saved', 'user');
  expect(senders).toEqual(['listener']);
});

test('An error in one listener rejects the event, and the other listeners still run', async () => {
  const events = bus(undefined, inSeries);
  const failure = error('No');
  events.on('saved', () => Promise.reject(failure));
  const others: string[] = [];
  events.on('saved', (name) => others.push(name));
  await expect(events.fire('saved', 'a')).rejects.toBe(failure);
  expect(failure).toMatchObject({ event: 'saved', args: ['a'] });
  expect(others).toEqual(['a']);
});

test('A stopped event bus ignores events until it resumes', async () => {
  const events = bus();
  let callCount = 0;
  events.on('saved', () => {
    callCount += 1;
  });
  events.stop();
  expect(events.fire('saved')).toBe(false);
  events.resume();
  await events.fire('saved');
  expect(callCount).toBe(1);
  await expect(events.fire('nobody listens')).resolves.toBeDefined();
});
