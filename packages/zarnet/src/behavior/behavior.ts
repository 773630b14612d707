import { LitElement } from 'lit';
import { property } from 'lit/decorators.js';
import { boxlessStyles } from '../element-styles/element-styles';
import { getTriggerAndTarget } from '../strategy-utils/strategy-utils';

/**
 * The base class of elements that add a behaviour to a control. The control is the one with the id
 * in `for`, or else the one that contains the element. The element itself is invisible, and it
 * reacts when its trigger or target changes.
 */
export abstract class BehaviorElement extends LitElement {
  static override styles = boxlessStyles;

  /** Reflected to the attribute, because changes of the attribute are observed. */
  @property({ reflect: true }) for?: string;
  private bound?: AbortController;

  /**
   * Adds the behaviour. Pass `signal` to all listeners: it removes them when the trigger or target
   * changes, or when the element is removed.
   */
  protected abstract bind(trigger: HTMLElement, target: HTMLElement, signal: AbortSignal): void;

  /** Override it to undo changes that `signal` doesn't undo. */
  protected unbind(): void {
    this.bound?.abort();
    this.bound = undefined;
  }

  override connectedCallback(): void {
    super.connectedCallback();
    getTriggerAndTarget(this, (trigger, target) => {
      this.unbind();
      this.bound = new AbortController();
      this.bind(trigger, target, this.bound.signal);
    });
  }

  override disconnectedCallback(): void {
    super.disconnectedCallback();
    this.unbind();
  }
}
