import { latestCallGuard, OVERTAKEN } from '@vandrel/core/latest-call-guard';
import type { ChangeStep, UnloadStep } from './stage-application-manager';

/**
 * For applications that are loaded afresh for other clients. While one of them is still going, the user may have turned to another
 * application: then it does not come again.
 */
export function clientReloadSteps(
  unload: UnloadStep['execute'],
  load: ChangeStep['execute'],
): { unload: UnloadStep; changeClient: ChangeStep } {
  const changes = latestCallGuard();
  return {
    unload: {
      execute: (...args) => {
        changes.end();
        return unload(...args);
      },
    },
    changeClient: {
      execute: async (change, context) => {
        const gone = async () => unload(change, true, false);
        if ((await changes.take(gone())) !== OVERTAKEN) await load(change, context);
      },
    },
  };
}
