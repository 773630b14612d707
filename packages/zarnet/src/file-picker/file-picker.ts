import { partition } from 'es-toolkit';
import { html, LitElement, nothing } from 'lit';
import { customElement, property, state } from 'lit/decorators.js';
import { elementStyles } from '../element-styles/element-styles';
import { glyph, lineDrawing } from '../glyphs/glyphs';
import { ElementTexts, getLocale } from '../locale-utils/locale-utils';
import { emit } from '../runtime/runtime';
import { filePickerStyles } from './file-picker.styles';
import { type ProcessedFile, readPickedFiles } from './process';
import { texts } from './texts';

export type { FileNotification } from './process';

/** Phones don't support dragging files into the browser. */
const dragDropSupported =
  'draggable' in HTMLElement.prototype &&
  !/Mobile|Android|Slick\/|Kindle|BlackBerry|Opera Mini|Opera Mobi/i.test(navigator.userAgent);

const AttachmentGlyph = lineDrawing(
  '<path transform="scale(.8333)" stroke-width="1.8" d="m16 6-8.414 8.586a2 2 0 0 0 2.829 2.829l8.414-8.586a4 4 0 1 0-5.657-5.657l-8.379 8.551a6 6 0 1 0 8.485 8.485l8.379-8.551"/>',
);
const UploadGlyph = lineDrawing(
  '<path transform="scale(.8333)" stroke-width="1.8" d="M12 13v8M5 16.75A7 7 0 1 1 15.71 9h1.79a4.5 4.5 0 0 1 1.5 8.742M9 16l3-3 3 3"/>',
);

/**
 * Without this, the browser would open a file that is dropped next to the drop zone, and leave the
 * page.
 */
addEventListener('dragover', (event) => {
  if (event.defaultPrevented || !event.dataTransfer?.types.includes('Files')) return;
  event.preventDefault();
  event.dataTransfer.dropEffect = 'none';
});

/**
 * Returns whether the file can't be read, because it is a folder or was deleted. Reading the first
 * bytes shows it.
 */
async function isLost(file: File): Promise<boolean> {
  const reader = file.stream().getReader();
  try {
    await reader.read();
    void reader.cancel();
    return false;
  } catch {
    return true;
  }
}

/**
 * Lets users choose or drop files, and checks them. It contains a native file input. The page shows
 * the files and their errors, and empties the input when the user removes a file.
 *
 * @fires zrtEventFilePickerFileChange - detail: the selected files in order, with their content and their errors
 * @slot - the input of type file, with its name, its label and the accepted types
 * @csspart drop-zone - the frame
 * @csspart svg - the glyph
 */
@customElement('zrt-file-picker')
export class ZrtFilePicker extends LitElement {
  static override styles = [elementStyles, filePickerStyles];

  /** The highest number of files that can be selected together. By default, the input decides. */
  @property({ type: Number, attribute: 'max-count' }) maxCount?: number;
  /** The highest size of one file, in megabytes. */
  @property({ type: Number, attribute: 'max-each-size' }) maxEachSize?: number;
  /** The highest size of all files together, in megabytes. */
  @property({ type: Number, attribute: 'max-total-size' }) maxTotalSize?: number;

  @state() private dropping = false;
  /** The names of selected files that couldn't be read. */
  @state() private unreadable: readonly string[] = [];
  private readonly texts = new ElementTexts(this, texts);
  /** Resolves when the previous selection is processed. Selections are handled in order. */
  private lastTurn?: Promise<void>;

  constructor() {
    super();
    this.addEventListener('change', this.pick);
    this.addEventListener('dragover', this.onDragover);
    this.addEventListener('dragleave', this.onDragleave);
    this.addEventListener('drop', this.onDrop);
  }

  private get input() {
    return this.querySelector<HTMLInputElement>('input[type="file"]');
  }

  private get limit() {
    return this.maxCount ?? (this.input?.multiple ? undefined : 1);
  }

  private pick({ target }: Event) {
    const { input } = this;
    if (!input?.files?.length || target !== input) return;
    this.unreadable = [];
    const selection = input.files;
    const files = [...selection];
    // In an input for a single file, a new file replaces the previous one, even if that is still
    // loading.
    const isSingle = !input.multiple;
    const earlierTurn = isSingle ? undefined : this.lastTurn;
    const reading = this.readFiles(files, input.accept, earlierTurn);
    const turn: Promise<void> = reading
      .catch(() => ({ readFiles: [], lostFiles: files }))
      .then(({ readFiles, lostFiles }) => {
        if (isSingle && this.lastTurn !== turn) return;
        this.unreadable = lostFiles.map(({ name }) => name);
        if (readFiles.length > 0) emit(this, 'zrtEventFilePickerFileChange', { files: readFiles });
        // Allows the user to select the same file again.
        else if (input.files === selection) input.value = '';
      });
    this.lastTurn = turn;
  }

  private async readFiles(files: readonly File[], accept: string, earlierTurn?: Promise<void>) {
    const lostFlags = await Promise.all(files.map(isLost));
    const [lostFiles, existingFiles] = partition(files, (_, index) => lostFlags[index]!);
    // Waits for earlier files, because the page may then allow fewer new ones.
    await earlierTurn;
    const readFiles = await readPickedFiles(existingFiles, getLocale(this), {
      accept,
      maxEachSize: this.maxEachSize,
      maxTotalSize: this.maxTotalSize,
      maxCount: this.limit,
    });
    return { readFiles, lostFiles };
  }

  private onDragover(event: DragEvent) {
    if (!dragDropSupported || !event.dataTransfer?.types.includes('Files')) return;
    // Without this, the browser would open the file and leave the page.
    event.preventDefault();
    this.dropping = !!this.input && !this.input.matches(':disabled');
    event.dataTransfer.dropEffect = this.dropping ? 'copy' : 'none';
  }

  private onDragleave({ relatedTarget }: DragEvent) {
    if (!this.contains(relatedTarget as Node | null)) this.dropping = false;
  }

  private onDrop(event: DragEvent) {
    if (!this.dropping || !event.dataTransfer || !this.input) return;
    event.preventDefault();
    this.dropping = false;
    // Sets the files in the input, so that the form also submits them.
    this.input.files = event.dataTransfer.files;
    for (const type of ['input', 'change'])
      this.input.dispatchEvent(new Event(type, { bubbles: true }));
  }

  protected override render() {
    const { ui, errors } = this.texts.current;
    const isMultiple = this.limit !== 1;
    const dropText = isMultiple ? ui.dropMany : ui.drop;
    const drawing = dragDropSupported
      ? glyph(UploadGlyph, { 'zrt-glyph': 'zarnet-g-glyph-cloud-arrow-up' })
      : glyph(AttachmentGlyph, { 'zrt-glyph': 'zarnet-g-glyph-attachment-file' });
    return html`
      <div part="drop-zone" class=${this.dropping ? 'dropping' : ''}>
        ${drawing}
        <span>
          <b>${isMultiple ? ui.chooseMany : ui.choose}</b>
          ${dragDropSupported ? dropText : nothing}
        </span>
        <slot @slotchange=${() => this.requestUpdate()}></slot>
      </div>
      <div role="alert">
        ${this.unreadable.map((name) => html`<div><b>${name}: ${errors.unreadable.caption}.</b> ${errors.unreadable.message}</div>`)}
      </div>
    `;
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-file-picker': ZrtFilePicker;
  }
  interface HTMLElementEventMap {
    zrtEventFilePickerFileChange: CustomEvent<{ files: ProcessedFile[] }>;
  }
}
