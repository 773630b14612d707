import { bytesOf } from '@vandrel/core/base64';
import { newFile } from '@vandrel/core/browser-file';

interface Size {
  width: number;
  height: number;
}

const COMPRESSION_QUALITY = 0.9;

/**
 * Returns the part of an image inside the box as a new file, scaled to `size`. The file gets the
 * name of the `source`, with the extension of its type.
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
    // JPEG has no transparency. Transparent areas would become black.
    context.fillStyle = '#fff';
    context.fillRect(0, 0, size.width, size.height);
  }
  context.imageSmoothingQuality = 'high';
  context.drawImage(image, box.x, box.y, box.width, box.height, 0, 0, size.width, size.height);

  // Doesn't use `toBlob`, because it waits until the browser is idle. The user may save before
  // that.
  const dataUrl = canvas.toDataURL(type, COMPRESSION_QUALITY);
  // The URL has the form "data:image/png;base64,…". Browsers use PNG if they don't support the
  // type.
  const [, actualType = '', , data = ''] = dataUrl.split(/[:;,]/);
  const name = source.replace(/\.\w+$/, '');
  const extension = actualType.slice('image/'.length);
  return newFile([bytesOf(data)], `${name}.${extension}`, { type: actualType });
}
