import { NEVER } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { UserPreferencesService } from './preferences';

const answer = (data: Record<string, unknown>) => async () => ({ status: 200, data, metadata: {} });

test('the stored preference comes first, else the default; what is set counts from then on, whatever the server makes of it', async () => {
  const written: unknown[] = [];
  const write = vi.fn(async (_key: unknown, { value }: any) => {
    if (value === 'dark') await new Promise((resolve) => setTimeout(resolve, 5));
    written.push(value);
    return value === 'light' ? Promise.reject(new Error('Offline')) : answer({})();
  });
  const preferences = new UserPreferencesService(answer({ pageSize: 25 }), write);
  const seen: unknown[] = [];
  const follow = (key: string, fallback?: unknown) => preferences.get(key, fallback).subscribe((value) => seen.push([key, value]));
  const all = [follow('pageSize', 10), follow('constructor', 'none'), follow('theme', NEVER)];
  await Promise.all([preferences.set('theme', 'dark'), preferences.set('theme', 'light')]);
  expect(seen).toEqual([
    ['pageSize', 25],
    ['constructor', 'none'],
    ['theme', 'dark'],
    ['theme', 'light'],
  ]);
  expect(written).toEqual(['dark', 'light']);
  for (const subscription of all) subscription.unsubscribe();
});
