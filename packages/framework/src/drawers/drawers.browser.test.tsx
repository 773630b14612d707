import { promiseWithResolvers } from '@vandrel/core/promise-with-resolvers';
import { expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { lazyScreen } from '../manifests/manifests';
import { drawTestDrawers } from './fixture';

type Page = Awaited<ReturnType<typeof drawTestDrawers>>;

const ways: Record<string, (page: Page) => unknown> = {
  'a press on the overlay': () =>
    userEvent.click(document.querySelector('[data-open] .qel-drawers-overlay')!, {
      position: { x: 9, y: 9 },
    }),
  'the close button': ({ drawers }) => drawers.requestClose('appDrawer', 'closeButton'),
  code: ({ drawers }) => drawers.closeDrawer('b', 'appDrawer').catch(() => undefined),
  'a change of company': ({ globalState }) =>
    globalState.setState({ clients: ['A'] }).catch(() => undefined),
};

test.each(Object.entries(ways))(
  'Closing three drawers with unsaved changes by %s asks once, before any of them closes',
  async (_way, leave) => {
    const drawn = await drawTestDrawers();
    const { log, user, open } = drawn;
    await drawn.stack('a', 'b', 'c');
    user.leaves = false;
    await leave(drawn);
    await expect.poll(() => log).toEqual(['stay']);
    expect(open()).toBe('abc');

    user.leaves = true;
    log.length = 0;
    await leave(drawn);
    await expect.poll(open).toBe('');
    expect(log).toEqual(['leave', 'c unloaded', 'b unloaded', 'a unloaded']);
  },
);

test('A close check that never finishes times out, and the drawer can be closed again', async () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => undefined);
  const navigateCheck = vi.fn();
  const drawn = await drawTestDrawers({ steps: { a: { navigateCheck } } });
  await drawn.drawers.openDrawer('a', 'appDrawer');
  vi.useFakeTimers();
  navigateCheck.mockImplementationOnce(() => drawn.globalState.setState({ clients: ['A'] }));
  const refused = expect(drawn.drawers.closeDrawer('a')).rejects.toMatchObject({
    name: 'DrawerError',
    severity: 'NONE',
  });
  await vi.advanceTimersByTimeAsync(30_000);
  await refused;
  vi.useRealTimers();
  expect(warn).toHaveBeenCalled();
  await drawn.drawers.closeDrawer('a');
  expect(drawn.open()).toBe('');
});

test('Escape closes only the top drawer, and each drawer learns the cause before the user is asked', async () => {
  const closeRequests: unknown[] = [];
  const closeRequested = ({ all, payload }: any) =>
    closeRequests.push({ all, requestedBy: payload.requestedBy });
  const { drawers, stack, user, open } = await drawTestDrawers({
    steps: { a: { closeRequested }, b: { closeRequested } },
  });
  await stack('a', 'b');
  user.leaves = false;
  await userEvent.keyboard('{Escape}');
  await expect.poll(() => closeRequests).toEqual([{ all: false, requestedBy: 'escape' }]);
  user.leaves = true;
  await userEvent.keyboard('{Escape}');
  await expect.poll(open).toBe('a');
  await drawers.requestClose('appDrawer', 'appDrawer');
  expect(closeRequests.slice(1)).toEqual([
    { all: false, requestedBy: 'escape' },
    { all: true, requestedBy: 'appDrawer' },
  ]);
});

test('A drawer receives its context unchanged, even if its controller registers late', async () => {
  const { drawers, globalState } = await drawTestDrawers({
    screens: { late: lazyScreen(async () => () => <p>Late</p>) },
  });
  const context = { onSave: () => undefined, rows: new Set([1]) };
  await drawers.openDrawer('late', 'listPanelDrawer', context);
  expect(drawers.peek('listPanelDrawer')).toEqual({
    id: 'late',
    drawerDirectiveId: 'listPanelDrawer',
    context,
  });
  const steps: unknown[] = [];
  const locales = promiseWithResolvers();
  const registered = drawers.registerDrawer(
    {},
    {
      id: 'late',
      init: (...given) => void steps.push(['init', ...given]),
      initializeLocales: () => locales.promise,
      load: (...given) => steps.push(['load', ...given]),
    },
  );
  await Promise.resolve();
  locales.resolve();
  await registered;
  const state = globalState.getState();
  expect(steps).toEqual([
    ['init', state, context, undefined],
    ['load', state, context],
  ]);
  expect((steps[0] as unknown[])[2]).toBe(context);
});

test('A second request for a drawer that is still loading joins the first, and its context wins', async () => {
  const code = promiseWithResolvers();
  const init = vi.fn();
  const { drawers, log, open } = await drawTestDrawers({
    steps: { b: { init } },
    code: { b: () => code.promise },
  });
  const requests = [
    drawers.openDrawer('b', 'appDrawer', 'Marisol'),
    drawers.pushDrawerIfNotOpen('b', 'appDrawer', { incomingDrawerContext: 'Cole' }),
  ];
  code.resolve();
  await Promise.all(requests);
  expect(open()).toBe('b');
  expect(init).toHaveBeenCalledExactlyOnceWith(expect.anything(), 'Cole', undefined);
  await drawers.pushDrawerIfNotOpen('b', 'appDrawer');
  expect(open()).toBe('b');
  expect(log).toEqual([]);
});

test('A covered drawer gets back the state that it saved when it was paused', async () => {
  const calls: unknown[] = [];
  const step =
    (name: string, answer?: unknown) =>
    (_state: unknown, ...given: unknown[]) => {
      calls.push([name, ...given]);
      return answer;
    };
  const pauseResult = { tab: 'history' };
  const { drawers } = await drawTestDrawers({
    steps: {
      a: { init: step('init a'), load: step('load a'), pause: step('pause a', pauseResult) },
      b: { init: step('init b'), load: step('load b'), resume: step('resume b') },
    },
  });
  await drawers.openDrawer('a', 'appDrawer', 'A');
  drawers.setCurrentDrawerState('appDrawer', { rows: 2 });
  await drawers.pushDrawer('b', 'appDrawer', { incomingDrawerContext: 'B' });
  expect(drawers.getCurrentDrawerState('appDrawer')).toBeUndefined();
  await drawers.pushDrawer('c', 'appDrawer', { incomingDrawerContext: 'C' });
  await expect.poll(() => calls).toHaveLength(5);
  expect(calls.splice(0)).toEqual([
    ['init a', 'A', undefined],
    ['load a', 'A'],
    ['pause a', 'B', {}],
    ['init b', 'B', undefined],
    ['load b', 'B'],
  ]);
  expect(drawers.getHistoryCount('appDrawer')).toBe(2);

  await drawers.popDrawer('appDrawer', { incomingDrawerContext: 'back' });
  await drawers.popDrawer('appDrawer');
  await expect.poll(() => calls).toHaveLength(4);
  expect(calls).toEqual([
    ['resume b', 'back', 'B'],
    ['load b', 'back'],
    ['init a', undefined, pauseResult],
    ['load a', undefined],
  ]);
  expect(drawers.getCurrentDrawerState('appDrawer')).toEqual({ rows: 2 });
  await drawers.closeDrawer('a');
  await drawers.openDrawer('a', 'appDrawer');
  expect(drawers.getCurrentDrawerState('appDrawer')).toBeUndefined();
});

test.each([
  ['a rejection', () => Promise.reject(new Error('Not now'))],
  ['`false`', () => false],
  ['an error that it resolves with', async () => new Error('Not now')],
])('A drawer stays open if its close check gives %s', async (_answer, navigateCheck) => {
  const { drawers, open, log } = await drawTestDrawers({ steps: { a: { navigateCheck } } });
  await drawers.openDrawer('a', 'appDrawer');
  const quiet = { name: 'UserCancellationError', severity: 'NONE' };
  await expect(drawers.pushDrawer('b', 'appDrawer')).rejects.toMatchObject(quiet);
  await expect(drawers.openDrawer('b', 'appDrawer')).rejects.toMatchObject(quiet);
  await expect(drawers.closeDrawer('a')).rejects.toMatchObject(quiet);
  expect(open()).toBe('a');
  expect(log).toEqual([]);
});

test('Closing a drawer from inside its own close check doesn’t block, and the check still decides', async () => {
  const answers = [false, true];
  const check = vi.fn();
  const page: Page = await drawTestDrawers({
    steps: {
      a: {
        async navigateCheck() {
          check();
          await page.drawers.closeDrawer('a', 'appDrawer');
          await page.drawers.popDrawer('appDrawer');
          return answers.shift();
        },
      },
    },
  });
  await page.drawers.openDrawer('a', 'appDrawer');
  await page.drawers.requestClose('appDrawer', 'appDrawer');
  expect(page.open()).toBe('a');
  await page.drawers.requestClose('appDrawer', 'appDrawer');
  expect(page.open()).toBe('');
  expect(check).toHaveBeenCalledTimes(2);
});

test('A new drawer replaces the top one, and returning to a drawer closes all above it', async () => {
  const unloadContexts: unknown[] = [];
  const unload = (_state: unknown, context: unknown) => unloadContexts.push(context);
  const { drawers, stack, open } = await drawTestDrawers({ steps: { b: { unload } } });
  await stack('a', 'b');
  await drawers.popPushDrawer('c', 'appDrawer', { incomingDrawerContext: 'preview' });
  expect(open()).toBe('ac');
  expect(unloadContexts).toEqual(['preview']);
  await drawers.pushDrawer('d', 'appDrawer');
  await drawers.popToDrawer('a', 'appDrawer');
  expect(open()).toBe('a');
  await drawers.pushDrawer('b', 'appDrawer');
  await drawers.popToDrawer('d', 'appDrawer');
  expect(open()).toBe('ad');
});

test('Listeners learn when a drawer opens, and what it returns when it closes', async () => {
  const { drawers } = await drawTestDrawers();
  const opened = vi.fn();
  const closed = vi.fn();
  const removers = [drawers.onDrawerOpen('a', opened), drawers.onDrawerClosed('a', closed)];
  await drawers.openDrawer('a', 'appDrawer');
  expect(opened).toHaveBeenCalledOnce();
  await drawers.popDrawer('appDrawer', { incomingDrawerContext: { success: true } });
  expect(closed).toHaveBeenCalledExactlyOnceWith({
    payload: { outgoingDrawerContext: { success: true } },
  });
  for (const remove of removers) remove.unregister();
});

test('Closing a drawer that isn’t open is refused silently, and leaves other drawers open', async () => {
  const { drawers, open } = await drawTestDrawers();
  await drawers.openDrawer('a', 'appDrawer');
  for (const close of [
    () => drawers.closeDrawer('b', 'appDrawer'),
    () => drawers.closeDrawer('b'),
    () => drawers.popDrawer('listPanelDrawer'),
  ]) {
    await expect(close()).rejects.toMatchObject({ severity: 'NONE' });
  }
  expect(open()).toBe('a');
  await expect(drawers.openDrawer('nowhere', 'appDrawer')).rejects.toMatchObject({
    severity: 'NONE',
    drawer: 'nowhere',
  });
});

test('Switching applications asks once and closes all drawers, except one that the new application opens', async () => {
  const navigateCheck = vi.fn();
  const { drawers, globalState, app, stack, forms, log, open } = await drawTestDrawers({
    steps: { b: { navigateCheck } },
  });
  await stack('a', 'b');
  navigateCheck.mockClear();
  const during = (priority: number, execute: () => unknown) =>
    globalState.registerStateChangeHandler('app', { execute }, priority);
  during(30, () => forms.dirtyPrompt(['form of a', 'form of b']));
  const endLoading = during(50, () => drawers.popPushDrawer('c', 'appDrawer'));
  await globalState.setState({ app: app('PAY') });
  expect(navigateCheck).toHaveBeenCalledOnce();
  expect(log).toEqual(['leave', 'b unloaded', 'a unloaded']);
  expect(open()).toBe('c');

  endLoading();
  forms.setDirty('form of c');
  const endRefusing = during(40, () => Promise.reject(new Error('No session')));
  await expect(globalState.setState({ app: app('TIME') })).rejects.toThrow('No session');
  endRefusing();
  log.length = 0;
  await drawers.closeDrawer('c');
  expect(log).toEqual(['leave', 'c unloaded']);
});

test('A drawer that is closed right after it was requested doesn’t stay open', async () => {
  const { drawers, open } = await drawTestDrawers();
  const opening = drawers.openDrawer('a', 'appDrawer');
  await Promise.allSettled([drawers.closeDrawer('a'), opening]);
  expect(open()).toBe('');
});

test('A drawer that is closed while it initializes isn’t loaded', async () => {
  const data = promiseWithResolvers();
  const load = vi.fn();
  const { drawers } = await drawTestDrawers({ steps: { a: { init: () => data.promise, load } } });
  await drawers.openDrawer('a', 'appDrawer');
  await drawers.closeDrawer('a');
  data.resolve();
  await drawers.openDrawer('b', 'appDrawer');
  expect(load).not.toHaveBeenCalled();
});
