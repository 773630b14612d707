import { promiseWithResolvers } from '@vandrel/core/promise-with-resolvers';
import { button, draw } from '@vandrel/framework/fixtures';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject, provide } from '@vandrel/framework/injector';
import {
  addManifests,
  type ComponentLifecycle,
  findScreen,
  lazyHostedComponent,
  lazyScreen,
} from '@vandrel/framework/manifests';
import { usePlace } from '@vandrel/framework/place';
import { SubappManager, useSubappRegistration } from '@vandrel/framework/subapps';
import { Tracker } from '@vandrel/framework/tracking';
import { UserInfoHelper, UserInfoService } from '@vandrel/framework/user';
import { answerLazyload } from '@vandrel/quon/answer-lazyload';
import { delay } from 'es-toolkit';
import { observable, runInAction } from 'mobx';
import { observer } from 'mobx-react-lite';
import { useLayoutEffect } from 'react';
import { beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { testApp, testCompany } from '../frame/fixture';
import { appDefinition } from '../state/app-definition';
import { clientsDefinition, modeDefinition } from '../state/definitions';
import { Stage } from './stage';
import { StageApplicationManagerService } from './stage-application-manager';

const log: string[] = [];
/** The functions of each application. By default, they do nothing. */
let behaviour: Record<string, ComponentLifecycle> = {};
/** The application that was rendered last, and its company. */
let place: string;
const notePlace = () => {
  const { id, company } = usePlace();
  place = `${id} for ${company?.caid}`;
};

const componentApp = (name: string) =>
  lazyHostedComponent(async () => {
    log.push(`${name} code`);
    return function App({ lifecycle }: { lifecycle: ComponentLifecycle }) {
      notePlace();
      Object.assign(lifecycle, {
        load: async (change: any, context: unknown) => {
          log.push(
            `${name} load ${change.proposed.clients[0].caid}${context ? ` ${JSON.stringify(context)}` : ''}`,
          );
          await behaviour[name]?.load?.();
        },
        beforeunload: async () => behaviour[name]?.beforeunload?.(),
        unload: () => log.push(`${name} unload`),
      });
      return <p>{name}</p>;
    };
  });

const records = observable.array<{ text: string } | null>();
const List = observer(function List() {
  useSubappRegistration();
  return records.map((record, index) => <p key={index}>{record!.text}</p>);
});

addManifests({
  applications: {
    LIST: lazyScreen(async () => List),
    DASHBOARD_ADM: componentApp('home'),
    PAY: componentApp('pay'),
    GONE: lazyHostedComponent(async () => {
      throw new Error('No connection');
    }),
    TIME: lazyScreen(
      async () =>
        function Time() {
          notePlace();
          useLayoutEffect(
            () =>
              inject(SubappManager).registerSubapp(
                {},
                {
                  id: 'TIME',
                  load: async () => void log.push('time load'),
                  navigateCheck: () => behaviour['time']?.beforeunload?.(),
                },
              ),
            [],
          );
          return <p>time</p>;
        },
    ),
  },
});

const apps = [
  testApp('DASHBOARD_ADM', { baseUrl: '/a', tearDownUrl: '/b/end' }),
  testApp('PAY'),
  testApp('TIME', { launchType: 'PAGE_TEMPLATE' }),
  testApp('GONE'),
  // The registry says "COMPONENT", but the manifest defines a page.
  testApp('LIST', { launchType: 'COMPONENT' }),
];

let state: GlobalStateService;
const stageText = () => document.getElementById('subapp-container')?.textContent;

beforeEach(async () => {
  log.length = 0;
  behaviour = {};
  const user: any = {
    guid: 'g',
    clients: [testCompany('A1', apps), testCompany('B2', apps)],
    applications: Object.fromEntries(apps.map((one) => [one.id, one])),
  };
  provide(UserInfoService, { getUserInfo: async () => user });
  UserInfoHelper.helper = new UserInfoHelper(user);
  state = inject(GlobalStateService);
  for (const definition of [clientsDefinition(), modeDefinition(), appDefinition()])
    state.registerStateKeyDefinition(definition);
  const stop = answerLazyload(document, (id) => findScreen('applications', id));
  const root = draw(<Stage />);
  await expect.poll(() => document.getElementById('main-content')).not.toBeNull();
  await state.setState({});
  return () => {
    stop();
    root.unmount();
  };
});

test('The stage shows one application at a time, and unloads the old one before loading the new one', async () => {
  await state.setState({ app: 'PAY' }, { worker: 7 });
  expect(log).toEqual([
    'home code',
    'home code',
    'home load A1',
    'pay code',
    'home unload',
    'pay code',
    'pay load A1 {"worker":7}',
  ]);
  expect(stageText()).toBe('pay');
  await state.setState({ app: 'TIME' });
  expect(stageText()).toBe('time');
  expect(document.activeElement?.id).toBe('subapp-container');
});

test('Applications always load for the company that the page switches to or stays in', async () => {
  await state.setState({ clients: ['B2'] });
  expect(place).toBe('DASHBOARD_ADM for B2');
  await state.setState({ app: 'TIME', clients: ['A1'] });
  expect(place).toBe('TIME for A1');
  behaviour['pay'] = { load: () => Promise.reject(new Error('500')) };
  await expect(state.setState({ app: 'PAY', clients: ['B2'] })).rejects.toThrow();
  expect(place).toBe('TIME for A1');
});

test('An invalid record never empties the page, and shows an error that can be retried', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => undefined);
  runInAction(() => records.replace([null]));
  await expect(state.setState({ app: 'LIST' })).rejects.toMatchObject({ severity: 'NONE' });
  expect(stageText()).toBe('home');
  runInAction(() => records.replace([{ text: 'Bonuses' }]));
  await state.setState({ app: 'LIST' });
  runInAction(() => records.push(null));
  const again = button('Try again');
  await expect.element(again).toBeVisible();
  runInAction(() => records.pop());
  await again.click();
  await expect.poll(stageText).toBe('Bonuses');
});

test('Focus stays where the user has moved it while an application loads', async () => {
  const menu = document.body.appendChild(document.createElement('button'));
  menu.textContent = 'Menu';
  behaviour['pay'] = { load: () => userEvent.click(menu) };
  await state.setState({ app: 'PAY' });
  expect(document.activeElement).toBe(menu);
});

test.each(['home', 'time'])(
  'The application %s stays open if it prevents the user from leaving',
  async (name) => {
    if (name === 'time') await state.setState({ app: 'TIME' });
    const stateBefore = state.getState();
    behaviour[name] = { beforeunload: () => Promise.reject(new Error('Unsaved')) };
    for (const wish of [{ app: 'PAY' }, { clients: ['B2'] }]) {
      await expect(state.setState(wish)).rejects.toMatchObject({
        name: 'UserCancellationError',
        severity: 'NONE',
      });
    }
    expect(state.getState()).toBe(stateBefore);
    expect(stageText()).toBe(name);
    expect(document.querySelector('.stage-notice')).toBeNull();
  },
);

test('An application that fails to load is reported, and the previous one returns with a working retry', async () => {
  const report = vi.spyOn(Tracker.errors, 'log');
  const failure = new Error('500');
  behaviour['pay'] = { load: () => Promise.reject(failure) };
  await expect(state.setState({ app: 'PAY' })).rejects.toMatchObject({ severity: 'NONE' });
  expect(report).toHaveBeenCalledExactlyOnceWith(failure);
  report.mockRestore();
  expect(state.getState().app?.id).toBe('DASHBOARD_ADM');
  expect(stageText()).toBe('home');
  behaviour = {};
  const retry = await vi.waitFor(
    () => document.querySelector<HTMLElement>('.stage-notice [data-variant=primary]')!,
  );
  retry.click();
  await expect.poll(stageText).toBe('pay');
  expect(document.querySelector('.stage-notice')).toBeNull();
});

test('An application whose code can’t be loaded leaves the current one untouched', async () => {
  log.length = 0;
  await expect(state.setState({ app: 'GONE' })).rejects.toThrow();
  expect(log).toEqual([]);
  await expect.poll(() => document.querySelector('.stage-notice')).not.toBeNull();
});

test('The user can open another application without waiting for one that is still loading', async () => {
  const manager = inject(StageApplicationManagerService);
  let isLate = false;
  behaviour['pay'] = { load: () => new Promise(() => undefined) };
  const slow = state.setState({ app: 'PAY' }).then(() => {
    isLate = true;
  });
  await expect.poll(stageText).toBe('pay');
  // The second click of a double click opens the same application.
  manager.cancelOpening(apps[1]);
  await delay(0);
  expect(isLate).toBe(false);
  manager.cancelOpening(apps[0]);
  await state.setState({ app: 'DASHBOARD_ADM' });
  await slow;
  expect(stageText()).toBe('home');
});

test.each(['home', 'time'])(
  'If the user opens another application while %s is still closing for another company, only the new one appears',
  async (name) => {
    const leaving = promiseWithResolvers();
    const beforeunload = vi.fn(() => leaving.promise);
    if (name === 'time') await state.setState({ app: 'TIME' });
    behaviour[name] = { beforeunload };
    void state.setState({ clients: ['B2'] });
    await expect.poll(() => beforeunload).toHaveBeenCalled();
    behaviour = {};
    inject(StageApplicationManagerService).cancelOpening(apps[1]);
    await state.setState({ app: 'PAY' });
    leaving.resolve();
    await delay(0);
    expect(stageText()).toBe('pay');
  },
);

test('An application that fails for another company is loaded again for the previous one', async () => {
  behaviour['home'] = { load: vi.fn().mockRejectedValueOnce(new Error('500')) };
  await expect(state.setState({ clients: ['B2'] })).rejects.toMatchObject({ severity: 'NONE' });
  expect(log.slice(-4)).toEqual(['home load B2', 'home unload', 'home code', 'home load A1']);
  expect(stageText()).toBe('home');
});

test('An application that can’t be restored shows an error until it or another one loads', async () => {
  const notice = () =>
    [...document.querySelectorAll('.stage-notice zrt-button')].map((button) => button.textContent);
  behaviour['home'] = { load: () => Promise.reject(new Error('503')) };
  await expect(state.setState({ clients: ['B2'] })).rejects.toThrow();
  await expect.poll(notice).toEqual(['qel.landing.stage.retry']);
  behaviour = {};
  document.querySelector<HTMLElement>('.stage-notice zrt-button')!.click();
  await expect.poll(notice).toEqual([]);
  expect(log.at(-1)).toBe('home load A1');
  expect(stageText()).toBe('home');

  await expect(state.setState({ app: 'GONE' })).rejects.toThrow();
  await expect.poll(notice).toHaveLength(2);
  await state.setState({ clients: ['B2'] });
  await expect.poll(notice).toEqual([]);
});

test('Switching companies reloads the application, and a new context alone doesn’t unload it', async () => {
  log.length = 0;
  await state.setState({ clients: ['B2'] });
  expect(log).toEqual(['home unload', 'home code', 'home load B2']);
  await state.setState({ app: 'DASHBOARD_ADM' }, { appContext: { tile: 1 } });
  expect(log.slice(3)).toEqual(['home load B2 {"appContext":{"tile":1}}']);
});

test('An application under maintenance shows a notice, and opens once it is available again', async () => {
  UserInfoHelper.helper.setUnavailableApps(['PAY']);
  await state.setState({ app: 'PAY' });
  await expect.poll(() => document.querySelector('.downtimeShow')?.textContent).toContain('PAY.');
  expect(stageText()).toBe('');
  // The message doesn't appear again for another company or another error.
  await state.setState({ clients: ['B2'] });
  behaviour['home'] = { load: () => Promise.reject(new Error('500')) };
  await expect(state.setState({ app: 'DASHBOARD_ADM' })).rejects.toThrow();
  expect(stageText()).toBe('');
  UserInfoHelper.helper.setUnavailableApps([]);
  behaviour['pay'] = { load: vi.fn().mockRejectedValueOnce(new Error('500')) };
  await expect(inject(StageApplicationManagerService).endDowntime()).rejects.toThrow();
  await expect.poll(() => document.querySelectorAll('.stage-notice')).toHaveLength(1);
  document.querySelector<HTMLElement>('.stage-notice [data-variant=primary]')!.click();
  await expect.poll(() => document.querySelector('.stage-notice')).toBeNull();
  expect(stageText()).toBe('pay');
});

test('Leaving the page ends each application session once, except the one that signing out ends', () => {
  const posted = vi.spyOn(window, 'fetch').mockResolvedValue(new Response());
  const manager = inject(StageApplicationManagerService);
  const nothing = { execute: () => undefined };
  const addresses = ['/a/b/end', '/x', 'https://portal/landing_remote/invalidateSession.do'];
  manager.registerApplicationLifecycleSteps(
    'QUON',
    nothing,
    nothing,
    nothing,
    nothing,
    { execute: () => addresses },
    nothing,
  );
  manager.exitQuickly();
  expect(posted.mock.calls.map(([address]) => address)).toEqual(['/a/b/end', '/x']);
});
