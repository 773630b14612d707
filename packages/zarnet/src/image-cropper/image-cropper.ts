import { isFile } from '@vandrel/core/browser-file';
import { latestCallGuard } from '@vandrel/core/latest-call-guard';
import { clamp, round } from 'es-toolkit';
import { html, LitElement, type PropertyValues } from 'lit';
import { customElement, property, query, state } from 'lit/decorators.js';
import '../button/button';
import '../resize-watcher/resize-watcher';
import { disabled } from '../component-utils/visibility';
import { cropToFile } from '../crop-to-file/crop-to-file';
import { elementStyles } from '../element-styles/element-styles';
import { glyph, lineDrawing } from '../glyphs/glyphs';
import { ElementTexts } from '../locale-utils/locale-utils';
import { emit } from '../runtime/runtime';
import {
  type Centre,
  centreAfterPan,
  cropAreaSize,
  fitImageAndFrame,
  MIDDLE,
  placeInCropArea,
  type Size,
  scale,
} from './geometry';
import { imageCropperStyles } from './image-cropper.styles';

const texts = {
  en: {
    area: 'Image',
    legend: 'Zoom Level',
    instructions: 'Use arrow keys to move the cropped region.',
    zoomIn: 'zoom in',
    zoomOut: 'zoom out',
  },
  es: {
    area: 'Imagen',
    legend: 'Nivel de zoom',
    instructions: 'Utilice las teclas de flecha para mover la región recortada.',
    zoomIn: 'acercarse',
    zoomOut: 'disminuir el zoom',
  },
};

const SmallPicture = lineDrawing(
  '<rect x="5" y="6" width="10" height="8" rx="1.5"/><path d="m5.5 12.5 2.5-2.5 2 2 1.5-1.5 3 3"/>',
);
const LargePicture = lineDrawing(
  '<rect x="2" y="3" width="16" height="14" rx="2"/><path d="m2.5 14 4.5-4.5 4 4L13.5 11l4 4"/><circle cx="12.5" cy="7" r="1"/>',
);

const MIN_ZOOM = 1;
const MAX_ZOOM = 3;
const ZOOM_STEP = 0.2;
const ARROW_DIRECTIONS: Record<string, { x: number; y: number }> = {
  ArrowLeft: { x: -1, y: 0 },
  ArrowRight: { x: 1, y: 0 },
  ArrowUp: { x: 0, y: -1 },
  ArrowDown: { x: 0, y: 1 },
};

/**
 * Crops an image to a fixed size. The user moves and enlarges the image behind the crop frame.
 * Until the first change it fires no event, and the page can keep the original image.
 *
 * @attr aria-disabled - true if the image can't be moved or enlarged
 * @fires zrtEventCropperCrop - detail: the image in the frame as a new file
 * @slot label - the label
 * @csspart range - the zoom slider
 * @csspart zoom-out - the button that makes the image smaller
 * @csspart zoom-in - the button that makes the image larger
 */
@customElement('zrt-image-cropper')
export class ZrtImageCropper extends LitElement {
  static override styles = [elementStyles, imageCropperStyles];

  /**
   * The width of the result in pixels. Together with `cropHeight`, it determines the shape of the
   * frame.
   */
  @property({ type: Number, attribute: 'crop-width' }) cropWidth = 160;
  @property({ type: Number, attribute: 'crop-height' }) cropHeight = 160;
  @property({ attribute: 'image-type' }) imageType = 'image/jpeg';
  /** The zoom factor, from 1 to 3. */
  @property({ type: Number }) zoom = MIN_ZOOM;
  /**
   * Shows a round frame, for images that are displayed as circles. The result is still rectangular.
   */
  @property({ type: Boolean }) circle = false;
  /** The image, or its absolute URL. */
  @property() file?: Blob | string;
  @property({ type: Boolean, reflect: true }) disabled = false;
  @property({ attribute: 'aria-disabled', reflect: true }) override ariaDisabled: string | null =
    null;

  /** The original size of the image, once it is loaded. */
  @state() private naturalSize?: Size;
  /**
   * The available space. The height is 0 until the element is rendered, unless the page sets one.
   */
  @state() private availableSize: Size = { width: 0, height: 0 };
  @state() private centre: Centre = MIDDLE;
  @query('.area') private readonly areaElement!: HTMLElement;
  @query('.height') private readonly heightProbe!: HTMLElement;
  @query('img') private readonly image!: HTMLImageElement;

  private readonly texts = new ElementTexts(this, texts);
  private readonly loadGuard = latestCallGuard();
  private drag?: { pointerId: number; x: number; y: number; from: Centre };

  override disconnectedCallback(): void {
    super.disconnectedCallback();
    this.cancelDrag();
  }

  protected override willUpdate(changed: PropertyValues<this>): void {
    if (changed.has('file')) {
      this.naturalSize = undefined;
      this.centre = MIDDLE;
    }
    this.zoom = clamp(this.zoom || MIN_ZOOM, MIN_ZOOM, MAX_ZOOM);
  }

  protected override updated(changed: PropertyValues<this>): void {
    if (changed.has('file')) void this.load();
    else if (changed.has('zoom')) this.crop();
  }

  protected override render() {
    const { legend, instructions, zoomIn, zoomOut, area } = this.texts.current;
    const { zoom } = this;
    const layout = this.layout();
    return html`
      <div class="height"></div>
      <zrt-resize-watcher @zrtEventResizeWatcherResize=${this.resize}>
        <div id="label"><slot name="label"><span class="sr-only">${area}</span></slot></div>
        <div
          class="area"
          role="application"
          tabindex="0"
          aria-labelledby="label"
          aria-describedby="instructions"
          ?hidden=${!layout}
          style="height: ${layout?.area.height}px"
          @keydown=${this.handleArrowKeys}
          @pointerdown=${this.startDrag}
          @pointermove=${this.dragImage}
          @pointerup=${this.endDrag}
          @lostpointercapture=${this.cancelDrag}
        >
          <img alt="" crossorigin="anonymous" draggable="false" style=${pixels(layout?.image)} />
          <div class=${this.circle ? 'frame circle' : 'frame'} style=${pixels(layout?.frame)}></div>
        </div>
        <fieldset ?disabled=${disabled(this)}>
          <legend>${legend}</legend>
          <zrt-button
            part="button zoom-out"
            data-variant="compact-nobg"
            data-testid="zrt.cropper.button.zoom.out"
            tabindex="-1"
            ?disabled=${zoom <= MIN_ZOOM}
            @click=${() => this.zoomTo(zoom - ZOOM_STEP)}
            >${glyph(SmallPicture, { 'aria-label': zoomOut })}</zrt-button
          >
          <input
            type="range"
            part="range focusable"
            data-testid="zrt.cropper.input.zoom"
            aria-label=${legend}
            min=${MIN_ZOOM}
            max=${MAX_ZOOM}
            step=${ZOOM_STEP}
            .value=${String(zoom)}
            @input=${(event: Event) => this.zoomTo((event.target as HTMLInputElement).valueAsNumber)}
          />
          <zrt-button
            part="button zoom-in"
            data-variant="compact-nobg"
            data-testid="zrt.cropper.button.zoom.in"
            tabindex="-1"
            ?disabled=${zoom >= MAX_ZOOM}
            @click=${() => this.zoomTo(zoom + ZOOM_STEP)}
            >${glyph(LargePicture, { 'aria-label': zoomIn })}</zrt-button
          >
        </fieldset>
        <span id="instructions" hidden>${instructions}</span>
      </zrt-resize-watcher>
    `;
  }

  /** Returns the positions of the image and the frame, or undefined before the image is loaded. */
  private layout() {
    const { naturalSize, availableSize, cropWidth, cropHeight, zoom } = this;
    if (!naturalSize || !availableSize.width) return undefined;
    const area = cropAreaSize(availableSize, naturalSize, innerHeight);
    const { image, frame } = fitImageAndFrame(area, naturalSize, cropWidth / cropHeight);
    const zoomed = scale(image, zoom);
    const centre = centreAfterPan(this.centre, zoomed, frame);
    return {
      area,
      centre,
      image: placeInCropArea(area, zoomed, centre),
      frame: placeInCropArea(area, frame),
    };
  }

  private async load() {
    const { file, image } = this;
    const address = file instanceof Blob ? URL.createObjectURL(file) : file;
    if (!address || !URL.canParse(address)) return this.loadGuard.end();
    image.src = address;
    // An image that the browser can't draw can't be cropped. The page then keeps the original file.
    const decoding = image.decode().then(
      () => image.naturalWidth > 0,
      () => false,
    );
    const canDraw = await this.loadGuard.take(decoding);
    if (file instanceof Blob) URL.revokeObjectURL(address);
    if (canDraw !== true) return;
    this.style.width = `min(100%, ${Math.max(100, image.naturalWidth)}px)`;
    this.measure(this.clientWidth);
    this.naturalSize = { width: image.naturalWidth, height: image.naturalHeight };
  }

  private crop() {
    const layout = this.layout();
    if (!layout) return;
    const { cropWidth, cropHeight, imageType, image, file } = this;
    // The part of the original image that is in the frame.
    const { width, height } = scale(layout.frame, image.naturalWidth / layout.image.width);
    const x = layout.centre.x * image.naturalWidth - width / 2;
    const y = layout.centre.y * image.naturalHeight - height / 2;
    const resultSize = { width: cropWidth, height: cropHeight };
    const name = isFile(file) ? file.name : undefined;
    const result = cropToFile(image, { x, y, width, height }, resultSize, name, imageType);
    emit(this, 'zrtEventCropperCrop', result);
  }

  private resize(event: HTMLElementEventMap['zrtEventResizeWatcherResize']) {
    // Stops the event, because a page that listens for it expects only events from its own
    // elements.
    event.stopPropagation();
    this.measure(event.detail);
  }

  private measure(width: number) {
    this.availableSize = { width, height: this.heightProbe.clientHeight };
  }

  private zoomTo(zoom: number) {
    this.zoom = round(zoom, 1);
  }

  private move(x: number, y: number, from: Centre) {
    const layout = this.layout();
    if (layout) this.centre = centreAfterPan(from, layout.image, layout.frame, x, y);
  }

  private handleArrowKeys(event: KeyboardEvent) {
    const direction = ARROW_DIRECTIONS[event.code];
    const layout = this.layout();
    if (!direction || !layout || disabled(this)) return;
    event.preventDefault();
    const step = (length: number) => Math.max(10, Math.round(length / 20));
    const x = direction.x * step(layout.area.width);
    const y = direction.y * step(layout.area.height);
    this.move(x, y, layout.centre);
    this.crop();
  }

  private startDrag(event: PointerEvent) {
    if (disabled(this)) event.preventDefault();
    else if (!this.drag && event.button === 0) {
      this.areaElement.setPointerCapture(event.pointerId);
      this.drag = {
        pointerId: event.pointerId,
        x: event.clientX,
        y: event.clientY,
        from: this.layout()?.centre ?? MIDDLE,
      };
    }
  }

  private dragImage({ pointerId, clientX, clientY }: PointerEvent) {
    const { drag } = this;
    if (drag?.pointerId === pointerId) this.move(clientX - drag.x, clientY - drag.y, drag.from);
  }

  private endDrag({ pointerId }: PointerEvent) {
    if (this.drag?.pointerId !== pointerId) return;
    this.drag = undefined;
    this.crop();
  }

  /** Restores the position if the drag was interrupted. */
  private cancelDrag() {
    if (this.drag) this.centre = this.drag.from;
    this.drag = undefined;
  }
}

const pixels = (box: Record<string, number> = {}) =>
  Object.entries(box)
    .map(([name, value]) => `${name}: ${value}px`)
    .join('; ');

declare global {
  interface HTMLElementTagNameMap {
    'zrt-image-cropper': ZrtImageCropper;
  }
  interface HTMLElementEventMap {
    zrtEventCropperCrop: CustomEvent<File>;
  }
}
