import { error as coreError } from '@vandrel/core/errors';
import { latestCallGuard, OVERTAKEN } from '@vandrel/core/latest-call-guard';
import { HostedComponent } from '@vandrel/framework/hosted-component';
import { Tracker } from '@vandrel/framework/tracking';
import { announce } from '@vandrel/zarnet/announcer';
import '@vandrel/zarnet/busy-indicator';
import '@vandrel/zarnet/button';
import { elementStyles } from '@vandrel/zarnet/element-styles';
import { ElementTexts, getLocale } from '@vandrel/zarnet/locale-utils';
import { isEqual } from 'es-toolkit';
import { css, html, LitElement, type PropertyValues } from 'lit';
import { customElement, property, state } from 'lit/decorators.js';
import '../error/error';
import '../retry-behavior/retry-behavior';

const texts = {
  en: { messages: { loading: 'loading…', complete: 'load complete' } },
  es: { messages: { loading: 'cargando…', complete: 'carga completa' } },
};

/** How often a screen reader announces that a component is still loading, in milliseconds. */
export const LONG_LOAD_INTERVAL = 30_000;

/**
 * Shows a component that is loaded on demand. It requests the component with a bubbling `lazyload`
 * event. Before it replaces the component, it asks whether the component can be left.
 */
@customElement('quon-lazyload')
export class QuonLazyload extends LitElement {
  static override styles = [
    elementStyles,
    css`
      :host {
        display: inline;
      }

      zrt-busy-indicator[busy] {
        display: flex;
        justify-content: center;
        padding: var(--zrt-space-24);
        color: var(--zrt-brand);
      }

      [aria-disabled='true'] {
        opacity: 0.5;
      }
    `,
  ];

  /** The id of the component. If it is empty, nothing is shown. */
  @property() component = '';
  /** The arguments for the component's `load`. It is loaded again when they change. */
  @property({ attribute: false }) args: readonly unknown[] = [];

  @state() private busy = false;
  @state() private error?: unknown;
  private readonly texts = new ElementTexts(this, texts);
  private readonly loads = latestCallGuard();
  private hosted?: HostedComponent;
  /**
   * The component and arguments that are shown now. The properties may already have newer values.
   */
  private shownComponent: { component: string; args: readonly unknown[] } = {
    component: '',
    args: [],
  };

  get hasFailed(): boolean {
    return this.error !== undefined;
  }

  /** Rejects if the component must not be left, for example because of unsaved changes. */
  mayLeave(): Promise<void> {
    return this.hosted?.mayLeave() ?? Promise.resolve();
  }

  /**
   * Shows a component without asking the current one. Resolves when the component is loaded. Errors
   * are also shown on the page.
   */
  async show(component: string, args: readonly unknown[] = []): Promise<void> {
    this.component = component;
    this.args = args;
    this.shownComponent = { component, args };
    this.error = undefined;
    this.busy = component !== '';
    const reminder = setInterval(
      () => announce(this.texts.current.messages.loading, getLocale(this)),
      LONG_LOAD_INTERVAL,
    );
    try {
      const outcome = await this.loads.take(this.load(component, args));
      if (outcome !== OVERTAKEN) this.busy = false;
    } catch (error) {
      this.error = error || coreError('The component has failed to load.');
      this.busy = false;
      // Removes the failed component. A retry creates a new one.
      void this.removeHosted();
      throw error;
    } finally {
      clearInterval(reminder);
    }
  }

  override connectedCallback(): void {
    super.connectedCallback();
    if (this.hasUpdated && !this.hosted) this.showAgain();
  }

  override disconnectedCallback(): void {
    super.disconnectedCallback();
    queueMicrotask(() => {
      // The element may only have been moved within the page.
      if (!this.isConnected) void this.removeHosted();
    });
  }

  protected override updated(changed: PropertyValues<this>): void {
    if (!changed.has('component') && !changed.has('args')) return;
    const { component, args } = this;
    if (!isEqual({ component, args }, this.shownComponent)) void this.showChanged();
  }

  protected override render() {
    const { loading, complete } = this.texts.current.messages;
    return html`
      <zrt-busy-indicator ?busy=${this.busy}><span slot="busy">${loading}</span><span slot="done">${complete}</span></zrt-busy-indicator>
      <quon-error .error=${this.error}>
        <zrt-button slot="retry" data-variant="primary">
          <quon-retry-behavior @quonEventRetry=${this.retry}></quon-retry-behavior>
        </zrt-button>
        <div aria-disabled=${this.busy}><slot></slot></div>
      </quon-error>
    `;
  }

  /** Shows the new component, unless the user stays with the current one. */
  private async showChanged() {
    try {
      await this.mayLeave();
    } catch {
      this.component = this.shownComponent.component;
      this.args = this.shownComponent.args;
      return;
    }
    this.shownComponent = { component: this.component, args: this.args };
    this.showAgain();
  }

  private retry(event: Event) {
    // Stops the event, because a view around this element would handle it as its own retry.
    event.stopPropagation();
    this.showAgain();
  }

  private showAgain() {
    const { component, args } = this.shownComponent;
    this.show(component, args).catch((error) => Tracker.errors.log(error));
  }

  private async load(component: string, args: readonly unknown[]) {
    if (this.hosted?.id !== component) await this.removeHosted();
    // Stops if another component was requested meanwhile, or if the element was removed. It loads
    // when the element is added again.
    const isRemoved = this.hasUpdated && !this.isConnected;
    if (this.shownComponent.component !== component || isRemoved) return;
    if (component) this.hosted ??= new HostedComponent(this, component);
    await this.hosted?.load(...args);
  }

  private async removeHosted() {
    const { hosted } = this;
    this.hosted = undefined;
    try {
      await hosted?.unload();
    } catch (error) {
      // The component is removed even if `unload` fails.
      Tracker.errors.log(error);
    }
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'quon-lazyload': QuonLazyload;
  }
}
