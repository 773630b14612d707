import { latestCallGuard, OVERTAKEN } from '@vandrel/core/latest-call-guard';
import { isQuiet } from '@vandrel/framework/errors';
import { observed } from '@vandrel/framework/observed';
import { Tracker } from '@vandrel/framework/tracking';
import { clamp } from 'es-toolkit';
import { type FileFault, UnreadableFileError } from '../pages/faults';
import { type Drawing, Pages } from '../pages/pages';
import { ZoomController } from './zoom-controller';

export interface PageViewerHandlers {
  /** Called when the user has turned to another page. */
  onTurn?(page: number, former: number): void;
  onZoom?(zoom: number, former: number): void;
}

/**
 * The state of a PDF viewer: the file, the current page and the zoom. `PageViewer` draws it:
 *
 *     const viewing = useController(() => new PageViewerController());
 *     void viewing.show(() => service.contentsOf(document));
 */
export class PageViewerController {
  state: 'opening' | 'open' | 'failed' | FileFault = 'opening';
  /** The reason why the file can't be shown. */
  error: unknown = undefined;
  page = 1;
  readonly zooming: ZoomController;

  private load: (() => PromiseLike<Blob>) | undefined = undefined;
  private pages: Pages | undefined = undefined;
  private readonly openings = latestCallGuard();

  constructor(private readonly handlers: PageViewerHandlers = {}) {
    this.zooming = new ZoomController(handlers.onZoom);
    observed(this);
  }

  connect(): () => void {
    return this.end;
  }

  get count(): number {
    return this.pages?.count ?? 0;
  }
  get isLast(): boolean {
    return this.page === this.count;
  }

  /**
   * Shows a file, starting at the given page. `Infinity` means the last page. `load` is called again
   * if the user retries.
   */
  show(load: () => PromiseLike<Blob>, page = 1): Promise<void> {
    Object.assign(this, { load, page });
    this.zooming.begin();
    return this.retry();
  }

  async retry(): Promise<void> {
    const { load } = this;
    this.end();
    if (!load) return;
    this.state = 'opening';
    this.error = undefined;
    const opening = Pages.open(load());
    try {
      const pages = await this.openings.take(opening);
      if (pages === OVERTAKEN) opening.then((late) => late.end()).catch(() => undefined);
      else this.open(pages);
    } catch (error) {
      this.fail(error);
    }
  }

  end(): void {
    this.openings.end();
    this.pages?.end();
    this.pages = undefined;
  }

  turnTo(page: number): void {
    const next = clamp(page, 1, this.count);
    const former = this.page;
    if (next === former) return;
    this.page = next;
    this.handlers.onTurn?.(next, former);
  }

  /**
   * Draws the current page with this width in CSS pixels, at the resolution of the screen. Returns
   * undefined if another drawing was requested in the meantime, or if the page can't be drawn.
   */
  async draw(width: number): Promise<Drawing | undefined> {
    const { pages, page, zooming } = this;
    const resolution = Math.min(devicePixelRatio, 2);
    try {
      return await pages?.draw(page, (width * resolution * zooming.zoom) / 100);
    } catch (error) {
      if (pages === this.pages) this.fail(error);
      return undefined;
    }
  }
  /** Returns the text of the current page for screen readers. */
  async pageText(): Promise<string> {
    const text = await this.pages?.textOf(this.page).catch(() => '');
    return text ?? '';
  }

  private open(pages: Pages) {
    this.pages = pages;
    this.page = clamp(this.page, 1, pages.count);
    this.state = 'open';
  }
  private fail(error: unknown) {
    if (!isQuiet(error)) Tracker.errors.log(error);
    this.end();
    this.state = error instanceof UnreadableFileError ? error.fault : 'failed';
    this.error = error;
  }
}
