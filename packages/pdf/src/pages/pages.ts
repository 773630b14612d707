import { InvocationError } from '@vandrel/framework/errors';
import type { PDFDocumentProxy, PDFPageProxy, RenderTask } from 'pdfjs-dist';
import Reader from 'pdfjs-dist/legacy/build/pdf.worker.min.mjs?worker';
import type { TextContent } from 'pdfjs-dist/types/src/display/api';
import pictureDecoder from 'pdfjs-dist/wasm/openjpeg_nowasm_fallback.js?url&no-inline';
import { type FileFault, UnreadableFileError } from './faults';
import { PdfReaderFiles } from './pdf-reader-files';

const faults = new Map<string, FileFault>([
  ['PasswordException', 'protected'],
  ['InvalidPDFException', 'damaged'],
  ['UnknownErrorException', 'damaged'],
]);

/**
 * The largest canvas that phones can draw, in pixels. A larger one stays empty without an error, so
 * long pages are drawn with a lower resolution.
 */
const maxPixels = 2 ** 24;

export interface Drawing {
  canvas: HTMLCanvasElement;
  /** The height of the page divided by its width, independent of the drawn size. */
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
 * A PDF file. It draws one page at a time:
 *
 *     const pages = await Pages.open(fetchFile());
 *     const drawing = await pages.draw(1, 600);
 *     pages.end();
 */
export class Pages {
  private shownPage: PDFPageProxy | undefined;
  private drawing: RenderTask | undefined;
  /** The number of requested drawings. A drawing stops if a later one was requested. */
  private requestCount = 0;

  private constructor(
    private readonly file: PDFDocumentProxy,
    private readonly reader: Worker,
    /** Rejects when the PDF worker has crashed, because its pending calls would never settle. */
    private readonly crash: Promise<never>,
  ) {}

  /** Opens a PDF file. `file` may still be loading; the library is loaded in the meantime. */
  static async open(file: Blob | PromiseLike<Blob>): Promise<Pages> {
    // Creates a worker for each file. If the library created it and its script failed to load once,
    // all later work would run on the main thread.
    const reader = new Reader();
    const crash = new Promise<never>((_, reject) => {
      reader.addEventListener('error', ({ message }) =>
        reject(new InvocationError('The reader of the file is lost.', { message })),
      );
    });
    try {
      const [{ getDocument, PDFWorker }, data] = await Promise.race([
        Promise.all([import('pdfjs-dist/legacy/build/pdf.mjs'), bytesOf(file)]),
        crash,
      ]);
      const opening = getDocument({
        data,
        worker: new PDFWorker({ port: reader as any }),
        BinaryDataFactory: PdfReaderFiles,
        // The page's content security policy doesn't allow WebAssembly.
        useWasm: false,
        // The library appends a file name to this folder URL. The "?" turns that name into a query,
        // so the URL still leads to the decoder.
        wasmUrl: `${new URL(pictureDecoder, location.href).href}?/`,
        isEvalSupported: false,
        verbosity: 0,
      });
      return new Pages(await Promise.race([opening.promise, crash]), reader, crash);
    } catch (error) {
      reader.terminate();
      throw asFileError(error);
    }
  }

  get count(): number {
    return this.file.numPages;
  }
  /** Returns whether the file is protected against changes. Everybody can still read it. */
  async isLocked(): Promise<boolean> {
    const permissions = await this.orCrash(this.file.getPermissions());
    return permissions !== null;
  }

  /**
   * Draws a page with this width in pixels, or smaller if it would be too large. With `isBare`,
   * form fields and annotations are left out. Returns undefined if another drawing was requested in
   * the meantime.
   */
  async draw(page: number, width: number, { isBare = false } = {}): Promise<Drawing | undefined> {
    this.requestCount += 1;
    const requestNumber = this.requestCount;
    this.drawing?.cancel();
    try {
      const pdfPage = await this.orCrash(this.file.getPage(page));
      if (requestNumber !== this.requestCount) return undefined;
      // Frees the memory of the previous page, which can be large.
      if (pdfPage !== this.shownPage) this.shownPage?.cleanup();
      this.shownPage = pdfPage;
      const fullSize = pdfPage.getViewport({ scale: 1 });
      const largestScale = Math.sqrt(maxPixels / (fullSize.width * fullSize.height));
      const scale = Math.min(width / fullSize.width, largestScale);
      const viewport = pdfPage.getViewport({ scale });
      const canvas = Object.assign(document.createElement('canvas'), {
        width: viewport.width,
        height: viewport.height,
      });
      if (!isBare) await this.showFieldValues(pdfPage);
      if (requestNumber !== this.requestCount) return undefined;
      this.drawing = pdfPage.render({ canvas, viewport, annotationMode: isBare ? 0 : 3 });
      await this.orCrash(this.drawing.promise);
      return { canvas, ratio: fullSize.height / fullSize.width };
    } catch (error) {
      if (requestNumber !== this.requestCount) return undefined;
      throw asFileError(error);
    }
  }

  /** Returns the text of a page. It is empty for a scanned page. */
  async textOf(page: number): Promise<string> {
    const pdfPage = await this.orCrash(this.file.getPage(page));
    const items: TextContent['items'] = [];
    // Reads the stream itself, because the library's `getTextContent` uses `for await` on it, which
    // Safari doesn't support.
    const collecting = new WritableStream<TextContent>({
      write: (part) => void items.push(...part.items),
    });
    await this.orCrash(pdfPage.streamTextContent().pipeTo(collecting));
    const textOfItem = (item: TextContent['items'][number]) => {
      if (!('str' in item)) return '';
      return item.hasEOL ? `${item.str}\n` : item.str;
    };
    return items.map(textOfItem).join('');
  }

  /**
   * Returns the external links of a page with their positions, in PDF units from the upper left
   * corner.
   */
  async linksOf(page: number): Promise<PageLink[]> {
    const pdfPage = await this.orCrash(this.file.getPage(page));
    const viewport = pdfPage.getViewport({ scale: 1 });
    const annotations = await this.orCrash(pdfPage.getAnnotations());
    return annotations.flatMap(({ subtype, url: address, rect }) => {
      if (subtype !== 'Link' || !address) return [];
      const [left, top, right, bottom] = viewport.convertToViewportRectangle(rect) as [
        number,
        number,
        number,
        number,
      ];
      return {
        address,
        x: Math.min(left, right),
        y: Math.min(top, bottom),
        width: Math.abs(right - left),
        height: Math.abs(bottom - top),
      };
    });
  }

  end(): void {
    this.requestCount += 1;
    this.drawing?.cancel();
    this.reader.terminate();
  }

  /**
   * Makes the library draw the values of form fields. Some programs store the values without their
   * appearance on the page.
   */
  private async showFieldValues(page: PDFPageProxy): Promise<void> {
    const annotations = await this.orCrash(page.getAnnotations());
    for (const { id, fieldType, fieldValue, hasAppearance } of annotations) {
      const isTextOrChoice = /^(Tx|Ch)$/.test(fieldType);
      if (isTextOrChoice && fieldValue?.length > 0 && !hasAppearance)
        this.file.annotationStorage.setValue(id, { value: fieldValue });
    }
  }

  /** Waits for an answer of the PDF worker. Rejects if the worker crashes first. */
  private orCrash<T>(answer: Promise<T>): Promise<T> {
    return Promise.race([answer, this.crash]);
  }
}

async function bytesOf(loadingFile: Blob | PromiseLike<Blob>): Promise<ArrayBuffer> {
  const file = await loadingFile;
  // The content type can have parameters, such as a charset.
  const [contentType = ''] = file.type.split(';');
  if (contentType.trim().toLowerCase() !== 'application/pdf')
    throw new UnreadableFileError('unsupported');
  return file.arrayBuffer();
}

/** Converts errors of the library that tell why a file can't be shown. */
function asFileError(error: unknown): unknown {
  const fault = faults.get((error as Error).name);
  return fault ? new UnreadableFileError(fault, error) : error;
}
