/*
 * Exercises runs of both logics, workflows and state machines, through retries, rollback, early
 * ends and updates. `gates` supplies actions whose `execute` stays pending until the test opens
 * them, so the test decides the order of completion. The runs are then checked through their lists
 * of started and completed names and through the settled promise, with `expect.poll` where an
 * effect arrives a little later.
 */
import { expect, test, vi } from 'vitest';
import { error } from '../errors/errors';
import { action, create, prerequisites, type Transition, transitions } from './process';

/** Lets a test finish the `execute` of an action, once the action has started. */
function gates() {
  const open: Record<string, () => void> = {};
  return {
    // Until `execute` has run, there is no such entry and the call throws, so `waitFor` tries
    // again until the action has started.
    open: (name: string) => vi.waitFor(() => open[name]!()),
    step: (name: string, dependents = {}) =>
      action(name, {
        ...dependents,
        execute: () =>
          new Promise((resolve) => Object.assign(open, { [name]: () => resolve(`${name} done`) })),
      }),
  };
}

test('A workflow starts each action as soon as its prerequisites are complete', async () => {
  const { open, step } = gates();
  // The second "a" is dropped because its name is taken. Otherwise its result "never" could show
  // up.
  const start = create(
    'pay',
    [step('a'), step('b'), step('c'), action('a', () => 'never')],
    prerequisites({ c: ['a', 'b'] }),
  );
  const run = start(7);
  // The first actions start in a microtask, so none has started while this synchronous code runs.
  expect(run.started).toEqual([]);
  await open('b');
  await open('a');
  await open('c');
  expect(await run).toEqual({ a: 'a done', b: 'b done', c: 'c done' });
  expect(run).toMatchObject({ args: [7], started: ['a', 'b', 'c'], completed: ['b', 'a', 'c'] });
  // Without actions the run stops at once and never asks its logic, so an empty one is enough.
  expect(await create('nothing', [], {})()).toEqual({});
});

test('An action can be retried, and keeps what it stored in earlier attempts', async () => {
  const init = vi.fn();
  const attempts: unknown[] = [];
  const send = action('send', {
    init,
    address: '/pay',
    execute() {
      attempts.push([this.address, this.noted, this.args]);
      throw error(`attempt ${attempts.length}`);
    },
    retry(failure: Error) {
      if (attempts.length === 3) throw failure;
      // `this` is the action's own copy of the context. The next attempt gets a copy of that copy,
      // so it sees the note: undefined, then "attempt 1", then "attempt 2".
      this.noted = failure.message;
    },
  });
  await expect(create('pay', [send], prerequisites())('x')).rejects.toMatchObject({
    message: 'attempt 3',
    action: 'send',
    process: 'pay',
    completed: [],
    running: ['send'],
  });
  // `init` belongs to the first pass of the retry loop, so three attempts still call it once.
  expect(init).toHaveBeenCalledOnce();
  expect(attempts).toEqual(
    [undefined, 'attempt 1', 'attempt 2'].map((noted) => ['/pay', noted, ['x']]),
  );
});

test('A failed action rolls back the started actions, and no further ones start', async () => {
  const reported = vi.spyOn(console, 'error').mockReturnValue();
  const { open, step } = gates();
  const notifiedActions: string[] = [];
  const listening = (name: string) => ({
    rollback: (failure: Error) => void notifiedActions.push(`rollback ${name}: ${failure.message}`),
    failure() {
      notifiedActions.push(`failure ${name}`);
      throw error('too late to matter');
    },
  });
  // `defaults` also fills in members that are undefined, so this action gets the default `retry`,
  // which throws the failure again.
  const fails = action('b', {
    ...listening('b'),
    retry: undefined,
    execute: () => Promise.reject(error('no money')),
  });
  const actions = [step('a', listening('a')), fails, step('c', listening('c'))];
  const run = create('pay', actions, prerequisites({ c: ['a'] }))();
  await expect(run).rejects.toMatchObject({
    message: 'no money',
    action: 'b',
    running: ['a', 'b'],
  });
  // Rollback reaches the started actions, in starting order. `failure` also reaches "c", which was
  // never started.
  expect(notifiedActions).toEqual([
    'rollback a: no money',
    'rollback b: no money',
    'failure a',
    'failure b',
    'failure c',
  ]);

  // "a" outlives the failed run: its result is still stored, but "c" doesn't start although its
  // prerequisite is now complete.
  await open('a');
  await expect.poll(() => run.results).toEqual({ a: 'a done' });
  expect(run.started).toEqual(['a', 'b']);
  // One log entry for each `failure` method that throws. These errors don't replace "no money" as
  // the outcome.
  expect(reported).toHaveBeenCalledTimes(3);
});

test.each([
  ['stop', { results: { a: 'a done' } }],
  [
    'cancel',
    {
      failure: {
        message: 'Process cancelled.',
        reason: 'sold',
        process: 'pay',
        completed: ['a'],
        running: ['b'],
      },
    },
  ],
] as const)(
  '%s ends a run while an action is running, and the result still arrives',
  async (how, expected) => {
    const { open, step } = gates();
    const success = vi.fn();
    const run = create('pay', [step('a', { success }), step('b')], prerequisites({ b: ['a'] }))();
    await open('a');
    await expect.poll(() => run.started).toContain('b');
    run[how]({ reason: 'sold' });
    // Copies the results, because the run still adds that of "b" to the same object later.
    const outcome = await run.then(
      (results) => ({ results: { ...results } }),
      (failure) => ({ failure }),
    );
    expect(outcome).toMatchObject(expected);
    expect(success).toHaveBeenCalledTimes(how === 'stop' ? 1 : 0);
    await open('b');
    await expect.poll(() => run.results).toEqual({ a: 'a done', b: 'b done' });
  },
);

test('A state machine waits until an update allows a transition', async () => {
  const init = vi.fn();
  const states = ['idle', 'busy', 'done'].map((name) =>
    action(name, { init, execute: () => name }),
  );
  states.push(
    action('end', function () {
      this.stop();
    }),
  );
  const conditions = { work: 0 };
  // The conditions show the selector forms: a property that must be truthy, an object to match, a
  // property with its value, and a function. Order matters: with work 0 and tired true, both
  // transitions from "busy" hold, and the first one leads to "end".
  const machine = transitions([
    ['idle', 'busy', 'work'],
    ['busy', 'end', { work: 0, tired: true }],
    ['busy', 'idle', ['work', 0]],
    ['idle', 'done', () => false],
  ]);
  // No action is called "nowhere", so the run begins with the first one, "idle". It uses the
  // passed conditions object itself, which `update` then changes.
  const run = create('machine', states, machine)('nowhere', conditions);
  const rests = (...completed: string[]) => expect.poll(() => run.completed).toEqual(completed);
  await rests('idle');
  run.update({ work: 1 });
  expect(conditions).toEqual({ work: 1 });
  await rests('idle', 'busy');
  run.update({ work: 0 });
  await rests('idle', 'busy', 'idle');
  run.update({ work: 2 });
  await rests('idle', 'busy', 'idle', 'busy');
  run.update({ work: 0, tired: true });
  expect(await run).toEqual({ idle: 'idle', busy: 'busy', end: undefined });
  // Each start of an action calls `init` again: "idle" and "busy" ran twice each, and "end" has
  // none.
  expect(init).toHaveBeenCalledTimes(4);
});

test('Conditions that change during an action are checked when the action completes', async () => {
  // A transition without a condition always holds, since the selector then returns the conditions
  // object, which is truthy.
  const criteria: Transition[] = [
    ['a', 'b', 'ready'],
    ['b', 'c'],
  ];
  const states = [
    action('c', function () {
      this.stop();
    }),
    action('a', function () {
      // While "a" runs, this only stores the condition. The next action is chosen when "a"
      // completes.
      this.update({ ready: true });
    }),
    action('b', () => undefined),
  ];
  const run = create('machine', states, transitions(criteria))('a');
  await run;
  expect(run.started).toEqual(['a', 'b', 'c']);
});

test('The process fails if choosing the next action throws an error', async () => {
  const getNextActions = () => {
    throw error('lost');
  };
  const run = create('x', [action('a', () => 1)], { getNextActions })();
  // Without `getInitialActions` nothing starts, so this call is what asks for the next action. The
  // error rejects the run and isn't thrown here.
  run.update();
  await expect(run).rejects.toMatchObject({ message: 'lost', process: 'x' });
});
