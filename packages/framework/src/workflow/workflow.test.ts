import { delay } from 'es-toolkit';
import { expect, test } from 'vitest';
import { Workflow } from './workflow';

test('Steps wait for the steps that they depend on, and otherwise run in parallel', async () => {
  const log: string[] = [];
  const results = await new Workflow<[string]>('start', [
    { name: 'user', dependsOn: [], execute: async (name) => delay(0).then(() => name) },
    { name: 'switches', dependsOn: [], execute: () => log.push('switches') },
    {
      name: 'greeting',
      dependsOn: ['user'],
      execute: (_name, { results }) => `Hello ${results['user']}`,
    },
    {
      name: 'last',
      execute: (_name, { results }) => log.push(results['greeting']),
      success: () => log.push('done'),
    },
  ]).dispatch(['Nora']);
  expect(results).toMatchObject({ user: 'Nora', greeting: 'Hello Nora' });
  expect(log).toEqual(['switches', 'Hello Nora', 'done']);
});

test('A failed step fails the workflow and rolls back the started steps in reverse order', async () => {
  const log: string[] = [];
  const step = (name: string, execute: () => unknown) => ({
    name,
    execute,
    rollback: () => log.push(name),
    success: () => log.push('never'),
  });
  const run = new Workflow('start', [
    step('a', () => 1),
    step('b', () => delay(0).then(() => Promise.reject(new Error('No user')))),
    step('c', () => log.push('never')),
  ]).dispatch([]);
  await expect(run).rejects.toThrow('No user');
  expect(log).toEqual(['b', 'a']);
});
