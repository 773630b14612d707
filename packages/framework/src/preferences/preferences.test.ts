import { delay } from 'es-toolkit';
import { firstValueFrom, NEVER } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { UserPreferencesService } from './preferences';

const answer = (data: Record<string, unknown>) => async () => ({ status: 200, data, metadata: {} });

test('A stored preference overrides the default, and a new value applies even if it can’t be saved', async () => {
  const savedValues: unknown[] = [];
  const write = vi.fn(async (_key: unknown, { value }: any) => {
    if (value === 'dark') await delay(5);
    savedValues.push(value);
    return value === 'light' ? Promise.reject(new Error('Offline')) : answer({})();
  });
  const preferences = new UserPreferencesService(answer({ pageSize: 25 }), write);
  const receivedValues: unknown[] = [];
  const follow = (key: string, fallback?: unknown) =>
    preferences.get(key, fallback).subscribe((value) => receivedValues.push([key, value]));
  const all = [follow('pageSize', 10), follow('constructor', 'none'), follow('theme', NEVER)];
  await Promise.all([preferences.set('theme', 'dark'), preferences.set('theme', 'light')]);
  expect(receivedValues).toEqual([
    ['pageSize', 25],
    ['constructor', 'none'],
    ['theme', 'dark'],
    ['theme', 'light'],
  ]);
  expect(savedValues).toEqual(['dark', 'light']);
  for (const subscription of all) subscription.unsubscribe();
});

test.each([
  [
    'as attributes',
    { ns: 'Preferences', attrs: [{ name: 'list', value: { accountId: 7, order: null } }] },
  ],
  ['in an envelope', { content: { list: { accountId: 7, order: null } } }],
])('Reads preferences that arrive %s', async (_, data) => {
  expect(await new UserPreferencesService(answer(data)).read('list')).toEqual({
    accountId: 7,
    order: null,
  });
});

const page = { status: 200, data: '<h1>Sign in</h1>' as never, metadata: {} };

test.each([
  ['failed', () => Promise.reject(new Error('Offline'))],
  ['returned a web page', async () => page],
])('If loading %s, defaults never overwrite the user’s own preferences', async (_what, first) => {
  const server = { reports: { format: 'CSV' }, language: 'es' };
  const read = vi.fn(answer(server)).mockImplementationOnce(first);
  const write = vi.fn(answer({}));
  const preferences = new UserPreferencesService(read, write);
  const present = (key: string) => firstValueFrom(preferences.get(key, 'usual'));
  expect(await present('reports')).toBe('usual');
  await expect(preferences.set('reports', { format: 'PDF' })).rejects.toThrow('not known');
  expect(write).not.toHaveBeenCalled();
  expect(await present('reports')).toEqual({ format: 'CSV' });
  expect(await present('language')).toBe('es');
  await preferences.set('reports', { format: 'PDF' });
  expect(write).toHaveBeenCalledOnce();
});

test('Saving a part of a preference keeps what another window has changed in it', async () => {
  const server: Record<string, unknown> = { list: { size: 20, order: 'name' } };
  const write = vi.fn(async ({ key }: any, { value }: any) => {
    server[key] = value;
    return answer({})();
  });
  const open = () => new UserPreferencesService(async () => answer({ ...server })(), write);
  const one = open();
  const other = open();
  const receivedValues: unknown[] = [];
  const subscription = one.get('list').subscribe((value) => receivedValues.push(value));
  await expect.poll(() => receivedValues.length).toBe(1);
  await other.merge('list', { order: 'id' });
  write.mockRejectedValueOnce(new Error('Offline'));
  await expect(one.merge('list', { size: 60 })).rejects.toThrow('Offline');
  write.mockResolvedValueOnce(page);
  await expect(one.merge('list', { size: 60 })).rejects.toThrow('page');
  await one.merge('list', { size: 100 });
  expect(server['list']).toEqual({ size: 100, order: 'id' });
  // This window keeps the order in which it shows the list.
  expect(receivedValues.slice(1)).toEqual([{ size: 100, order: 'name' }]);
  subscription.unsubscribe();
});
