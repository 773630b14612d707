import { pageVariables } from '@vandrel/framework/page';
import { isSwitchedOn } from '@vandrel/framework/switches';
import { Tracker } from '@vandrel/framework/tracking';

/** Adds the script of an external service. The build defines its URL and the allowed hosts. */
function loadScript(address: string | undefined): void {
  if (!address) return;
  try {
    const script = Object.assign(document.createElement('script'), { async: true, src: address });
    (document.querySelector('script') ?? document.head.lastElementChild!).before(script);
  } catch (error) {
    // The content security policy doesn't allow the script's host.
    Tracker.errors.log(error);
  }
}

const calls = ['initialize', 'identify', 'updateOptions', 'pageLoad'] as const;

/**
 * The interface of the product analytics script. Until it is loaded, calls are stored in a queue
 * that the script then processes.
 */
export type Agent = Record<(typeof calls)[number], (...args: unknown[]) => void> & {
  _q: unknown[][];
};

/** Prepares the product analytics script. Returns false if it is switched off. */
export function pendoStart(
  address: string | undefined = import.meta.env.VITE_ANALYTICS_AGENT,
): boolean {
  if (!isSwitchedOn('PENDO_TOGGLE')) return false;
  const agent: Partial<Agent> = pageVariables.get('pendo') ?? {};
  const queue: unknown[][] = [];
  agent._q = queue;
  for (const name of calls) {
    agent[name] ??= (...args) => {
      // The script needs this call first.
      if (name === 'initialize') queue.unshift([name, ...args]);
      else queue.push([name, ...args]);
    };
  }
  pageVariables.publish({ pendo: agent });
  loadScript(address);
  return true;
}

/** Loads guided tours of the portal from an external service. */
export class TourGuideService {
  static readonly registeredName = 'TourGuideService';
  loadTours(): void {
    loadScript(import.meta.env.VITE_TOUR_GUIDE);
  }
}
