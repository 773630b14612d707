import { type Keychain, nativeBridge } from '@vandrel/framework/native-bridge';
import type { PluginDefinition } from '@vandrel/framework/plugins';
import { pluginError, promisify, recordSuccess } from './calls';

const keychain = (): Keychain => nativeBridge()!.keychain!;
const succeeds = (ask: Parameters<typeof promisify<void>>[0]): Promise<boolean> =>
  promisify(ask).then(
    () => true,
    () => false,
  );

/**
 * Data that can only be read with the owner's fingerprint or face. If the phone refuses, the event
 * doesn't reject; the payload contains the result.
 */
export const biometricKeychain: PluginDefinition = {
  id: 'keychain',
  init(bridge) {
    if (!bridge?.keychain) throw pluginError('keychain plugin did not initialize correctly');
  },
  events: {
    async 'keychain.hasKey'(payload?: { key: string; exists?: boolean }) {
      if (payload)
        payload.exists = await succeeds((done, failed) =>
          keychain().has(payload.key, done, failed),
        );
    },
    'keychain.save': (payload: { key: string; value: string }) =>
      recordSuccess(
        payload,
        () =>
          promisify((done, failed) => keychain().save(payload.key, payload.value, done, failed)),
        'errMsg',
      ),
    'keychain.delete': (payload: { key: string }) =>
      recordSuccess(payload, () =>
        promisify((done, failed) => keychain().delete(payload.key, done, failed)),
      ),
    async 'touchId.isAvailable'(payload: { available?: boolean }) {
      payload.available = await succeeds((done, failed) => keychain().isAvailable(done, failed));
    },
    async 'touchId.biometricType'(payload: { type?: string }) {
      payload.type = await promisify<string>((done, failed) =>
        keychain().biometricType(done, failed),
      ).catch(() => 'NONE');
    },
    async 'touchId.verify'(payload: {
      key: string;
      message: string;
      value?: string | number;
      cancelled?: boolean;
    }) {
      try {
        payload.value = await promisify<string>((done, failed) =>
          keychain().verify(payload.key, payload.message, done, failed),
        );
      } catch (code) {
        Object.assign(payload, { cancelled: true, value: code });
      }
    },
  },
};
