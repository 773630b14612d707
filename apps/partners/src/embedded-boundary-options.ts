import { isMissing, isQuiet } from '@vandrel/framework/errors';
import { quon } from '@vandrel/quon/quon';
import type { LazyloadBoundaryOptions } from '@vandrel/quon/view/lazyload-boundary';

/**
 * Options for small views that dashboards and other pages embed. Errors that mean "nothing to show"
 * are thrown on, so that the dashboard can hide the view.
 */
export const embeddedBoundaryOptions: LazyloadBoundaryOptions = {
  onError(error) {
    if (isQuiet(error) || isMissing(error)) throw error;
    quon.tracker.error(error);
  },
};
