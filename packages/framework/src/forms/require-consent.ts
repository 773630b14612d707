import { isQuiet, UserCancellationError } from '../errors/errors';
import { Tracker } from '../tracking/tracking';

/**
 * Runs a check before something is left. The check refuses by rejecting, or by resolving with
 * `false` or an error. This then rejects as if the user had cancelled.
 */
export async function requireConsent(check: () => unknown): Promise<void> {
  let answer: unknown;
  try {
    answer = await check();
  } catch (reason) {
    throw refusal(reason);
  }
  if (answer === false || answer instanceof Error) throw refusal(answer);
}

function refusal(reason: unknown): unknown {
  if (isQuiet(reason)) return reason;
  // If the check itself fails, the user stays too, so that no changes are lost. The error is
  // logged.
  if (reason instanceof Error) Tracker.errors.log(reason);
  return new UserCancellationError('There is unsaved work.', { cause: reason });
}
