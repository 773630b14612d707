import { bytesOf } from '@vandrel/core/base64';
import { newFile } from '@vandrel/core/browser-file';

interface Size {
  width: number;
  height: number;
}

const COMPRESSION_QUALITY = 0.9;

/**
 * The part of an image that lies in a box, drawn to a size of its own, as a file with the name of
 * the `source`.
 */
export function cropToFile(
  image: CanvasImageSource,
  box: Size & { x: number; y: number },
  size: Size,
  source = 'image',
  type = 'image/jpeg',
): File {
  const canvas = Object.assign(document.createElement('canvas'), size);
  const context = canvas.getContext('2d')!;
  if (type === 'image/jpeg') {
    // It knows no transparency, and would show black there.
    context.fillStyle = '#fff';
    context.fillRect(0, 0, size.width, size.height);
  }
  context.imageSmoothingQuality = 'high';
  context.drawImage(image, box.x, box.y, box.width, box.height, 0, 0, size.width, size.height);

  // At once: `toBlob` waits until the browser is idle, which may be after the page was saved.
  const [, made = '', , data = ''] = canvas.toDataURL(type, COMPRESSION_QUALITY).split(/[:;,]/);
  return newFile(
    [bytesOf(data)],
    `${source.replace(/\.\w+$/, '')}.${made.slice('image/'.length)}`,
    { type: made },
  );
}
