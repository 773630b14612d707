import { observed } from '@vandrel/framework/observed';
import { type PageLink, Pages } from '@vandrel/pdf/pages';
import type { PageBox } from '@vandrel/pdf/write';
import { clamp, sumBy } from 'es-toolkit';
import { observable, runInAction } from 'mobx';

export interface Size {
  width: number;
  height: number;
}
type Place = Omit<PageBox, 'page'>;

/** Moves and shrinks a box so that it fits on its page. */
export function fitToPage(sizes: readonly Size[], { page, x, y, ...size }: PageBox): PageBox {
  const pageSize = sizes[page - 1]!;
  const width = Math.min(size.width, pageSize.width);
  const height = Math.min(size.height, pageSize.height);
  return {
    page,
    x: clamp(x, 0, pageSize.width - width),
    y: clamp(y, 0, pageSize.height - height),
    width,
    height,
  };
}

/** The space between two pages, in pixels. */
const gap = 16;

/**
 * The positions of all pages of a file, one below the other in the full width. Converts between
 * pixels on the screen and the file's own unit.
 */
export class Layout {
  constructor(
    readonly sizes: readonly Size[],
    readonly width: number,
  ) {}

  scaleOf = (page: number): number => this.width / this.sizes[page - 1]!.width;
  heightOf = (page: number): number => this.sizes[page - 1]!.height * this.scaleOf(page);
  topOf = (page: number): number =>
    sumBy(
      this.sizes.slice(0, page - 1),
      ({ width, height }) => (height * this.width) / width + gap,
    );
  get height(): number {
    return this.topOf(this.sizes.length + 1) - gap;
  }

  placeOf({ page, x, y, width, height }: PageBox): Place {
    const scale = this.scaleOf(page);
    return {
      x: x * scale,
      y: this.topOf(page) + y * scale,
      width: width * scale,
      height: height * scale,
    };
  }

  /**
   * Returns the box in the file for a place on the screen. It belongs to the page below its middle.
   */
  boxAt(place: Place, { width, height }: Size): PageBox {
    const middle = place.y + place.height / 2;
    const below = this.sizes.findIndex(
      (_, index) => middle < this.topOf(index + 1) + this.heightOf(index + 1) + gap / 2,
    );
    const page = below < 0 ? this.sizes.length : below + 1;
    const scale = this.scaleOf(page);
    return { page, x: place.x / scale, y: (place.y - this.topOf(page)) / scale, width, height };
  }
}

/** Draws the visible pages of a file, one after the other. */
export class Sheets {
  state: 'opening' | 'open' | 'failed' = 'opening';
  error: unknown = undefined;
  /** The text of each page that was visible. */
  readonly words = observable.map<number, string>();
  readonly links = observable.map<number, readonly PageLink[]>([], { deep: false });
  private pages: Pages | undefined = undefined;
  /** The canvases of the visible pages. */
  private readonly canvases = new Map<number, HTMLCanvasElement>();
  /** The width in which each page was drawn last. */
  private readonly drawnWidths = new Map<number, number>();
  private width = 0;
  private isDrawing = false;

  constructor(private readonly file: Uint8Array) {
    observed(this);
  }

  connect() {
    void this.open();
    return () => {
      this.pages?.end();
      this.pages = undefined;
    };
  }

  async open(): Promise<void> {
    runInAction(() => Object.assign(this, { state: 'opening', error: undefined }));
    try {
      this.pages = await Pages.open(new Blob([this.file as BlobPart], { type: 'application/pdf' }));
      this.state = 'open';
      void this.draw();
    } catch (error) {
      runInAction(() => Object.assign(this, { state: 'failed', error }));
    }
  }

  /**
   * Called when a page becomes visible, or is no longer visible. The canvas of a hidden page is
   * emptied to save memory.
   */
  show(page: number, canvas: HTMLCanvasElement | undefined): void {
    const former = this.canvases.get(page);
    if (canvas) this.canvases.set(page, canvas);
    else if (former) {
      this.canvases.delete(page);
      this.drawnWidths.delete(page);
      Object.assign(former, { width: 0, height: 0 });
    }
    void this.draw();
  }
  resize(width: number): void {
    this.width = width;
    void this.draw();
  }

  private async draw(): Promise<void> {
    const { pages, canvases, drawnWidths, width } = this;
    const nextPage = [...canvases.keys()].find((page) => drawnWidths.get(page) !== width);
    if (this.isDrawing || !pages || !width || nextPage === undefined) return;
    this.isDrawing = true;
    try {
      const drawing = await pages.draw(nextPage, width * Math.min(devicePixelRatio, 2), {
        isBare: true,
      });
      const canvas = canvases.get(nextPage);
      drawnWidths.set(nextPage, width);
      if (drawing && canvas) {
        Object.assign(canvas, { width: drawing.canvas.width, height: drawing.canvas.height });
        canvas.getContext('2d')!.drawImage(drawing.canvas, 0, 0);
      }
      if (!this.words.has(nextPage)) {
        const [words, links] = await Promise.all([pages.textOf(nextPage), pages.linksOf(nextPage)]);
        runInAction(() => {
          this.words.set(nextPage, words);
          this.links.set(nextPage, links);
        });
      }
    } catch (error) {
      if (pages === this.pages) runInAction(() => Object.assign(this, { state: 'failed', error }));
      return;
    } finally {
      this.isDrawing = false;
    }
    void this.draw();
  }
}
