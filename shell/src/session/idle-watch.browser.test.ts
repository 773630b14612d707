import { onEvent } from '@vandrel/framework/eventing';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject, provide } from '@vandrel/framework/injector';
import { LocalStorage } from '@vandrel/framework/local-storage';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { StageApplicationManagerService } from '../stage/stage-application-manager';
import { IdleWatchService } from './idle-watch';

const minutes = (count: number) => count * 60_000;

/** The events that the watch has sent, with the minutes since its start. */
let events: [minute: number, type: string][];
let started: number;
const keepSubAppsAlive = vi.fn();
let watch: IdleWatchService;

beforeEach(() => {
  vi.useFakeTimers();
  keepSubAppsAlive.mockClear();
  provide(StageApplicationManagerService, { keepSubAppsAlive });
  events = [];
  started = Date.now();
  onEvent('VANDREL_IDLE_USER_EVENT', (payload) => {
    const minute = Math.round((Date.now() - started) / 6000) / 10;
    events.push([minute, payload.type]);
  });
  watch = inject(IdleWatchService);
  watch.startWatch();
});
afterEach(() => {
  watch.stopWatch();
});

const workInAnotherTab = () =>
  inject(LocalStorage).set('vandrel.app.landing.lastActivity', Date.now());
const move = (clientX: number, target: EventTarget = document.body) =>
  target.dispatchEvent(new MouseEvent('mousemove', { clientX, bubbles: true }));
const press = (target: EventTarget = document.body) =>
  target.dispatchEvent(new KeyboardEvent('keydown', { key: 'a', bubbles: true }));

test('The inactivity warning comes once at 25 minutes and the timeout at 30', () => {
  vi.advanceTimersByTime(minutes(40));
  press();
  vi.advanceTimersByTime(minutes(60));
  expect(events).toEqual([
    [25, 'warning'],
    [30, 'timeout'],
  ]);
  watch.startWatch();
  vi.advanceTimersByTime(minutes(26));
  expect(events.at(-1)).toEqual([125, 'warning']);
});

test('A device that wakes after both times reports only the timeout', () => {
  vi.setSystemTime(Date.now() + minutes(45));
  press();
  vi.advanceTimersByTime(1000);
  expect(events.map(([, type]) => type)).toEqual(['timeout']);
});

test('Activity right before a device goes to sleep doesn’t count when it wakes up', () => {
  vi.advanceTimersByTime(900);
  press();
  vi.advanceTimersByTime(200);
  press();
  vi.setSystemTime(Date.now() + minutes(45));
  vi.advanceTimersByTime(1000);
  expect(events.map(([, type]) => type)).toEqual(['timeout']);
});

test('A tab that was asleep doesn’t sign out a user who is active in another tab', () => {
  vi.setSystemTime(Date.now() + minutes(45));
  workInAnotherTab();
  vi.advanceTimersByTime(minutes(20));
  expect(events).toEqual([]);
});

/** An iframe of our own domain that opens another page after the watch has started. */
async function legacyFrame() {
  const frame = Object.assign(document.createElement('iframe'), { name: 'legacyAppIFrame' });
  document.body.append(frame);
  await inject(GlobalStateService).setState({
    app: { id: 'CLASSIC', name: '', launchType: 'LEGACY', availableDevices: [] },
  });
  const loaded = new Promise((resolve) => frame.addEventListener('load', resolve, { once: true }));
  frame.srcdoc = '<input>';
  await loaded;
  return frame.contentDocument!.querySelector('input')!;
}

test.each<[string, () => unknown, number]>([
  ['a key', () => press(), 45],
  ['the pointer, when it moves', () => move(7), 45],
  ['the pointer, when something moves under it', () => move(5), 25],
  ['a key in the frame of a legacy application', async () => press(await legacyFrame()), 45],
  ['work in another tab', () => workInAnotherTab(), 45],
])('Only real activity postpones the inactivity warning: %s', async (_what, act, warning) => {
  move(5);
  vi.advanceTimersByTime(minutes(20));
  await act();
  vi.advanceTimersByTime(minutes(29));
  expect(events[0]).toEqual([warning, 'warning']);
});

test('Activity in the portal keeps the sessions of its applications alive', () => {
  for (let minute = 0; minute < 30; minute += 1) {
    press();
    vi.advanceTimersByTime(minutes(1));
  }
  expect(events).toEqual([]);
  expect(keepSubAppsAlive).toHaveBeenCalledTimes(6);
});
