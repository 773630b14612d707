import { isQuiet } from '@vandrel/framework/errors';
import { parseRoute } from '@vandrel/framework/route-utils';
import { Tracker } from '@vandrel/framework/tracking';
import { BehaviorElement } from '@vandrel/zarnet/behavior';
import { disabled } from '@vandrel/zarnet/component-utils';
import { emit } from '@vandrel/zarnet/runtime';
import { html } from 'lit';
import { customElement, property } from 'lit/decorators.js';
import type { NavigateDetail } from '../router/router';

/**
 * Makes the surrounding button show a component in another part of the page. The router handles the
 * event.
 *
 * @fires navigate - the button was pressed; detail: the route, with resolve and reject
 * @slot - the label of the button
 */
@customElement('quon-navigate-behavior')
export class QuonNavigateBehavior extends BehaviorElement {
  /**
   * The container and the component to show in it: `main:payroll.summary`, or with a context as
   * JSON `main:payroll.summary:{"id":7}`.
   */
  @property() route = '';

  protected override bind(trigger: HTMLElement, _target: HTMLElement, signal: AbortSignal): void {
    const press = (event: Event) => {
      if (disabled(trigger)) return;
      // If the button is a link, the browser would open its URL.
      event.preventDefault();
      // Doesn't log an error if the user chose to stay. If the component can't be loaded, its
      // container shows that.
      const reject = (reason: unknown) => {
        if (!isQuiet(reason)) Tracker.errors.log(reason);
      };
      const detail: NavigateDetail = {
        ...parseRoute(this.route),
        resolve: () => undefined,
        reject,
      };
      emit(this, 'navigate', detail);
    };
    trigger.addEventListener('click', press, { signal });
  }

  protected override render() {
    return html`<slot></slot>`;
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'quon-navigate-behavior': QuonNavigateBehavior;
  }
}
