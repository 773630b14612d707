import type { Size } from '../image-cropper/geometry';

const COMPRESSION_QUALITY = 0.9;

/** A part of a picture, drawn in another size, as a new file. It takes over the name, but for its ending. */
export function picturePart(
  picture: CanvasImageSource,
  part: Size & { x: number; y: number },
  { width, height }: Size,
  name: string,
  wantedType = 'image/jpeg',
): File {
  const canvas = Object.assign(document.createElement('canvas'), { width, height });
  const context = canvas.getContext('2d')!;
  if (wantedType === 'image/jpeg') {
    // It knows no transparency, and would show black there.
    context.fillStyle = '#fff';
    context.fillRect(0, 0, width, height);
  }
  context.imageSmoothingQuality = 'high';
  context.drawImage(picture, part.x, part.y, part.width, part.height, 0, 0, width, height);

  // At once: `toBlob` waits until the browser is idle, which may be after the page was saved.
  const [, type = '', , data = ''] = canvas.toDataURL(wantedType, COMPRESSION_QUALITY).split(/[:;,]/);
  const bytes = Uint8Array.from(atob(data), (sign) => sign.charCodeAt(0));
  return new File([bytes], `${name.replace(/\.\w+$/, '')}.${type.slice('image/'.length)}`, { type });
}
