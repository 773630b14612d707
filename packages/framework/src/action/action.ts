import { useLayoutEffect, useRef, useState } from 'react';
import { ErrorHandler } from '../error-displays/error-displays';
import { isQuiet, mustBeTold } from '../errors/errors';
import { inject } from '../injector/injector';
import { observed } from '../observed/observed';
import { ServerMessageService } from '../server-messages/server-messages';
import { Tracker } from '../tracking/tracking';

/** Where a failure shows: the id of a `QelMessages` or a `QelReusableError`. Who has left it is told by a message, which says what `about` says. */
type FailurePlace = string | { id: string; about?: string };
/** A function where each record has a place of its own. Left out, a message tells. */
type PlaceFor<Given extends readonly unknown[]> = FailurePlace | ((...given: Given) => FailurePlace);

/**
 * What a press sets off, once at a time. What goes wrong shows in its place until the next try; what the user has cancelled
 * doesn't.
 *
 *     readonly approving = new Action((records: readonly Adjustment[]) => this.approve(records), 'payAdjustments');
 *
 *     <QelMessages id="payAdjustments" />
 *     <QelButton text="payAdjustments.approve" loading={approving.isRunning} onClick={() => void approving.run(records)} />
 */
export class Action<Given extends readonly unknown[]> {
  /** What it runs with; none while it doesn't run. */
  private given: Given | undefined = undefined;

  constructor(
    private readonly work: (...given: Given) => unknown,
    private readonly place: PlaceFor<Given> = '',
  ) {
    observed(this);
  }

  get isRunning(): boolean {
    return this.given !== undefined;
  }
  /** For a button in each row: whether it runs with this record. */
  isRunningFor(...given: Partial<Given>): boolean {
    return this.given !== undefined && given.every((one, index) => one === this.given![index]);
  }

  async run(...given: Given): Promise<void> {
    if (this.given) return;
    this.given = given;
    const found = typeof this.place === 'function' ? this.place(...given) : this.place;
    const { id, about } = typeof found === 'string' ? { id: found } : found;
    inject(ServerMessageService).areas.clear(id);
    inject(ErrorHandler).hideErrorComponent(id);
    try {
      await this.work(...given);
    } catch (error) {
      showFailure(error, id, about);
    } finally {
      this.given = undefined;
    }
  }
}

/**
 * An action of a single view. It does what the view has said when it was last drawn:
 *
 *     const deleting = useAction(() => messages.delete(message), 'messages');
 */
export function useAction<Given extends readonly unknown[]>(work: (...given: Given) => unknown, place?: PlaceFor<Given>): Action<Given> {
  const latest = useRef(work);
  useLayoutEffect(() => {
    latest.current = work;
  });
  const [action] = useState(() => new Action((...given: Given) => latest.current(...given), place));
  return action;
}

function showFailure(error: unknown, id: string, about: string | undefined): void {
  if (!mustBeTold(error)) return;
  const { displays } = inject(ErrorHandler);
  if (displays.has(id)) {
    if (!isQuiet(error)) Tracker.errors.log(error);
    displays.show(id, error);
  } else inject(ServerMessageService).tellFailure(id, error, about);
}
