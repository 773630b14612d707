import { expect, test, vi } from 'vitest';
import { UserCancellationError } from '../errors/errors';
import { inject } from '../injector/injector';
import {
  type ApplicationInfo,
  appContext,
  type ClientSelectionItem,
  companyProposal,
  GlobalStateService,
  type StateKey,
  type StateKeyDefinition,
} from './global-state';

const app = (id: string): ApplicationInfo => ({
  id,
  name: id,
  launchType: 'COMPONENT',
  availableDevices: ['all'],
});
const home = app('HOME');
const pay = app('PAY');
const time = app('TIME');

function definition(
  key: StateKey,
  values: any[],
  more: Partial<StateKeyDefinition> = {},
): StateKeyDefinition {
  return {
    key,
    promise: Promise.resolve(),
    available: () => values,
    formatter: (value) => values.find((one) => one.id === value) ?? value,
    validator: (_state, value) => values.includes(value),
    recovery: () => values[0],
    isEqual: (a, b) => a === b,
    shouldExecuteHandlers: () => false,
    ...more,
  };
}

async function started() {
  const service = new GlobalStateService();
  service.registerStateKeyDefinition(
    definition('mode', ['admin', 'employee'], {
      implied: (_s, one) => (one === 'TIME' ? 'employee' : undefined),
    }),
  );
  service.registerStateKeyDefinition(
    definition('app', [home, pay, time], {
      shouldExecuteHandlers: (_c, context: any) => Boolean(context?.appContext),
    }),
  );
  await service.setState({});
  return service;
}

test('The portal starts with the default state, and opening an application sets its mode', async () => {
  const service = await started();
  expect(service.getState()).toMatchObject({ app: home, mode: 'admin' });
  expect(await service.setState({ app: 'TIME' })).toMatchObject({ app: time, mode: 'employee' });
  await expect(service.setState({ app: 'NOWHERE' })).rejects.toThrow(/not available/);
  expect(service.getState().app).toBe(time);
});

test('The first refusal rolls back the started handlers in reverse order and keeps the state', async () => {
  const service = await started();
  const stateBefore = service.getState();
  const log: string[] = [];
  const refusal = new UserCancellationError('Stay');
  const step = (name: string, execute = () => undefined as unknown) => ({
    execute: () => {
      log.push(name);
      return execute();
    },
    rollback: (reason: unknown) => log.push(`${name} back ${reason === refusal}`),
    success: () => log.push(`${name} done`),
    failure: () => log.push(`${name} failed`),
  });
  service.registerStateChangeHandler('app', step('c'), 30);
  service.registerStateChangeHandler(['app', 'mode'], step('a'), 10);
  const remove = service.registerStateChangeHandler(
    'app',
    step('b', () => Promise.reject(refusal)),
    20,
  );
  const subscriber = vi.fn();
  service.subscribe(subscriber);

  await expect(service.setState({ app: 'TIME' })).rejects.toBe(refusal);
  expect(log).toEqual(['a', 'b', 'b back true', 'a back true', 'a failed', 'b failed', 'c failed']);
  expect(service.getState()).toBe(stateBefore);

  remove();
  log.length = 0;
  await service.setState({ app: 'TIME' });
  expect(log).toEqual(['a', 'c', 'a done', 'c done']);
  expect(subscriber.mock.calls.map(([state]) => state.app.id)).toEqual(['HOME', 'TIME']);
});

test('A new subscriber receives the current state soon, but never during the call to subscribe', async () => {
  const service = await started();
  const subscriber = vi.fn();
  const remove = service.subscribe((state) => {
    remove();
    subscriber(state);
  });
  expect(subscriber).not.toHaveBeenCalled();
  await Promise.resolve();
  expect(subscriber).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({ app: home, isChangedApp: true, isChangedClients: true }),
  );
});

test('A subscriber that is added during a state change first receives its result', async () => {
  const service = await started();
  let finish = () => {};
  service.registerStateChangeHandler(
    'app',
    { execute: () => new Promise<void>((resolve) => (finish = resolve)) },
    1,
  );
  const change = service.setState({ app: pay });
  await expect.poll(() => finish.name).not.toBe('finish');
  const subscriber = vi.fn();
  service.subscribe(subscriber);
  await Promise.resolve();
  expect(subscriber).not.toHaveBeenCalled();
  finish();
  await change;
  expect(subscriber).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ app: pay }));
  await service.setState({ mode: 'employee' });
  expect(subscriber).toHaveBeenLastCalledWith(
    expect.objectContaining({ isChangedApp: false, isChangedMode: true }),
  );
});

test('Two simultaneous state changes run one after the other', async () => {
  const service = await started();
  const changes: unknown[] = [];
  service.registerStateChangeHandler(
    'app',
    { execute: ({ current, proposed }) => changes.push([current.app?.id, proposed.app?.id]) },
    1,
  );
  await Promise.all([service.setState({ app: pay }), service.setState({ app: home })]);
  expect(changes).toEqual([
    ['HOME', 'PAY'],
    ['PAY', 'HOME'],
  ]);
});

test('Returning to the home application waits for earlier changes, and follows the new mode', async () => {
  const service = await started();
  service.registerStateKeyDefinition(
    definition('app', [home, pay, time], {
      recovery: ({ mode }) => (mode === 'employee' ? time : home),
    }),
  );
  const [, state] = await Promise.all([
    service.setState({ app: pay, mode: 'employee' }),
    service.returnToDefaultApp(),
  ]);
  expect(state.app).toBe(time);
});

test('A new context for the same application runs its handlers, and reaches them unchanged', async () => {
  const service = await started();
  const execute = vi.fn();
  service.registerStateChangeHandler('app', { execute }, 1);
  const flat = { worker: 7 };
  for (const context of [{}, null, undefined]) await service.setState({ app: home }, context);
  expect(execute).not.toHaveBeenCalled();
  await service.setState({ app: home }, flat);
  expect(execute.mock.lastCall?.[1]).toBe(flat);
  expect([flat, { appContext: flat }, null, {}].map((context) => appContext(context))).toEqual([
    flat,
    flat,
    undefined,
    undefined,
  ]);
});

test('Opening a company selects it for a client’s user, and narrows the chosen clients for internal staff', async () => {
  const [first, second] = ['A', 'B'].map((caid) => ({ caid }) as ClientSelectionItem);
  expect(companyProposal('B')).toEqual({ clients: ['B'] });
  const chosen = { selectedClients: [first!, second!], version: 'V1', advSecVersion: 'V1' };
  await inject(GlobalStateService).setState({ selectedInternalClient: chosen });
  expect(companyProposal('B')).toEqual({
    selectedInternalClient: { ...chosen, selectedClients: [second] },
  });
});
