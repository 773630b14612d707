import { nativeBridge } from '@vandrel/framework/native-bridge';
import type { PluginDefinition } from '@vandrel/framework/plugins';
import { answerOf, missing, noteSuccess } from './calls';

const id = 'vandrel-native-plugin-watchos-exchange';
const exchange = () => nativeBridge()!.watchExchange!;

/** Records between the app and its companion on the watch. None of its events fails. */
export const watchExchange: PluginDefinition = {
  id,
  init(bridge) {
    if (!bridge?.watchExchange) throw missing(id);
  },
  events: {
    'watchos.exchange.connect': (payload: object) =>
      noteSuccess(payload, () => answerOf((done, failed) => exchange().connect(done, failed))),
    'watchos.exchange.isConnActive': (payload: { isConnected?: boolean }) =>
      noteSuccess(payload, async () => {
        payload.isConnected = await answerOf<boolean>((done, failed) => exchange().isConnectionActive(done, failed));
      }),
    'watchos.exchange.updateAppContext': (payload: { jsonData: object }) =>
      noteSuccess(payload, () => answerOf((done, failed) => exchange().updateApplicationContext(payload.jsonData, done, failed)), 'error'),
    'watchos.exchange.addAppContextHandler': (payload: { handler: unknown }) =>
      noteSuccess(payload, () => {
        const { handler } = payload;
        if (typeof handler !== 'function') throw missing('Nobody would hear the watch.');
        exchange().onApplicationContext(
          (context, acknowledge) => handler(context, acknowledge),
          () => undefined,
        );
      }),
  },
};
