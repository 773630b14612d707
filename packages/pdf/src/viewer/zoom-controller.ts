import { observed } from '@vandrel/framework/observed';
import { clamp } from 'es-toolkit';

/** In per cent. */
const least = 50;
const most = 300;
const step = 25;
/** Of a letter, as it is printed. */
const printedWidth = 816;

/** How large somebody looks at pages: at 100 they are as wide as their place. */
export class ZoomController {
  zoom = 100;
  /** Two fingers lie on the page: it is drawn anew once they are lifted. */
  isStretched = false;

  constructor(private readonly onZoom?: (zoom: number, former: number) => void) {
    observed(this);
  }

  get canEnlarge(): boolean {
    return this.zoom < most;
  }
  get canReduce(): boolean {
    return this.zoom > least;
  }

  /** Nobody has asked for it. */
  begin(zoom = 100): void {
    this.zoom = clamp(Math.round(zoom / step) * step, least, most);
  }
  enlarge(): void {
    this.zoomTo((Math.floor(this.zoom / step) + 1) * step);
  }
  reduce(): void {
    this.zoomTo((Math.ceil(this.zoom / step) - 1) * step);
  }
  zoomTo(zoom: number): void {
    const former = this.zoom;
    this.zoom = clamp(Math.round(zoom), least, most);
    this.isStretched = false;
    if (this.zoom !== former) this.onZoom?.(this.zoom, former);
  }
  /**
   * Close to the page and back: small print is at least as large as on paper. `width` is that of
   * its place, in pixels.
   */
  toggle(width: number): void {
    this.zoomTo(this.zoom === 100 ? Math.max(200, (100 * printedWidth) / width) : 100);
  }
  /** As the fingers are moving. */
  stretchTo(zoom: number): void {
    this.zoom = clamp(zoom, least, most);
    this.isStretched = true;
  }
}
