import { fill } from '@vandrel/core/fill';
import '@vandrel/zarnet/button';
import {
  activeElement,
  counter,
  focusableWithin,
  setDefaultAttribute,
  setFocus,
} from '@vandrel/zarnet/component-utils';
import '@vandrel/zarnet/dismiss-behavior';
import { elementStyles } from '@vandrel/zarnet/element-styles';
import '@vandrel/zarnet/file';
import type { FileNotification } from '@vandrel/zarnet/file-picker';
import { getSupportedExtensions } from '@vandrel/zarnet/file-types';
import { ElementTexts } from '@vandrel/zarnet/locale-utils';
import { html, LitElement, nothing } from 'lit';
import { customElement, property } from 'lit/decorators.js';
import '../notification-inline/notification-inline';
import { fileListStyles } from './file-list.styles';

const texts = {
  en: { remove: 'Remove @', view: 'View' },
  es: { remove: 'Quitar @', view: 'Ver' },
};

/** A file from `zrt-file-picker`, or any object with the same members. */
export interface FileRecord {
  name: string;
  type: string;
  /** Messages about the file. One with the severity "error" marks the file as invalid. */
  notifications?: readonly FileNotification[];
  url?: string;
}

const nextId = counter();

/**
 * A list of files with the messages about each. The page passes records, or draws `zrt-file`
 * elements itself.
 *
 * @slot picker - a file picker, above the files
 * @slot - the files, as `zrt-file` elements
 * @csspart file - the row of a record
 * @csspart invalid - the same while the file has an error
 * @csspart notification-inline - a notice about a file
 * @csspart notification - its frame
 * @csspart svg - its glyph
 * @csspart link - shows the file
 * @csspart button - removes the file
 * @csspart focusable - row, link and button
 */
@customElement('quon-file-list')
export class QuonFileList extends LitElement {
  static override styles = [elementStyles, fileListStyles];

  @property({ attribute: false }) files: readonly FileRecord[] = [];
  /** Removes a file from the list. Without it, there is no remove button. */
  @property({ attribute: false }) removeFile?: (file: any) => unknown;

  private readonly texts = new ElementTexts(this, texts);
  private readonly ids = new WeakMap<FileRecord, string>();
  private removed?: { file: FileRecord; position: number };

  protected override updated(): void {
    if (!this.removed || this.files.includes(this.removed.file)) return;
    // Moves the focus to the next row, because the focused button was removed.
    const rows = [...this.renderRoot.querySelectorAll('zrt-file')];
    const nextRow = rows[this.removed.position] ?? rows.at(-1);
    this.removed = undefined;
    const [next] = focusableWithin(nextRow ?? this);
    if (next && !activeElement()) setFocus(next);
  }

  protected override render() {
    return html`
      <slot name="picker"></slot>
      <div class="files" role="list">${this.files.map((file) => this.row(file, this.idOf(file)))}<slot @slotchange=${this.markItems}></slot></div>
    `;
  }

  private row(file: FileRecord, id: string) {
    const { name, type, notifications = [], url } = file;
    const isInvalid = notifications.some(({ severity }) => severity === 'error');
    return html`
      <zrt-file
        id=${id}
        role="listitem"
        part="focusable file ${isInvalid ? 'invalid' : ''}"
        aria-invalid=${isInvalid}
        icon=${getSupportedExtensions(type)[0] ?? 'blank'}
      >
        <span slot="caption">${name}</span>
        ${notifications.length > 0 ? html`<div slot="error" class="notices">${notifications.map(notice)}</div>` : nothing}
        <div slot="end" class="actions">
          ${isWebAddress(url) ? this.link(url, name) : nothing} ${this.removeFile ? this.button(file, id) : nothing}
        </div>
      </zrt-file>
    `;
  }

  private link(url: string, name: string) {
    return html`
      <a part="link focusable" href=${url} target="_blank" rel="noopener noreferrer"
        >${this.texts.current.view}<span class="sr-only"> ${name}</span></a
      >
    `;
  }

  private button(file: FileRecord, id: string) {
    const dismiss = (event: Event) => {
      event.stopPropagation();
      // Keeps the row until the page has removed the file from `files`.
      event.preventDefault();
      this.removed = { file, position: this.files.indexOf(file) };
      this.removeFile?.(file);
    };
    return html`
      <zrt-button part="button focusable" data-variant="compact-nobg" aria-controls=${id}>
        <zrt-dismiss-behavior aria-label=${fill(this.texts.current.remove, file.name)} @zrtEventDismiss=${dismiss}></zrt-dismiss-behavior>
      </zrt-button>
    `;
  }

  private idOf(file: FileRecord) {
    const id = this.ids.get(file) ?? `zrt-file-${nextId()}`;
    this.ids.set(file, id);
    return id;
  }

  private markItems({ target }: Event) {
    for (const element of (target as HTMLSlotElement).assignedElements())
      setDefaultAttribute(element, 'role', 'listitem');
  }
}

function notice({ severity, caption, message }: FileNotification) {
  return html`
    <quon-notification-inline
      role="alert"
      part="notification-inline"
      exportparts="svg, notification"
      data-variant=${severity === 'error' ? 'danger' : severity}
    >
      <span slot="caption">${caption}</span>${message}
    </quon-notification-inline>
  `;
}

/**
 * Allows only web links. The URL may come from outside, and a `javascript:` link would run as a
 * script of the page.
 */
const isWebAddress = (url = ''): url is string =>
  url !== '' &&
  URL.canParse(url, location.href) &&
  /^(https?|blob):$/.test(new URL(url, location.href).protocol);

declare global {
  interface HTMLElementTagNameMap {
    'quon-file-list': QuonFileList;
  }
}
