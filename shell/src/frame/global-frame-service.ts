import { criticalError } from '@vandrel/framework/critical-error';
import { namedError } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { LocalStorage } from '@vandrel/framework/local-storage';
import { ProgressService } from '@vandrel/framework/progress';
import { Workflow } from '@vandrel/framework/workflow';
import type { GlobalFrameController } from './global-frame-controller';
import { startUpSteps } from './start-up-steps';

const activity = 'vandrel.app.landing.GlobalFrameService';

/** Runs the start-up of the signed-in portal: a set of steps that stand on one another. */
export class GlobalFrameService {
  static readonly registeredName = 'GlobalFrameService';

  constructor(
    private readonly progress = inject(ProgressService),
    private readonly storage = inject(LocalStorage),
  ) {}

  attachToController(controller: GlobalFrameController): void {
    const run = new Workflow<[GlobalFrameController]>('Start-up', startUpSteps).dispatch([controller], {
      tags: ['load'],
      category: 'Global Frame',
    });
    this.progress.loading.registerActivity(activity, run).catch((reason) => {
      // A user without a company gets the page that asks for one instead.
      if (this.storage.get('user.unlinked.state')) return;
      const detail = reason instanceof Error ? { cause: reason } : { data: reason };
      criticalError.show(namedError('StartupError', 'Startup workflow failed.', detail));
    });
  }
}
