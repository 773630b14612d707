import { isMissing, isQuiet } from '@vandrel/framework/errors';
import { quon } from '@vandrel/quon/quon';
import type { LazyloadBoundaryOptions } from '@vandrel/quon/view/lazyload-boundary';

/** For small views that stand on dashboards and in other screens: a dashboard has to know where they have nothing to show. */
export const embeddedBoundaryOptions: LazyloadBoundaryOptions = {
  onError(error) {
    if (isQuiet(error) || isMissing(error)) throw error;
    quon.tracker.error(error);
  },
};
