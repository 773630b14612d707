import { expect, test, vi } from 'vitest';
import { PluginManager } from './plugins';

test('whatever becomes of one plugin, the others start, answer and hear of the sign-out', async () => {
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockImplementation(() => undefined);
  const plugins = new PluginManager();
  const fails = () => {
    throw new Error('No native side');
  };
  const forget = vi.fn(async () => undefined);
  const events = { 'camera.take': async (payload: object) => Object.assign(payload, { result: 'photo' }) };
  plugins.registerPlugin({ id: 'broken', init: fails, events: {} });
  plugins.registerPlugin({ id: 'shortcuts', init: () => undefined, events: {}, nativePluginOnLogout: fails });
  plugins.registerPlugin({ id: 'camera', init: () => undefined, events, nativePluginOnLogout: forget });
  plugins.platformReady();
  expect(['broken', 'shortcuts', 'camera'].map((id) => plugins.isPluginRegistered(id))).toEqual([false, true, true]);

  const payload = {};
  expect(await plugins.firePluginEvent('camera.take', payload)).toBe(payload);
  expect(payload).toEqual({ result: 'photo' });
  await expect(plugins.firePluginEvent('constructor')).rejects.toMatchObject({ name: 'NativeError' });
  await plugins.firePluginEvent('nativePluginOnLogout');
  expect(forget).toHaveBeenCalledOnce();
  vi.restoreAllMocks();
});
