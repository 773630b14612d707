import { namedError, TimeoutError, withTimeout } from '../errors/errors';
import { requireConsent } from '../forms/forms';
import type { GlobalState, StateChange } from '../global-state/types';
import type { ComponentLifecycle } from '../manifests/manifests';
import { tracked } from '../tracking/tracking';

export type HostedElement = HTMLElement & ComponentLifecycle;

/** What the `lazyload` event carries: whoever answers cancels the event at once and settles it later. */
export interface LazyloadDetail {
  component: string;
  resolve(element: HostedElement): void;
  reject(error: unknown): void;
}

const pollPeriod = 50;
const loadLimit = 30_000;

/**
 * Runs one component micro-application in an element of the page, its host. It knows none of them: it asks the page with a
 * bubbling `lazyload` event and drives the element that it is given.
 */
export class HostedComponent {
  private readonly attaching: Promise<boolean>;
  private element?: HostedElement;
  private hasEnded = false;

  constructor(
    host: HTMLElement,
    readonly id: string,
  ) {
    this.attaching = ask(host, id).then((element) => {
      if (this.hasEnded) return false;
      element.classList.add('quon-container-context');
      host.append(element);
      this.element = element;
      return true;
    });
    this.attaching.catch(() => undefined);
  }

  /** True once the element is on the page, false when it came too late; rejects when it cannot be had. */
  attached(): Promise<boolean> {
    return this.attaching;
  }

  /** The arguments reach the micro-application as they are. Resolves once its view is on the page. */
  async load(...args: unknown[]): Promise<void> {
    await this.attaching;
    await this.element?.load?.(...args);
  }

  /** Rejects when the user stays. What is not there yet may be left. */
  mayLeave(): Promise<void> {
    return requireConsent(() => this.element?.beforeunload?.());
  }

  /** It goes, whatever it makes of that. */
  async unload(): Promise<void> {
    const { element } = this;
    this.hasEnded = true;
    this.element = undefined;
    await tracked(() => element?.unload?.());
    element?.remove();
  }
}

/** The global state as hosted drawers and panels take it: they are written for a change, and for the state itself. */
export const asChange = (state: GlobalState): GlobalState & StateChange => ({ ...state, current: state, proposed: state });

/** The host may stand in the page only a moment after it was told to ask. */
async function ask(host: HTMLElement, component: string): Promise<HostedElement> {
  let poll: ReturnType<typeof setInterval> | undefined;
  const asked = new Promise<HostedElement>((resolve, reject) => {
    const attempt = () => {
      if (!host.isConnected) return;
      clearInterval(poll);
      const detail: LazyloadDetail = { component, resolve, reject };
      const answered = !host.dispatchEvent(new CustomEvent('lazyload', { bubbles: true, composed: true, cancelable: true, detail }));
      if (!answered) reject(namedError('LazyLoadError', 'Lazyload event handler not found.', { component }));
    };
    poll = setInterval(attempt, pollPeriod);
    attempt();
  });
  try {
    return await withTimeout(asked, loadLimit, new TimeoutError('Component never attached to DOM.', { component }));
  } finally {
    clearInterval(poll);
  }
}
