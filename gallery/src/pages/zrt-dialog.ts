/*
 * Pairs a button with a dialog that opens on its click, in several variants and with three kinds
 * of content. Opening finds the dialog by position, as the element right after the button, and
 * closing finds it by walking up from the clicked button. The contents therefore need no ids and
 * can be reused in several dialogs.
 */
import '@vandrel/zarnet/button';
import '@vandrel/zarnet/dialog';
import '@vandrel/zarnet/input-container';
import { html, type TemplateResult } from 'lit';
import type { Page } from '../page';

/**
 * Reads currentTarget, the button that has the listener, because target could be an element inside
 * it.
 */
const open = ({ currentTarget }: Event) => {
  // The cast also hides a null: an element put between the button and the dialog, or no dialog at
  // all, breaks this lookup.
  const dialog = (currentTarget as Element)
    .nextElementSibling as HTMLElementTagNameMap['zrt-dialog'];
  dialog.open = true;
};
/**
 * Works only for buttons inside a dialog; elsewhere closest returns null and the call throws.
 */
const close = ({ currentTarget }: Event) =>
  (currentTarget as Element).closest('zrt-dialog')!.close();

const confirmation = html`
  <div class="zrt-container-content">
    <h3>Remove this address?</h3>
    <p data-description>Pay stubs will go to the company’s address from December 20 on.</p>
  </div>
  <div class="zrt-container-footer">
    <zrt-button data-variant="tertiary" @click=${close}>Cancel</zrt-button>
    <zrt-button data-variant="primary" data-destructive @click=${close}>Remove</zrt-button>
  </div>
`;

/**
 * Has no click handlers, unlike the confirmation: both buttons submit the form, whose method is
 * dialog, and they differ in their value, cancel or rename.
 */
const form = html`
  <form method="dialog">
    <div class="zrt-container-content zrt-layout-flexbox zrt-vertical">
      <h3>Rename the report</h3>
      <zrt-input-container>
        <label slot="label" for="gallery-name">Name</label><input id="gallery-name" value="Payroll register" />
      </zrt-input-container>
    </div>
    <div class="zrt-container-footer">
      <zrt-button type="submit" data-variant="tertiary" value="cancel">Cancel</zrt-button>
      <zrt-button type="submit" data-variant="primary" value="rename">Rename</zrt-button>
    </div>
  </form>
`;

/**
 * The tabindex lets the keyboard focus the text, so that its 30 paragraphs can be scrolled without
 * a mouse.
 */
const long = html`
  <div class="zrt-container-content" tabindex="0">
    <h3>Terms of use</h3>
    ${Array.from({ length: 30 }, (_, index) => html`<p>${index + 1}. Every payroll that is submitted by 5:00 pm is paid on its check date.</p>`)}
  </div>
  <div class="zrt-container-footer"><zrt-button data-variant="primary" @click=${close}>Continue</zrt-button></div>
`;

/**
 * Returns a function, so the markup is built when the state is rendered. The dialog has to stay
 * directly after the button for open to find it. An empty variant still writes the attribute, as
 * data-variant="".
 */
const state = (variant: string, content: TemplateResult) => () =>
  html`
  <zrt-button @click=${open}>Open</zrt-button>
  <zrt-dialog modal class="zrt-container" data-variant=${variant}>${content}</zrt-dialog>
`;

export const page: Page = {
  states: {
    Neutral: state('', confirmation),
    Info: state('info', confirmation),
    Warning: state('warning', confirmation),
    Danger: state('danger', confirmation),
    'A form': state('', form),
    'A long text': state('', long),
    'Not modal': () => html`
      <zrt-button @click=${open}>Open</zrt-button>
      <zrt-dialog class="zrt-container">${confirmation}</zrt-dialog>
    `,
  },
};
