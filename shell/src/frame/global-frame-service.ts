import { criticalError } from '@vandrel/framework/critical-error';
import { namedError } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { LocalStorage } from '@vandrel/framework/local-storage';
import { pageVariables } from '@vandrel/framework/page';
import { SideNav } from '@vandrel/framework/panels';
import { ProgressService } from '@vandrel/framework/progress';
import { Tracker } from '@vandrel/framework/tracking';
import { Workflow } from '@vandrel/framework/workflow';
import { debounce } from 'es-toolkit';
import { unlinkedState } from '../unlinked/steps';
import type { GlobalFrameController } from './global-frame-controller';
import { startUpSteps } from './start-up-steps';

const activity = 'vandrel.app.landing.GlobalFrameService';
const defaultInterval = 300;
/** Clicks within this time count as one, in milliseconds. */
const toggleDelay = 150;
const trackedAs = { category: 'Global View', dimension32: 'Unknown' };

/**
 * Runs the start-up steps after the sign-in, in the order of their dependencies. Also opens and
 * closes the navigation.
 */
export class GlobalFrameService {
  static readonly registeredName = 'GlobalFrameService';
  private readonly progress = inject(ProgressService);
  private readonly storage = inject(LocalStorage);
  private readonly sideNav = inject(SideNav);

  attachToController(controller: GlobalFrameController): void {
    const workflow = new Workflow<[GlobalFrameController]>('Start-up', startUpSteps);
    const startUp = workflow.dispatch([controller], { tags: ['load'], category: 'Global Frame' });
    const tellPage = () => pageVariables.get<{ resolve(): void }>('bootstrapComplete')?.resolve();
    startUp.then(tellPage, tellPage);
    this.progress.loading.registerActivity(activity, startUp).catch((reason) => {
      // A user without a company gets a page to request access to one instead.
      if (this.storage.get(unlinkedState)) return;
      const detail = reason instanceof Error ? { cause: reason } : { data: reason };
      criticalError.show(namedError('StartupError', 'Startup workflow failed.', detail));
    });
  }

  buildDelayedToggler(): () => void {
    let stopListening: (() => void) | undefined;
    return this.debounce(async () => {
      await this.sideNav.toggle();
      if (this.sideNav.isOpen()) Tracker.events.fire('Expand Left Navigation', trackedAs);
      stopListening?.();
      stopListening = this.sideNav.onClose(() =>
        Tracker.events.fire('Collapse Left Navigation', trackedAs),
      );
    }, toggleDelay);
  }

  debounce<A extends unknown[]>(
    func: (...args: A) => unknown,
    wait?: number,
  ): (...args: A) => void {
    return debounce(func, wait || defaultInterval);
  }
}
