import { expect, test } from 'vitest';
import { centreAfterPan, fitImageAndFrame, MIDDLE, placeInCropArea } from './geometry';

const size = (width: number, height: number) => ({ width, height });

test.each([
  {
    title: 'wide',
    natural: size(1000, 500),
    cropRatio: 1,
    image: size(520, 260),
    frame: size(260, 260),
  },
  {
    title: 'tall',
    natural: size(500, 1000),
    cropRatio: 1,
    image: size(360, 720),
    frame: size(260, 260),
  },
  { title: 'small', natural: size(60, 40), cropRatio: 1, image: size(60, 40), frame: size(40, 40) },
  {
    title: 'wide, cut to a banner',
    natural: size(1000, 500),
    cropRatio: 4,
    image: size(520, 260),
    frame: size(360, 90),
  },
  {
    title: 'tall, cut upright',
    natural: size(500, 1000),
    cropRatio: 0.5,
    image: size(360, 720),
    frame: size(130, 260),
  },
])(
  'An image and its crop frame fit into an area of 400 by 300: $title',
  ({ natural, cropRatio, image, frame }) => {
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
