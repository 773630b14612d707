import { observed } from '@vandrel/framework/observed';
import { clamp } from 'es-toolkit';

/** The lowest and the highest zoom, and the step between two zooms, in percent. */
const lowest = 50;
const highest = 300;
const step = 25;
/** The width of a printed US Letter page, in pixels. */
const printedWidth = 816;

/** The zoom of a page in percent. At 100, the page is as wide as its container. */
export class ZoomController {
  zoom = 100;
  /** True while two fingers change the zoom. The page is drawn again after that. */
  isStretched = false;

  constructor(private readonly onZoom?: (zoom: number, former: number) => void) {
    observed(this);
  }

  get canEnlarge(): boolean {
    return this.zoom < highest;
  }
  get canReduce(): boolean {
    return this.zoom > lowest;
  }

  /** Sets the initial zoom. `onZoom` isn't called, because the user hasn't changed it. */
  begin(zoom = 100): void {
    this.zoom = clamp(Math.round(zoom / step) * step, lowest, highest);
  }
  enlarge(): void {
    this.zoomTo((Math.floor(this.zoom / step) + 1) * step);
  }
  reduce(): void {
    this.zoomTo((Math.ceil(this.zoom / step) - 1) * step);
  }
  zoomTo(zoom: number): void {
    const former = this.zoom;
    this.zoom = clamp(Math.round(zoom), lowest, highest);
    this.isStretched = false;
    if (this.zoom !== former) this.onZoom?.(this.zoom, former);
  }
  /**
   * Switches between the whole page and a close-up, in which the text is at least as large as on
   * paper. `width` is the width of the container, in pixels.
   */
  toggle(width: number): void {
    const closeUp = Math.max(200, (100 * printedWidth) / width);
    this.zoomTo(this.zoom === 100 ? closeUp : 100);
  }
  /** Changes the zoom while the fingers are moving. */
  stretchTo(zoom: number): void {
    this.zoom = clamp(zoom, lowest, highest);
    this.isStretched = true;
  }
}
