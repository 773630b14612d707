import { namedError, TimeoutError, withTimeout } from '../errors/errors';
import { requireConsent } from '../forms/forms';
import type { GlobalState, StateChange } from '../global-state/types';
import type { ComponentLifecycle } from '../manifests/manifests';
import { tracked } from '../tracking/tracking';

export type HostedElement = HTMLElement & ComponentLifecycle;

/**
 * The detail of the event `lazyload`. The handler cancels the event at once, and calls `resolve` or
 * `reject` later.
 */
export interface LazyloadDetail {
  component: string;
  resolve(element: HostedElement): void;
  reject(error: unknown): void;
}

const pollPeriod = 50;
const loadLimit = 30_000;

/**
 * Runs one component micro-application inside an element of the page, its host. This class doesn't
 * know the components. It requests one from the page with a bubbling `lazyload` event, and controls
 * the element that it gets.
 */
export class HostedComponent {
  private readonly attaching: Promise<boolean>;
  private element?: HostedElement;
  private hasEnded = false;

  constructor(
    host: HTMLElement,
    readonly id: string,
  ) {
    this.attaching = requestElement(host, id).then((element) => {
      if (this.hasEnded) return false;
      element.classList.add('quon-container-context');
      host.append(element);
      this.element = element;
      return true;
    });
    this.attaching.catch(() => undefined);
  }

  /**
   * Resolves with true when the element is on the page, and with false if it came after `unload`.
   * Rejects if the component can't be loaded.
   */
  attached(): Promise<boolean> {
    return this.attaching;
  }

  /**
   * Passes the arguments to the micro-application unchanged. Resolves when its view is on the page.
   */
  async load(...args: unknown[]): Promise<void> {
    await this.attaching;
    await this.element?.load?.(...args);
  }

  /** Rejects if the user stays. A component that isn't loaded yet can always be left. */
  mayLeave(): Promise<void> {
    return requireConsent(() => this.element?.beforeunload?.());
  }

  /** Removes the component, even if its own `unload` fails. */
  async unload(): Promise<void> {
    const { element } = this;
    this.hasEnded = true;
    this.element = undefined;
    await tracked(() => element?.unload?.());
    element?.remove();
  }
}

/**
 * Returns the global state in the form that hosted drawers and panels expect. Some of them read a
 * change, others the state itself.
 */
export const asChange = (state: GlobalState): GlobalState & StateChange => ({
  ...state,
  current: state,
  proposed: state,
});

/** Requests the component once the host is on the page. This may be a moment after the call. */
async function requestElement(host: HTMLElement, component: string): Promise<HostedElement> {
  let poll: ReturnType<typeof setInterval> | undefined;
  const elementRequest = new Promise<HostedElement>((resolve, reject) => {
    const attempt = () => {
      if (!host.isConnected) return;
      clearInterval(poll);
      const detail: LazyloadDetail = { component, resolve, reject };
      const answered = !host.dispatchEvent(
        new CustomEvent('lazyload', { bubbles: true, composed: true, cancelable: true, detail }),
      );
      if (!answered)
        reject(namedError('LazyLoadError', 'Lazyload event handler not found.', { component }));
    };
    poll = setInterval(attempt, pollPeriod);
    attempt();
  });
  try {
    return await withTimeout(
      elementRequest,
      loadLimit,
      new TimeoutError('Component never attached to DOM.', { component }),
    );
  } finally {
    clearInterval(poll);
  }
}
