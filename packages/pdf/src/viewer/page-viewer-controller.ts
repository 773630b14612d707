import { latestCallGuard, OVERTAKEN } from '@vandrel/core/latest-call-guard';
import { isQuiet } from '@vandrel/framework/errors';
import { observed } from '@vandrel/framework/observed';
import { Tracker } from '@vandrel/framework/tracking';
import { clamp } from 'es-toolkit';
import { type FileFault, UnreadableFileError } from '../pages/faults';
import { type Drawing, Pages } from '../pages/pages';
import { ZoomController } from './zoom-controller';

export interface PageViewerHandlers {
  /** Somebody has turned to another page. */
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
  /** Why it has failed. */
  error: unknown = undefined;
  page = 1;
  readonly zooming: ZoomController;

  private load: (() => PromiseLike<Blob>) | undefined = undefined;
  private pages: Pages | undefined = undefined;
  private readonly openings = latestCallGuard();

  constructor(private readonly told: PageViewerHandlers = {}) {
    this.zooming = new ZoomController(told.onZoom);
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
   * From its first page, or from another one: the last is `Infinity`. The file is fetched anew at
   * each try; what was shown before ends.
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
    this.told.onTurn?.(next, former);
  }

  /**
   * The present page, in a place of this width, as sharp as the screen can show it: phones have
   * several points to a pixel. Undefined where another drawing is on its way, or none can be made.
   */
  async draw(width: number): Promise<Drawing | undefined> {
    const { pages, page, zooming } = this;
    try {
      return await pages?.draw(page, (width * Math.min(devicePixelRatio, 2) * zooming.zoom) / 100);
    } catch (error) {
      if (pages === this.pages) this.fail(error);
      return undefined;
    }
  }
  /** For those who cannot see it. */
  async pageText(): Promise<string> {
    return (await this.pages?.textOf(this.page).catch(() => '')) ?? '';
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
