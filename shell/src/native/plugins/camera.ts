import { Logger } from '@vandrel/framework/logger';
import { type NativeBridge, nativeBridge } from '@vandrel/framework/native-bridge';
import type { PluginDefinition } from '@vandrel/framework/plugins';
import { Tracker } from '@vandrel/framework/tracking';
import { pluginError, promisify } from './calls';

const logger = Logger.get('vandrel.app.native.diagnostic');

export const cameraPreview: PluginDefinition = {
  id: 'camera-preview',
  init(bridge) {
    if (!bridge?.cameraPreview)
      throw pluginError('CameraPreview plugin did not initialize correctly');
  },
  events: {},
};

const authorizationEvent =
  (question: 'getCameraAuthorizationStatus' | 'requestCameraAuthorization') =>
  async (payload: { externalStorage?: boolean; status?: string; error?: unknown }) => {
    const { externalStorage } = payload;
    payload.status = await askPhone(payload, (plugin) =>
      promisify<string>((done, failed) => plugin[question](done, failed, { externalStorage })),
    );
  };

/** Tells whether the phone has a camera and whether the app may use it. */
export const cameraDiagnostics: PluginDefinition = {
  id: 'camera-diagnostics',
  init(bridge) {
    if (!bridge?.diagnostic) throw pluginError('diagnostic plugin did not initialize correctly');
  },
  events: {
    async 'diag.isCameraAvailable'(payload: { available?: boolean; error?: unknown }) {
      payload.available = false;
      try {
        payload.available = await askPhone(payload, (plugin) =>
          promisify<boolean>((done, failed) => plugin.isCameraAvailable(done, failed)),
        );
      } finally {
        const { available } = payload;
        Tracker.events.fire('isCameraAvailable', {
          category: 'Native Camera',
          label: available ? 'yes' : 'no',
          available,
        });
      }
    },
    'diag.getCameraAuthorizationStatus': authorizationEvent('getCameraAuthorizationStatus'),
    'diag.requestCameraAuthorization': authorizationEvent('requestCameraAuthorization'),
    async 'diag.switchToSettings'(payload: { success?: boolean; error?: unknown }) {
      payload.success = false;
      await askPhone(payload, (plugin) =>
        promisify((done, failed) => plugin.switchToSettings(done, failed)),
      );
      payload.success = true;
    },
  },
};

/** Rejects if the call fails, and stores the reason in the payload. */
async function askPhone<Answer>(
  payload: { error?: unknown },
  ask: (plugin: NonNullable<NativeBridge['diagnostic']>) => Promise<Answer>,
): Promise<Answer> {
  try {
    const answer = await ask(nativeBridge()!.diagnostic!);
    logger.debug('The phone has answered:', answer);
    return answer;
  } catch (error) {
    logger.debug('The phone has refused:', error);
    payload.error = error;
    throw undefined;
  }
}
