import { pageVariables } from '@vandrel/framework/page';
import { isSwitchedOn } from '@vandrel/framework/switches';
import { Tracker } from '@vandrel/framework/tracking';

/** Scripts of outside services come when the page is ready for them. Their addresses are settings of the build, like their hosts. */
function loadScript(address: string | undefined): void {
  if (!address) return;
  try {
    const script = Object.assign(document.createElement('script'), { async: true, src: address });
    (document.querySelector('script') ?? document.head.lastElementChild!).before(script);
  } catch (error) {
    // Its host is not admitted.
    Tracker.errors.log(error);
  }
}

const calls = ['initialize', 'identify', 'updateOptions', 'pageLoad'] as const;

/** The product-analytics agent as the page knows it before it has come: it takes over the calls that have been queued. */
export type Agent = Record<(typeof calls)[number], (...args: unknown[]) => void> & { _q: unknown[][] };

/** Whether there is an agent to talk to. */
export function pendoStart(address: string | undefined = import.meta.env.VITE_ANALYTICS_AGENT): boolean {
  if (!isSwitchedOn('PENDO_TOGGLE')) return false;
  const agent: Partial<Agent> = pageVariables.get('pendo') ?? {};
  const queue: unknown[][] = [];
  agent._q = queue;
  for (const name of calls) {
    agent[name] ??= (...args) => void queue[name === 'initialize' ? 'unshift' : 'push']([name, ...args]);
  }
  pageVariables.publish({ pendo: agent });
  loadScript(address);
  return true;
}

/** Tours through the portal, which an outside service keeps and shows. */
export class TourGuideService {
  static readonly registeredName = 'TourGuideService';
  loadTours(): void {
    loadScript(import.meta.env.VITE_TOUR_GUIDE);
  }
}
