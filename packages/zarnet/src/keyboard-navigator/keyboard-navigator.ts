import { html } from 'lit';
import { customElement } from 'lit/decorators.js';
import { KeyboardBehavior } from '../keyboard-behavior/keyboard-behavior';
import '../keyboard-navigation/keyboard-navigation';
import '../keyboard-roving-tabindex/keyboard-roving-tabindex';
import '../keyboard-typeahead/keyboard-typeahead';

/** Combines three behaviours for lists: arrow keys, a single tab stop, and search by typing. */
@customElement('zrt-keyboard-navigator')
export class ZrtKeyboardNavigator extends KeyboardBehavior {
  protected override listen(): void {}

  protected override render() {
    return html`
      <zrt-keyboard-navigation selector=${this.selector}></zrt-keyboard-navigation>
      <zrt-keyboard-roving-tabindex selector=${this.selector}></zrt-keyboard-roving-tabindex>
      <zrt-keyboard-typeahead selector=${this.selector}></zrt-keyboard-typeahead>
    `;
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-keyboard-navigator': ZrtKeyboardNavigator;
  }
}
