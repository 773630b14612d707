import { expect, test } from 'vitest';
import { centreAfterPan, fitImageAndFrame, MIDDLE, placeInCropArea } from './geometry';

const size = (width: number, height: number) => ({ width, height });

test.each([
  ['wide', size(1000, 500), 1, size(520, 260), size(260, 260)],
  ['tall', size(500, 1000), 1, size(360, 720), size(260, 260)],
  ['small', size(60, 40), 1, size(60, 40), size(40, 40)],
  ['wide, cut to a banner', size(1000, 500), 4, size(520, 260), size(360, 90)],
  ['tall, cut upright', size(500, 1000), 0.5, size(360, 720), size(130, 260)],
])(
  'An image and its crop frame fit into an area of 400 by 300: %s',
  (_, natural, cropRatio, image, frame) => {
    expect(fitImageAndFrame(size(400, 300), natural, cropRatio)).toEqual({ image, frame });
  },
);

test('The image and the frame are centered, and the image can move until its edge meets the frame', () => {
  const area = size(400, 300);
  const image = size(520, 260);
  const frame = size(260, 260);
  expect(placeInCropArea(area, frame)).toMatchObject({ left: 70, top: 20 });
  expect(placeInCropArea(area, image)).toMatchObject({ left: -60, top: 20 });
  expect(placeInCropArea(area, image, centreAfterPan(MIDDLE, image, frame, 20, 20))).toMatchObject({
    left: -40,
    top: 20,
  });
  expect(placeInCropArea(area, image, centreAfterPan(MIDDLE, image, frame, -999, 0))).toMatchObject(
    { left: -190, top: 20 },
  );
});
