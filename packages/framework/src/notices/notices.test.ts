import { expect, test, vi } from 'vitest';
import { GlobalStateService } from '../global-state/global-state';
import { inject, provide } from '../injector/injector';
import {
  CommandBus,
  PartyNotificationFactory,
  TasksNotificationFactory,
  WorkerTasksNotificationFactory,
  WorkertasksNotificationFactory,
} from './notices';

test('A change to a person is announced with their company, and a failing listener is ignored', async () => {
  const fire = vi.fn(() => Promise.reject(new Error('Listener')));
  provide('VandrelQuon', { bus: { fire } });
  await inject(GlobalStateService).setState({ clients: [{ caid: '42' } as never] });
  const item = { workerInfo: {} };
  inject(PartyNotificationFactory).emitPartyItem('app.party.savePersonal', 'W1', item);
  const notice = {
    source: 'app.party.savePersonal',
    id: 'app.party.savePersonal',
    weid: 'W1',
    caid: '42',
    data: item,
  };
  expect(fire).toHaveBeenCalledExactlyOnceWith('legacy-partyItem-event-bus-messages', notice);
});

test('Task notifications reach their listeners under both names of the service', () => {
  const receivedNotices: unknown[] = [];
  inject(WorkertasksNotificationFactory)
    .workertasksItemObservable()
    .subscribe((item) => receivedNotices.push(item));
  inject(TasksNotificationFactory)
    .tasksItemObservable()
    .subscribe((item) => receivedNotices.push(item));
  inject(WorkerTasksNotificationFactory).emitWorkertasksItem('T1', { taskCompleted: true });
  inject(TasksNotificationFactory).emitTasksItem('REFRESH_ADMIN_HUB');
  expect(receivedNotices).toEqual([
    { taskId: 'T1', item: { taskCompleted: true } },
    { topic: 'REFRESH_ADMIN_HUB', data: undefined },
  ]);
});

test('Commands reach their handlers, and buffered handlers also receive earlier ones', () => {
  const bus = new CommandBus();
  const receivedCommands: string[] = [];
  const recordFor = (who: string) => (message: { data: any }) =>
    void receivedCommands.push(`${who} ${message.data}`);
  const broken = bus.subscribeTo('LOAD', () => {
    throw new Error('Broken');
  });
  bus.sendCommand('LOAD', 1);
  const later = bus.subscribeTo('LOAD', recordFor('later'));
  const buffered = bus.subscribeToBuffer('LOAD', recordFor('buffered'));
  const odd = bus.subscribeToBuffer('LOAD', recordFor('odd'), ({ data }) => data % 2 === 1);
  bus.sendCommand('LOAD', 2);
  bus.sendCommand('OTHER', 3);
  expect(receivedCommands).toEqual(['buffered 1', 'odd 1', 'later 2', 'buffered 2']);
  bus.unsubscribe([later, buffered, buffered]);
  bus.sendCommand('LOAD', 5);
  expect(receivedCommands.slice(4)).toEqual(['odd 5']);
  bus.shutdown();
  bus.sendCommand('LOAD', 7);
  bus.subscribeToBuffer('LOAD', recordFor('late'));
  expect(receivedCommands).toHaveLength(5);
  for (const remove of [broken, odd]) remove();
});
