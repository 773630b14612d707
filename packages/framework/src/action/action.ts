import { useLayoutEffect, useRef, useState } from 'react';
import { ErrorHandler } from '../error-displays/error-displays';
import { isQuiet, mustBeShown } from '../errors/errors';
import { inject } from '../injector/injector';
import { observed } from '../observed/observed';
import { ServerMessageService } from '../server-messages/server-messages';
import { Tracker } from '../tracking/tracking';

/**
 * Where a failure is shown: the id of a `QelMessages` or a `QelReusableError`. If it isn't on the
 * page any more, a page message tells the user instead. `about` then says what failed, such as a
 * person's name.
 */
type FailurePlace = string | { id: string; about?: string };
/**
 * A place, or a function that returns the place for each record. Without it, the failure is shown
 * as a page message.
 */
type PlaceFor<Args extends readonly unknown[]> = FailurePlace | ((...given: Args) => FailurePlace);

/**
 * Runs a function when the user presses a button, only once at a time. If it fails, the error is
 * shown in its place until the next run. Cancellations by the user aren't shown.
 *
 *     readonly approving = new Action((records: readonly Adjustment[]) => this.approve(records), 'payAdjustments');
 *
 *     <QelMessages id="payAdjustments" />
 *     <QelButton text="payAdjustments.approve" loading={approving.isRunning} onClick={() => void approving.run(records)} />
 */
export class Action<Given extends readonly unknown[]> {
  /** The arguments of the current run. Undefined while the action isn't running. */
  private runningArgs: Given | undefined = undefined;

  constructor(
    private readonly work: (...given: Given) => unknown,
    private readonly place: PlaceFor<Given> = '',
  ) {
    observed(this);
  }

  get isRunning(): boolean {
    return this.runningArgs !== undefined;
  }
  /**
   * Returns whether the action is running with these arguments. Use it for a button in each row.
   */
  isRunningFor(...given: Partial<Given>): boolean {
    return (
      this.runningArgs !== undefined &&
      given.every((one, index) => one === this.runningArgs![index])
    );
  }

  async run(...given: Given): Promise<void> {
    if (this.runningArgs) return;
    this.runningArgs = given;
    const place = typeof this.place === 'function' ? this.place(...given) : this.place;
    const { id, about } = typeof place === 'string' ? { id: place } : place;
    inject(ServerMessageService).areas.clear(id);
    inject(ErrorHandler).hideErrorComponent(id);
    try {
      await this.work(...given);
    } catch (error) {
      showFailure(error, id, about);
    } finally {
      this.runningArgs = undefined;
    }
  }
}

/**
 * Returns an `Action` for a single view. It always runs the function from the latest render:
 *
 *     const deleting = useAction(() => messages.delete(message), 'messages');
 */
export function useAction<Given extends readonly unknown[]>(
  work: (...given: Given) => unknown,
  place?: PlaceFor<Given>,
): Action<Given> {
  const latest = useRef(work);
  useLayoutEffect(() => {
    latest.current = work;
  });
  const [action] = useState(() => new Action((...given: Given) => latest.current(...given), place));
  return action;
}

function showFailure(error: unknown, id: string, about: string | undefined): void {
  if (!mustBeShown(error)) return;
  const { displays } = inject(ErrorHandler);
  if (displays.has(id)) {
    if (!isQuiet(error)) Tracker.errors.log(error);
    displays.show(id, error);
  } else inject(ServerMessageService).reportFailure(id, error, about);
}
