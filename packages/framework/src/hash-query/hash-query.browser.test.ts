import { expect, test, vi } from 'vitest';
import { hashQuery } from './hash-query';

test('Lists, objects and special characters are encoded in the URL and read back', () => {
  hashQuery.replace({
    app: 'PAY&ROLL',
    clients: ['A1', 'B2'],
    mode: undefined,
    drawerContext: { name: '#?x=1&y' },
  });
  expect(location.hash).toMatch(/^#\?app=PAY%26ROLL&clients=A1&clients=B2&/);
  expect(hashQuery.read()).toEqual({
    app: 'PAY&ROLL',
    clients: ['A1', 'B2'],
    drawerContext: '{"name":"#?x=1&y"}',
  });
  hashQuery.set('clients', undefined);
  hashQuery.set('app', 'PAY');
  expect(hashQuery.read()).toEqual({ app: 'PAY', drawerContext: '{"name":"#?x=1&y"}' });
});

test('A path that looks like another host stays a path', () => {
  const path = '//elsewhere.example/';
  history.replaceState(null, '', location.origin + path);
  hashQuery.set('app', 'PAY');
  expect(location.pathname).toEqual(path);
  expect(hashQuery.read()).toEqual({ app: 'PAY' });
});

test('Listeners are called only when the whole query is replaced or the user goes back', async () => {
  const onReplace = vi.fn();
  const stop = hashQuery.watch(onReplace);
  hashQuery.assign({ app: 'PAY' }, 'push');
  hashQuery.set('mode', 'admin');
  expect(onReplace).not.toHaveBeenCalled();
  hashQuery.replace({ app: 'TIME' });
  expect(onReplace).toHaveBeenCalledTimes(1);
  history.back();
  await expect.poll(() => onReplace).toHaveBeenCalledTimes(2);
  expect(hashQuery.read()).toEqual({ app: 'PAY', mode: 'admin' });
  stop();
});

test.for([true, false])(
  'Undoing a browser Back keeps all history entries (with the Navigation API: %s)',
  async (isNumbered) => {
    const navigation = Object.getOwnPropertyDescriptor(window, 'navigation')!;
    if (!isNumbered) Reflect.deleteProperty(window, 'navigation');
    const stop = hashQuery.watch(() => undefined);
    const goesBackTo = async (app: string) => {
      history.back();
      await expect.poll(() => hashQuery.read()).toEqual({ app });
    };
    try {
      for (const app of ['DASHBOARD', 'LIST', 'RECORD']) hashQuery.replace({ app });
      const { entry } = hashQuery;
      await goesBackTo('LIST');
      expect(hashQuery.returnTo(entry)).toBe(true);
      await expect.poll(() => hashQuery.read()).toEqual({ app: 'RECORD' });
      await goesBackTo('LIST');
      await goesBackTo('DASHBOARD');
    } finally {
      stop();
      Object.defineProperty(window, 'navigation', navigation);
    }
  },
);
