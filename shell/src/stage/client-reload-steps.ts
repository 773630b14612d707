import { latestCallGuard, OVERTAKEN } from '@vandrel/core/latest-call-guard';
import type { ChangeStep, UnloadStep } from './stage-application-manager';

/**
 * Returns steps that load an application again when the client changes. If the user opens another
 * application in the meantime, the old one isn't loaded again.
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
        const unloading = (async () => unload(change, true, false))();
        const result = await changes.take(unloading);
        if (result !== OVERTAKEN) await load(change, context);
      },
    },
  };
}
