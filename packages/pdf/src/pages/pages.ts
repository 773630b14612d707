import { InvocationError } from '@vandrel/framework/errors';
import type { PDFDocumentProxy, PDFPageProxy, RenderTask } from 'pdfjs-dist';
import Reader from 'pdfjs-dist/legacy/build/pdf.worker.min.mjs?worker';
import type { TextContent } from 'pdfjs-dist/types/src/display/api';
import pictureDecoder from 'pdfjs-dist/wasm/openjpeg_nowasm_fallback.js?url&no-inline';
import { type FileFault, UnreadableFileError } from './faults';
import { PdfReaderFiles } from './pdf-reader-files';

/** By the names of the library's errors. */
const faults = new Map<string, FileFault>([
  ['PasswordException', 'protected'],
  ['InvalidPDFException', 'damaged'],
  ['UnknownErrorException', 'damaged'],
]);

/** What phones draw at most: a larger canvas stays empty, without a word. A long page is coarser in its place. */
const mostPixels = 2 ** 24;

export interface Drawing {
  canvas: HTMLCanvasElement;
  /** The page's own, whatever it is drawn to. */
  ratio: number;
}

export interface PageLink {
  address: string;
  x: number;
  y: number;
  width: number;
  height: number;
}

/**
 * A PDF file, of which one page is drawn at a time:
 *
 *     const pages = await Pages.open(fetchFile());
 *     const drawing = await pages.draw(1, 600);
 *     pages.end();
 */
export class Pages {
  private shown: PDFPageProxy | undefined;
  private drawing: RenderTask | undefined;
  private asked = 0;

  private constructor(
    private readonly file: PDFDocumentProxy,
    private readonly reader: Worker,
    /** Rejects when the reader has gone: nothing that it was asked for would ever come. */
    private readonly lost: Promise<never>,
  ) {}

  /** The file may still be on its way: what reads it comes meanwhile. */
  static async open(file: Blob | PromiseLike<Blob>): Promise<Pages> {
    // One for each file. Where the library made it by itself, a script that was lost once would leave all its work to the page.
    const reader = new Reader();
    const lost = new Promise<never>((_, reject) => {
      reader.addEventListener('error', ({ message }) => reject(new InvocationError('The reader of the file is lost.', { message })));
    });
    try {
      const [{ getDocument, PDFWorker }, data] = await Promise.race([
        Promise.all([import('pdfjs-dist/legacy/build/pdf.mjs'), bytesOf(file)]),
        lost,
      ]);
      const opening = getDocument({
        data,
        worker: new PDFWorker({ port: reader as any }),
        BinaryDataFactory: PdfReaderFiles,
        // The page's own headers refuse it.
        useWasm: false,
        // The library puts a file's name behind a folder: here the file itself, with a query.
        wasmUrl: `${new URL(pictureDecoder, location.href).href}?/`,
        isEvalSupported: false,
        verbosity: 0,
      });
      return new Pages(await Promise.race([opening.promise, lost]), reader, lost);
    } catch (error) {
      reader.terminate();
      throw explained(error);
    }
  }

  get count(): number {
    return this.file.numPages;
  }
  /** Against changes: everybody can read it. */
  async isLocked(): Promise<boolean> {
    return (await this.whileThere(this.file.getPermissions())) !== null;
  }

  /**
   * To this width, in pixels, as far as it can be. Bare, it lacks the fields of a form, and all else that lies on the page. Undefined where
   * another drawing has been asked for meanwhile.
   */
  async draw(page: number, width: number, { isBare = false } = {}): Promise<Drawing | undefined> {
    this.asked += 1;
    const { asked } = this;
    this.drawing?.cancel();
    try {
      const next = await this.whileThere(this.file.getPage(page));
      if (asked !== this.asked) return undefined;
      // What it has been drawn from can be large.
      if (next !== this.shown) this.shown?.cleanup();
      this.shown = next;
      const natural = next.getViewport({ scale: 1 });
      const largest = Math.sqrt(mostPixels / (natural.width * natural.height));
      const viewport = next.getViewport({ scale: Math.min(width / natural.width, largest) });
      const canvas = Object.assign(document.createElement('canvas'), { width: viewport.width, height: viewport.height });
      if (!isBare) await this.showEntries(next);
      if (asked !== this.asked) return undefined;
      this.drawing = next.render({ canvas, viewport, annotationMode: isBare ? 0 : 3 });
      await this.whileThere(this.drawing.promise);
      return { canvas, ratio: natural.height / natural.width };
    } catch (error) {
      if (asked !== this.asked) return undefined;
      throw explained(error);
    }
  }

  /** What can be read on a page: nothing where it is a picture. */
  async textOf(page: number): Promise<string> {
    const one = await this.whileThere(this.file.getPage(page));
    const items: TextContent['items'] = [];
    // The library's `getTextContent` runs through the stream by `for await`, which Safari can't.
    const collecting = new WritableStream<TextContent>({ write: (part) => void items.push(...part.items) });
    await this.whileThere(one.streamTextContent().pipeTo(collecting));
    return items.map((item) => ('str' in item ? item.str + (item.hasEOL ? '\n' : '') : '')).join('');
  }

  /** What leads elsewhere, with its place: upright, from the upper left corner, in the file's own units. */
  async linksOf(page: number): Promise<PageLink[]> {
    const one = await this.whileThere(this.file.getPage(page));
    const viewport = one.getViewport({ scale: 1 });
    const notes = await this.whileThere(one.getAnnotations());
    return notes.flatMap(({ subtype, url: address, rect }) => {
      if (subtype !== 'Link' || !address) return [];
      const [left, top, right, bottom] = viewport.convertToViewportRectangle(rect) as [number, number, number, number];
      return { address, x: Math.min(left, right), y: Math.min(top, bottom), width: Math.abs(right - left), height: Math.abs(bottom - top) };
    });
  }

  end(): void {
    this.asked += 1;
    this.drawing?.cancel();
    this.reader.terminate();
  }

  /** Some programs that fill in a form leave it to its readers to write that on the page. */
  private async showEntries(page: PDFPageProxy): Promise<void> {
    const { annotationStorage } = this.file;
    for (const { id, fieldType, fieldValue, hasAppearance } of await this.whileThere(page.getAnnotations()))
      if (/^(Tx|Ch)$/.test(fieldType) && fieldValue?.length > 0 && !hasAppearance) annotationStorage.setValue(id, { value: fieldValue });
  }

  private whileThere<T>(answer: Promise<T>): Promise<T> {
    return Promise.race([answer, this.lost]);
  }
}

async function bytesOf(coming: Blob | PromiseLike<Blob>): Promise<ArrayBuffer> {
  const file = await coming;
  // A type may say more, such as how a text is written.
  if (file.type.split(';')[0]!.trim().toLowerCase() !== 'application/pdf') throw new UnreadableFileError('unsupported');
  return file.arrayBuffer();
}

function explained(error: unknown): unknown {
  const fault = faults.get((error as Error).name);
  return fault ? new UnreadableFileError(fault, error) : error;
}
