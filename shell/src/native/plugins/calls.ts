import { namedError } from '@vandrel/framework/errors';
import type { DoneCallback, FailedCallback } from '@vandrel/framework/native-bridge';

/** Returns the error for a plugin whose native part is missing on the phone. */
export const pluginError = (message: string) => namedError('PluginError', message);

/** Converts a plugin call with two callbacks to a promise. */
export const promisify = <Answer = void>(
  ask: (done: DoneCallback<Answer>, failed: FailedCallback<any>) => void,
): Promise<Answer> => new Promise((resolve, reject) => ask(resolve, reject));

/**
 * Runs a plugin call, and stores in the payload whether it succeeded. Most events never reject.
 * Some also store the reason of the failure.
 */
export async function recordSuccess(
  payload: object,
  work: () => unknown,
  reason?: string,
): Promise<void> {
  try {
    await work();
    Object.assign(payload, { success: true });
  } catch (error) {
    Object.assign(payload, { success: false }, reason && { [reason]: error });
  }
}
