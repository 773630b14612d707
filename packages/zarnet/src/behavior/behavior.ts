import { LitElement } from 'lit';
import { property } from 'lit/decorators.js';
import { boxlessStyles } from '../element-styles/element-styles';
import { getTriggerAndTarget } from '../strategy-utils/strategy-utils';

/**
 * An element that gives a control a behaviour: the control whose id is in `for`, else the one it stands in.
 * It draws no box of its own and follows every change of its trigger and target.
 */
export abstract class BehaviorElement extends LitElement {
  static override styles = boxlessStyles;

  /** Reflected, since the attribute is what is watched. */
  @property({ reflect: true }) for?: string;
  private bound?: AbortController;

  /** Attaches the behaviour. Listeners take the signal, which ends them when the pair changes or the element goes. */
  protected abstract bind(trigger: HTMLElement, target: HTMLElement, signal: AbortSignal): void;

  /** Override to undo what no signal ends. */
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
