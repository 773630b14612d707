import { nativeBridge } from '@vandrel/framework/native-bridge';
import type { PluginDefinition } from '@vandrel/framework/plugins';
import { pluginError, promisify, recordSuccess } from './calls';

const id = 'vandrel-native-plugin-watchos-exchange';
const exchange = () => nativeBridge()!.watchExchange!;

/** Exchanges data between the app and the watch. The events never reject. */
export const watchExchange: PluginDefinition = {
  id,
  init(bridge) {
    if (!bridge?.watchExchange) throw pluginError(id);
  },
  events: {
    'watchos.exchange.connect': (payload: object) =>
      recordSuccess(payload, () => promisify((done, failed) => exchange().connect(done, failed))),
    'watchos.exchange.isConnActive': (payload: { isConnected?: boolean }) =>
      recordSuccess(payload, async () => {
        payload.isConnected = await promisify<boolean>((done, failed) =>
          exchange().isConnectionActive(done, failed),
        );
      }),
    'watchos.exchange.updateAppContext': (payload: { jsonData: object }) =>
      recordSuccess(
        payload,
        () =>
          promisify((done, failed) =>
            exchange().updateApplicationContext(payload.jsonData, done, failed),
          ),
        'error',
      ),
    'watchos.exchange.addAppContextHandler': (payload: { handler: unknown }) =>
      recordSuccess(payload, () => {
        const { handler } = payload;
        if (typeof handler !== 'function') throw pluginError('Nobody would hear the watch.');
        exchange().onApplicationContext(
          (context, acknowledge) => handler(context, acknowledge),
          () => undefined,
        );
      }),
  },
};
