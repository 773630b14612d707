/*
 * Lets the user pick files and lists them with their problems. The picker's change event carries
 * the files, and the handler renders them into the element right after the picker, replacing what
 * it rendered there before. The icon is the part of the name after the last dot: "logo.png" gives
 * "png", and a name without a dot gives the whole name.
 */
import '@vandrel/zarnet/file';
import '@vandrel/zarnet/file-picker';
import { html, render } from 'lit';
import type { Page } from '../page';

/** Shows the picked files below the picker, as a page has to do it itself. */
const show = ({ currentTarget, detail }: HTMLElementEventMap['zrtEventFilePickerFileChange']) =>
  render(
    detail.files.map(
      ({ name, notifications }) => html`
        <zrt-file icon=${name.split('.').at(-1)!} aria-invalid=${notifications.length > 0}>
          <span slot="caption">${name}</span>
          ${notifications.map(({ caption, message }) => html`<p slot="error" role="alert">${caption}. ${message}</p>`)}
        </zrt-file>
      `,
    ),
    (currentTarget as HTMLElement).nextElementSibling as HTMLElement,
  );

/**
 * Each empty div has to stay directly after its picker, as the handler finds it by position.
 */
export const page: Page = {
  states: {
    'One file': () => html`
      <zrt-file-picker class="zrt-flex" max-each-size="5" @zrtEventFilePickerFileChange=${show}>
        <input type="file" aria-label="Company logo" accept="image/png,image/jpeg" />
      </zrt-file-picker>
      <div style="width: 100%; display: grid; gap: 8px"></div>
    `,
    'Several files': () => html`
      <zrt-file-picker class="zrt-flex" max-count="3" max-each-size="5" max-total-size="8" @zrtEventFilePickerFileChange=${show}>
        <input type="file" multiple aria-label="Documents" />
      </zrt-file-picker>
      <div style="width: 100%; display: grid; gap: 8px"></div>
    `,
    // Needs neither a handler nor a div, as nothing can be picked.
    Disabled: () =>
      html`<zrt-file-picker class="zrt-flex"><input type="file" disabled aria-label="Documents" /></zrt-file-picker>`,
  },
};
