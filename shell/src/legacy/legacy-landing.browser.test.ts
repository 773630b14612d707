import { promiseWithResolvers } from '@vandrel/core/promise-with-resolvers';
import { DrawerManager } from '@vandrel/framework/drawers';
import { type ClientSelectionItem, GlobalStateService } from '@vandrel/framework/global-state';
import { inject, provide } from '@vandrel/framework/injector';
import { pageVariables } from '@vandrel/framework/page';
import { ProgressService } from '@vandrel/framework/progress';
import { Tracker } from '@vandrel/framework/tracking';
import { beforeEach, expect, test, vi } from 'vitest';
import { LaunchMspAddWorkerDrawerService } from './add-worker-launcher';
import { LegacyLandingService } from './legacy-landing';

const now = 1_800_000_000_000;
const fire = vi.fn();

beforeEach(() => {
  vi.useFakeTimers({ now });
  vi.spyOn(Tracker.events, 'fire').mockImplementation(fire.mockClear());
});

test.each([
  ['a duration', 1500, 1500],
  ['as many digits as the clock has', now - 1, now - 1],
  ['a point in time, to the microsecond', (now - 250) * 1000, 250],
  ['no number', 'soon', Number.NaN],
  ['no end', Number.POSITIVE_INFINITY, Number.POSITIVE_INFINITY],
])('A timing reported by a classic application is converted: %s', (_what, value, duration) => {
  inject(LegacyLandingService).analytics.timing('Reports', 'Open', value, 'Payroll');
  const record = {
    category: 'Reports',
    label: 'Payroll',
    value: duration,
    dimension32: 'Classic',
    dimension81: 'Flash',
  };
  expect(fire).toHaveBeenCalledWith('Open', record);
});

test('An event’s own data takes precedence, and a reported page belongs to the application being opened', async () => {
  const { analytics } = inject(LegacyLandingService);
  analytics.event('Reports', 'Print', 'Payroll', 1, { dimension32: 'Reports' });
  expect(fire.mock.calls[0]).toEqual([
    'Print',
    expect.objectContaining({ dimension32: 'Reports', dimension81: 'Flash' }),
  ]);

  const state = inject(GlobalStateService);
  const change = state.setState({ app: 'CLASSIC' });
  analytics.page('uiCache/reports/uiCache/1', 'uiCache/Reports');
  const set = vi.spyOn(Tracker.static, 'setContext').mockClear();
  await change;
  await state.setState({ app: 'OTHER' });
  expect(set.mock.calls).toEqual([['screen', 'Reports', { page: 'reports/uiCache/1' }]]);
});

test('Applications open with their data, either at once or after a running save', async () => {
  const setState = vi.fn(async () => undefined);
  provide(GlobalStateService, { setState, registerStateChangeHandler: () => undefined } as never);
  const { landing } = inject(LegacyLandingService);
  landing.launchApplication('TIME');
  const saving = promiseWithResolvers();
  inject(ProgressService).saving.registerActivity('save', saving.promise);
  landing.launchApplication('PAY', false, { run: 7 }, true);
  expect(setState.mock.calls).toEqual([[{ app: 'TIME' }, undefined]]);
  saving.resolve();
  await vi.advanceTimersByTimeAsync(0);
  expect(setState.mock.calls.at(-1)).toEqual([{ app: 'PAY' }, { appContext: { run: 7 } }]);
});

test.each([
  ['the first company only', { clients: ['A', 'B'] }],
  [
    'the client that staff have turned to',
    { clients: ['FIRM'], selectedInternalClient: { selectedClients: ['A'] } },
  ],
])('A hired candidate is added as a worker of %s if the feature is on', (_whose, state) => {
  const launchMspAddWorker = vi.fn();
  provide('LaunchMspAddWorkerDrawerService', { launchMspAddWorker });
  provide(GlobalStateService, {
    getState: () => state,
    registerStateChangeHandler: () => undefined,
  } as never);
  const launch = () =>
    inject(LegacyLandingService).landing.launchAddNewPartyVCard('worker', 'callback');
  launch();
  expect(launchMspAddWorker).not.toHaveBeenCalled();
  pageVariables.publish({
    vandrelDynamic: {
      landing: { featureSwitches: { PEOPLE_MSP_MICRO_PANEL_ADD_WORKER_TOGGLE: true } },
    },
  });
  launch();
  expect(launchMspAddWorker).toHaveBeenCalledWith('worker', 'callback', ['A']);
  pageVariables.publish({ vandrelDynamic: undefined });
});

test('The drawer for a new worker gets only text values, and reports the added worker to the classic application', () => {
  const pushDrawer = vi.fn();
  provide(DrawerManager, { pushDrawer, getCurrentDrawerDirectiveId: () => undefined });
  const onAdded = vi.fn();
  const client = { caid: 'A1', displayId: '0071' } as ClientSelectionItem;
  new LaunchMspAddWorkerDrawerService().launchMspAddWorker({ firstName: 'Jo', pay: 7 }, onAdded, [
    client,
  ]);
  const { incomingDrawerContext: context } = pushDrawer.mock.calls[0]![2];
  expect(context).toMatchObject({ ssoCaid: 'A1', clientId: '0071', worker: { firstName: 'Jo' } });
  expect(context.worker).not.toHaveProperty('pay');
  context.onAdded({ weid: 'W1' });
  expect(onAdded).toHaveBeenCalledWith({ weid: 'W1' });
});

test('A form is sent with its data, and the frame of a download is removed later', () => {
  const fetch = vi.spyOn(window, 'fetch').mockRejectedValue(new Error('Offline'));
  const { landing } = inject(LegacyLandingService);
  landing.callJSON(undefined, '/report', { id: '7' }, { a: 'b&c' }, 'DATA');
  expect(fetch.mock.calls[0]![1]!.body).toBe('id=7&DATA=%7B%22a%22%3A%22b%26c%22%7D');
  landing.downloadReport('about:blank');
  vi.advanceTimersByTime(299_000);
  expect(document.querySelectorAll('iframe')).toHaveLength(1);
  vi.advanceTimersByTime(1000);
  expect(document.querySelectorAll('iframe')).toHaveLength(0);
});
