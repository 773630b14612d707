import { latestCallGuard, OVERTAKEN } from '@vandrel/core/latest-call-guard';
import { observed } from '@vandrel/framework/observed';
import type { SignatureImage } from '../data/records';
import { sizeFor, type Typeface, typefaceFor } from './typeface';

/** The normal font size, in pixels. */
const usualSize = 64;
/** The picture of a typed name, in pixels. */
const picture = { width: 640, height: 200, baseline: 130 };
/**
 * The space around a typed name, in pixels. Some letters of the font are wider than their measured
 * width.
 */
const inset = 50;

/** The state of the field in which the user draws or types a signature. */
export class Pad {
  isTyping = false;
  name = '';
  isDrawn = false;
  typeface: Typeface | undefined = undefined;
  canvas: HTMLCanvasElement | null = null;
  /** The width of the field for typed names, in pixels. */
  width = 0;
  private readonly typefaces = latestCallGuard();

  constructor() {
    observed(this);
  }

  get hasSignature(): boolean {
    return this.isTyping ? this.name.trim() !== '' : this.isDrawn;
  }
  get size(): number {
    if (!this.typeface) return usualSize;
    const room = Math.max(this.width - inset, inset);
    return sizeFor(this.name, this.typeface, room, usualSize);
  }

  measure(width: number): void {
    this.width = width;
  }
  draw(): void {
    this.isDrawn = true;
  }
  type(name: string): void {
    this.name = name;
    void this.findTypeface();
  }
  clear(): void {
    this.name = '';
    this.isDrawn = false;
    const { canvas } = this;
    canvas?.getContext('2d')?.clearRect(0, 0, canvas.width, canvas.height);
  }
  /** Switches between drawing and typing, and clears the signature. */
  turn(): void {
    this.clear();
    this.isTyping = !this.isTyping;
  }

  async picture(): Promise<SignatureImage> {
    const { isTyping, canvas } = this;
    if (!isTyping) return { signatureData: canvas!.toDataURL('image/png'), isTypeSignature: false };
    await this.findTypeface();
    const typed = document.createElement('canvas');
    typed.width = picture.width;
    typed.height = picture.height;
    const context = typed.getContext('2d')!;
    context.font = this.typeface!(this.size);
    context.textAlign = 'center';
    context.fillText(this.name.trim(), picture.width / 2, picture.baseline);
    return { signatureData: typed.toDataURL('image/png'), isTypeSignature: true };
  }

  private async findTypeface() {
    const typeface = await this.typefaces.take(typefaceFor(this.name));
    if (typeface !== OVERTAKEN) this.typeface = typeface;
  }
}
