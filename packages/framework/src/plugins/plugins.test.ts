import { delay } from 'es-toolkit';
import { expect, test, vi } from 'vitest';
import { namedError } from '../errors/errors';
import { PluginManager } from './plugins';

test('A failing plugin doesn’t affect the other plugins', async () => {
  const [warn, error] = (['warn', 'error'] as const).map((level) =>
    vi.spyOn(console, level).mockImplementation(() => undefined),
  );
  const plugins = new PluginManager();
  const fails = (reason: Error) => () => {
    throw reason;
  };
  const forget = vi.fn(async () => undefined);
  const events = {
    'camera.take': async (payload: object) => Object.assign(payload, { result: 'photo' }),
  };
  plugins.registerPlugin({
    id: 'missing',
    init: fails(namedError('PluginError', 'No native side')),
    events: {},
  });
  plugins.registerPlugin({
    id: 'shortcuts',
    init: () => undefined,
    events: {},
    nativePluginOnLogout: fails(new Error('Lost')),
  });
  plugins.registerPlugin({
    id: 'camera',
    init: () => undefined,
    events,
    nativePluginOnLogout: forget,
  });
  plugins.platformReady();
  expect(['missing', 'shortcuts', 'camera'].map((id) => plugins.isPluginRegistered(id))).toEqual([
    false,
    true,
    true,
  ]);
  // Phones have different plugins, so a missing one isn't logged as an error.
  expect(warn!.mock.calls).toEqual([]);
  expect(error!.mock.calls).toEqual([]);
  plugins.registerPlugin({ id: 'broken', init: fails(new TypeError('A mistake')), events: {} });
  expect(error).toHaveBeenCalledOnce();

  const payload = {};
  expect(await plugins.firePluginEvent('camera.take', payload)).toBe(payload);
  expect(payload).toEqual({ result: 'photo' });
  await expect(plugins.firePluginEvent('constructor')).rejects.toMatchObject({
    name: 'NativeError',
  });
  await plugins.firePluginEvent('nativePluginOnLogout');
  expect(forget).toHaveBeenCalledOnce();
});

test('A plugin event waits until the phone is ready, but is rejected immediately in a browser', async () => {
  const take = vi.fn();
  const camera = { id: 'camera', init: () => undefined, events: { 'camera.take': take } };
  await expect(
    new PluginManager().firePluginEvent('camera.take', {}, { quiet: true }),
  ).rejects.toMatchObject({
    code: 'NO_PLUGIN',
  });
  vi.stubGlobal('nativeBridge', {});
  const plugins = new PluginManager();
  const outcome = plugins.firePluginEvent('camera.take', { flash: true });
  plugins.registerPlugin(camera);
  await delay(0);
  expect(take).not.toHaveBeenCalled();
  plugins.platformReady({});
  await outcome;
  expect(take).toHaveBeenCalledExactlyOnceWith({ flash: true });
});
