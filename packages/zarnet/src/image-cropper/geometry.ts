import { clamp } from 'es-toolkit';

export type Size = { width: number; height: number };
/** The point of the image in the middle of the crop frame, as fractions of its width and height. */
export type Centre = { x: number; y: number };

/** The total space left free around the image in each direction, in pixels. */
const IMAGE_OFFSET_PIXELS = 40;

export const MIDDLE: Centre = { x: 0.5, y: 0.5 };

/**
 * Returns the size of the crop area. It is as wide as possible, and as high as the page sets it.
 * Without a height, it has the proportions of the image, but it is never higher than wide or higher
 * than 60 % of the window.
 */
export function cropAreaSize(
  { width, height: givenHeight }: Size,
  natural: Size,
  viewHeight: number,
): Size {
  if (givenHeight) return { width, height: givenHeight };
  const height = width / Math.max(1, natural.width / natural.height);
  return { width, height: Math.max(240, Math.min(height, viewHeight * 0.6)) };
}

/**
 * Returns the sizes of the image and the crop frame in the crop area. The shorter side of the image
 * fits into the area.
 */
export function fitImageAndFrame(
  area: Size,
  natural: Size,
  cropRatio: number,
): { image: Size; frame: Size } {
  const ratio = natural.width / natural.height;
  const space = {
    width: area.width - IMAGE_OFFSET_PIXELS,
    height: area.height - IMAGE_OFFSET_PIXELS,
  };
  if (ratio < 1) {
    const width = Math.min(space.width, natural.width);
    const image = { width, height: width / ratio };
    const height = Math.min(width / cropRatio, space.height, image.height);
    return { image, frame: { width: height * cropRatio, height } };
  }
  const height = Math.min(space.height, natural.height);
  const image = { width: height * ratio, height };
  const width = Math.min(height * cropRatio, space.width, image.width);
  return { image, frame: { width, height: width / cropRatio } };
}

export const scale = ({ width, height }: Size, factor: number): Size => ({
  width: width * factor,
  height: height * factor,
});

/**
 * Returns the new centre after the image was moved by `x` and `y` pixels. The frame always stays
 * inside the image.
 */
export function centreAfterPan(centre: Centre, image: Size, frame: Size, x = 0, y = 0): Centre {
  const halfFrameWidth = frame.width / image.width / 2;
  const halfFrameHeight = frame.height / image.height / 2;
  return {
    x: clamp(centre.x - x / image.width, halfFrameWidth, 1 - halfFrameWidth),
    y: clamp(centre.y - y / image.height, halfFrameHeight, 1 - halfFrameHeight),
  };
}

/** Returns the position of a box, so that its point `centre` is in the middle of the crop area. */
export function placeInCropArea(area: Size, box: Size, centre = MIDDLE) {
  return {
    left: Math.round(area.width / 2 - centre.x * box.width),
    top: Math.round(area.height / 2 - centre.y * box.height),
    ...box,
  };
}
