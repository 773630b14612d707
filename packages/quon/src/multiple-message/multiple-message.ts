import { elementStyles } from '@vandrel/zarnet/element-styles';
import { glyph } from '@vandrel/zarnet/glyphs';
import { ElementTexts } from '@vandrel/zarnet/locale-utils';
import { css, html, LitElement } from 'lit';
import { customElement, property } from 'lit/decorators.js';
import { NotificationIcon } from '../glyphs/glyphs';
import { cardStyles } from '../shared-styles/shared-styles';
import { openByDefaultProperty } from './open-by-default-property';

const texts = {
  en: { notifications: 'Notifications' },
  es: { notifications: 'Notificaciones' },
};

/**
 * A frame around the messages of a page. The page shows one message at a time, and a pager shows
 * the next. The summary opens and closes the frame.
 *
 * @attr open - false hides the messages and the pager
 * @slot - the messages
 * @slot bottom-start - a pager
 * @slot bottom-end - the summary, and buttons
 * @csspart svg - the glyph beside the title
 */
@customElement('quon-multiple-message')
export class QuonMultipleMessage extends LitElement {
  static override styles = [
    elementStyles,
    cardStyles,
    css`
      :host {
        display: flex;
        flex-wrap: wrap;
        align-items: center;
      }

      .title,
      .bottom {
        display: flex;
        flex-wrap: wrap;
        align-items: center;
        gap: var(--zrt-space-8) var(--zrt-space-12);
        padding: var(--zrt-space-12) var(--zrt-space-16);
      }

      .title {
        flex: 1;
        gap: var(--zrt-space-8);
        font-weight: 600;
      }

      .messages,
      .messages:not([hidden]) + .bottom {
        flex: 0 0 100%;
      }

      .messages {
        padding-inline: var(--zrt-space-16);
      }

      .messages[hidden],
      slot[hidden] {
        display: none;
      }

      .bottom ::slotted([slot='bottom-end']) {
        margin-inline-start: auto;
      }

      .bottom ::slotted([slot='bottom-end'] ~ [slot='bottom-end']) {
        margin-inline-start: 0;
      }
    `,
  ];

  @property(openByDefaultProperty) open = true;

  private readonly texts = new ElementTexts(this, texts);

  constructor() {
    super();
    this.addEventListener('quonEventMultipleMessageSummaryToggle', (event) => {
      this.open = event.detail.open;
    });
  }

  protected override render() {
    return html`
      <div class="title">${glyph(NotificationIcon)} ${this.texts.current.notifications}</div>
      <div class="messages" ?hidden=${!this.open}><slot></slot></div>
      <div class="bottom">
        <slot name="bottom-start" ?hidden=${!this.open}></slot>
        <slot name="bottom-end"></slot>
      </div>
    `;
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'quon-multiple-message': QuonMultipleMessage;
  }
}
