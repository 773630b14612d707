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
 * @slot - what stands there besides the component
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

  /** The name under which routes reach it. Addresses hold it, so it is the only one of its name in the portal. */
  @property({ attribute: 'route-id' }) routeId = '';
  /**
   * Its route stands in the address: the back button returns to it, and a link leads to it. So does its context, which then is
   * no place for secrets or figures.
   */
  @property({ type: Boolean }) mirrored = false;

  /** In the page's own tree, where the page's styles reach the component. */
  private readonly place = document.createElement('quon-lazyload');
  private shown: BackupRoute = {};

  /** What it shows, as a route; nothing while it is empty. */
  get route(): Route | undefined {
    const { component, context } = this.shown;
    return component ? { target: this.routeId, component, context } : undefined;
  }

  /** Whether the route asks for anything but what is there. */
  changes({ component, context }: BackupRoute): boolean {
    if (component === undefined) return false;
    if (this.place.hasFailed || component !== (this.shown.component ?? null)) return true;
    // The address holds only what is data: callbacks in the context are none the worse for it.
    const isSame = this.mirrored && JSON.stringify(context) === JSON.stringify(this.shown.context);
    return !isSame && !isEqual(context, this.shown.context);
  }

  /** Rejects when the component would rather stay. */
  mayLeave(): Promise<void> {
    return this.place.mayLeave();
  }

  /** Shows the component, loaded with the context; null takes away what is there. */
  async navigate(component?: string | null, context?: unknown): Promise<void> {
    if (component && this.place.parentNode !== this) this.append(this.place);
    if (!this.changes({ component, context })) return;
    this.shown = { component, context };
    await this.place.show(component ?? '', component ? [context] : []);
  }

  /** Completes new arguments, in place, by those that the component has now. */
  async mergeInArgs(args: Record<string, unknown>): Promise<void> {
    complete(args, this.shown.context);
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

/** Records are completed, anything else stands for itself: half of an old list would help nobody. */
function complete(args: unknown, former: unknown) {
  if (!isPlainObject(args) || !isPlainObject(former)) return;
  for (const [name, value] of Object.entries(former)) {
    // Contexts come from addresses too, where somebody may have written this name.
    if (name === '__proto__') continue;
    if (Object.hasOwn(args, name)) complete(args[name], value);
    else args[name] = value;
  }
}

/** The containers right below a router or another container. */
export const routeContainersIn = (parent: Element): QuonRouteContainer[] =>
  [...containers].filter((container) => {
    const [, ...around] = ancestors(container);
    return around.find((element) => element.matches('quon-router, quon-route-container')) === parent;
  });

declare global {
  interface HTMLElementTagNameMap {
    'quon-route-container': QuonRouteContainer;
  }
}
