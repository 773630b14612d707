import { namedError } from '@vandrel/framework/errors';
import type { DoneCallback, FailedCallback } from '@vandrel/framework/native-bridge';

/** A plugin that cannot start since the phone lacks its native side. */
export const pluginError = (message: string) => namedError('PluginError', message);

/** Asks a plugin that answers by one of two functions. */
export const promisify = <Answer = void>(ask: (done: DoneCallback<Answer>, failed: FailedCallback<any>) => void): Promise<Answer> =>
  new Promise((resolve, reject) => ask(resolve, reject));

/** Most events never fail: whoever has fired them reads in the payload whether it has worked, and in some why not. */
export async function recordSuccess(payload: object, work: () => unknown, reason?: string): Promise<void> {
  try {
    await work();
    Object.assign(payload, { success: true });
  } catch (error) {
    Object.assign(payload, { success: false }, reason && { [reason]: error });
  }
}
