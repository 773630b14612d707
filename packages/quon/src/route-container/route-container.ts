import { ancestors } from '@vandrel/zarnet/component-utils';
import { elementStyles } from '@vandrel/zarnet/element-styles';
import { isEqual, isPlainObject } from 'es-toolkit';
import { css, html, LitElement } from 'lit';
import { customElement, property } from 'lit/decorators.js';
import '../lazyload/lazyload';
import type { BackupRoute, Route } from '@vandrel/framework/route-utils';

const containers = new Set<QuonRouteContainer>();

/**
 * A region of the page in which a router shows one component at a time.
 *
 * @slot - other content of the region
 */
@customElement('quon-route-container')
export class QuonRouteContainer extends LitElement {
  static override styles = [
    elementStyles,
    css`
      :host {
        display: block;
      }
    `,
  ];

  /**
   * The name that routes use for this container. It must be unique in the whole portal, because
   * URLs contain it.
   */
  @property({ attribute: 'route-id' }) routeId = '';
  /**
   * Adds the route to the URL, so that links and the back button work. The URL then also contains
   * the context, so it must not hold secrets or pay data.
   */
  @property({ type: Boolean }) mirrored = false;

  /**
   * The component is a child element, not in the shadow root, so that the page's styles apply to
   * it.
   */
  private readonly lazyload = document.createElement('quon-lazyload');
  private shownRoute: BackupRoute = {};

  get route(): Route | undefined {
    const { component, context } = this.shownRoute;
    return component ? { target: this.routeId, component, context } : undefined;
  }

  /** Returns whether the route needs another component or context than the one that is shown. */
  changes({ component, context }: BackupRoute): boolean {
    if (component === undefined) return false;
    if (this.lazyload.hasFailed || component !== (this.shownRoute.component ?? null)) return true;
    if (isEqual(context, this.shownRoute.context)) return false;
    if (!this.mirrored) return true;
    // The URL contains only data. If that is the same, functions in the context don't matter.
    return JSON.stringify(context) !== JSON.stringify(this.shownRoute.context);
  }

  /** Rejects if the component must not be left, for example because of unsaved changes. */
  mayLeave(): Promise<void> {
    return this.lazyload.mayLeave();
  }

  /** Shows a component and passes it the context. `null` removes the current component. */
  async navigate(component?: string | null, context?: unknown): Promise<void> {
    if (component && this.lazyload.parentNode !== this) this.append(this.lazyload);
    if (!this.changes({ component, context })) return;
    this.shownRoute = { component, context };
    await this.lazyload.show(component ?? '', component ? [context] : []);
  }

  /**
   * Adds the current component's arguments to `args` where they are missing. Changes `args` in
   * place.
   */
  async mergeInArgs(args: Record<string, unknown>): Promise<void> {
    addMissingArgs(args, this.shownRoute.context);
  }

  override connectedCallback(): void {
    super.connectedCallback();
    containers.add(this);
  }

  override disconnectedCallback(): void {
    super.disconnectedCallback();
    containers.delete(this);
  }

  protected override render() {
    return html`<slot></slot>`;
  }
}

/** Objects are merged member by member. Other values, such as lists, are kept as they are. */
function addMissingArgs(args: unknown, former: unknown) {
  if (!isPlainObject(args) || !isPlainObject(former)) return;
  for (const [name, value] of Object.entries(former)) {
    // Contexts can come from URLs, where an attacker could use this name.
    if (name === '__proto__') continue;
    if (Object.hasOwn(args, name)) addMissingArgs(args[name], value);
    else args[name] = value;
  }
}

/** Returns the containers directly below a router or another container. */
export const routeContainersIn = (parent: Element): QuonRouteContainer[] =>
  [...containers].filter((container) => {
    const [, ...outerElements] = ancestors(container);
    const closest = outerElements.find((element) =>
      element.matches('quon-router, quon-route-container'),
    );
    return closest === parent;
  });

declare global {
  interface HTMLElementTagNameMap {
    'quon-route-container': QuonRouteContainer;
  }
}
