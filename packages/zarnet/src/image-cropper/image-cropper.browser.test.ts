import { html, render } from 'lit';
import { beforeEach, expect, test, vi } from 'vitest';
import { cdp, page, userEvent } from 'vitest/browser';
import './image-cropper';

let container: HTMLElement;
const cropped = vi.fn<(file: File) => void>();
beforeEach(() => {
  container = document.body.appendChild(document.createElement('div'));
  container.style.width = '440px';
  cropped.mockReset();
});

async function stripes(colours: string[], width = 800, height = 400) {
  const canvas = Object.assign(document.createElement('canvas'), { width, height });
  const context = canvas.getContext('2d')!;
  for (const [index, colour] of colours.entries()) {
    context.fillStyle = colour;
    context.fillRect((index * width) / colours.length, 0, width / colours.length, height);
  }
  const blob = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve));
  return new File([blob!], 'logo.png', { type: 'image/png' });
}

/** Returns the colours of the result at its left edge, in the middle and at its right edge. */
async function colours(file: File) {
  const image = await createImageBitmap(file);
  const context = new OffscreenCanvas(image.width, image.height).getContext('2d')!;
  context.drawImage(image, 0, 0);
  /** By the levels of red, green and blue, from 0 to 2. */
  const names: Record<string, string> = {
    '200': 'red',
    '020': 'green',
    '002': 'blue',
    '222': 'white',
    '000': 'black',
  };
  return [2, image.width / 2, image.width - 3].map((x) => {
    const [red, green, blue] = context.getImageData(x, image.height / 2, 1, 1).data;
    const levels = [red!, green!, blue!].map((value) => Math.round(value / 127));
    return names[levels.join('')];
  });
}

async function draw(content: unknown) {
  render(
    html`<div @zrtEventCropperCrop=${({ detail }: CustomEvent<File>) => cropped(detail)}>${content}</div>`,
    container,
  );
  const element = container.querySelector('zrt-image-cropper')!;
  const area = page.getByRole('application');
  return { element, area };
}
const result = async () => {
  await expect.poll(() => cropped).toHaveBeenCalled();
  return cropped.mock.lastCall![0];
};

test('The arrow keys move the image, and the part inside the frame becomes a file', async () => {
  const { area } = await draw(
    html`<zrt-image-cropper .file=${await stripes(['#f00', '#0f0', '#00f'])}></zrt-image-cropper>`,
  );
  await expect.element(area).toBeVisible();
  expect(cropped).not.toHaveBeenCalled();
  (area.element() as HTMLElement).focus();
  await userEvent.keyboard('{ArrowDown}');
  const file = await result();
  expect(file).toMatchObject({ type: 'image/jpeg', name: 'logo.jpeg' });
  expect(file.size).toBeGreaterThan(0);
  expect(await createImageBitmap(file)).toMatchObject({ width: 160, height: 160 });
  expect(await colours(file)).toEqual(['red', 'green', 'blue']);

  const image = area.element().querySelector('img')!;
  const before = image.getBoundingClientRect().left;
  await userEvent.keyboard('{ArrowLeft}');
  // Each key press moves the image by 5 % of the area.
  await expect.poll(() => image.getBoundingClientRect().left).toBe(before - 22);
  await userEvent.keyboard('{ArrowLeft}{ArrowLeft}{ArrowLeft}{ArrowLeft}{ArrowLeft}');
  await expect.poll(async () => colours(await result())).toEqual(['green', 'blue', 'blue']);
});

test('The user can drag the image with the mouse', async () => {
  const { area } = await draw(
    html`<zrt-image-cropper .file=${await stripes(['#f00', '#0f0', '#00f'])}></zrt-image-cropper>`,
  );
  await userEvent.dragAndDrop(area, area, {
    sourcePosition: { x: 200, y: 100 },
    targetPosition: { x: 310, y: 100 },
  });
  expect(await colours(await result())).toEqual(['red', 'red', 'green']);
});

test('The user can zoom in up to three times, around the center of the frame', async () => {
  const { element, area } = await draw(
    html`<zrt-image-cropper .file=${await stripes(['#f00', '#0f0', '#00f'])} crop-width="320" lang="es"></zrt-image-cropper>`,
  );
  await expect.element(area).toBeVisible();
  const out = page.getByRole('button', { name: 'disminuir el zoom' });
  const into = page.getByRole('button', { name: 'acercarse' });
  await expect.element(out).toBeDisabled();
  await into.click();
  expect(element.zoom).toBe(1.2);
  page.getByRole('slider', { name: 'Nivel de zoom' }).element().focus();
  await userEvent.keyboard('{End}');
  await expect.element(into).toBeDisabled();
  await expect.poll(async () => colours(await result())).toEqual(['green', 'green', 'green']);
  expect(await createImageBitmap(await result())).toMatchObject({ width: 320, height: 160 });
});

test('The image fits the height that the page sets', async () => {
  const { element, area } = await draw(
    html`<zrt-image-cropper .file=${await stripes(['#f00'], 1000, 500)}></zrt-image-cropper>`,
  );
  Object.assign(element.style, { height: '300px', maxWidth: '400px' });
  await expect
    .poll(() => area.element().querySelector('img')!.getBoundingClientRect())
    .toMatchObject({ width: 520, height: 260 });
});

test.each([
  ['image/jpeg', 'white'],
  ['image/png', 'black'],
])('In a file of type %s, transparent areas become %s', async (type, colour) => {
  const { element, area } = await draw(
    html`<zrt-image-cropper .file=${await stripes(['transparent'])} image-type=${type}></zrt-image-cropper>`,
  );
  await expect.element(area).toBeVisible();
  element.zoom = 2;
  expect(await colours(await result())).toEqual([colour, colour, colour]);
});

test.each(['disabled', 'aria-disabled'])(
  'With the attribute %s, the image can’t be moved by mouse or keyboard',
  async (attribute) => {
    const { element, area } = await draw(
      html`<zrt-image-cropper .file=${await stripes(['#f00', '#0f0'])}></zrt-image-cropper>`,
    );
    element.setAttribute(attribute, 'true');
    await userEvent.dragAndDrop(area, area, {
      sourcePosition: { x: 200, y: 100 },
      targetPosition: { x: 310, y: 100 },
    });
    (area.element() as HTMLElement).focus();
    await userEvent.keyboard('{ArrowLeft}');
    await expect.element(page.getByRole('slider')).toBeDisabled();
    const [image, frame] = [...area.element().children].map((child) =>
      child.getBoundingClientRect(),
    );
    expect(image!.left + image!.width / 2).toBe(frame!.left + frame!.width / 2);
  },
);

test('A new file replaces the earlier one, and an invalid file leaves the cropper empty', async () => {
  const { element, area } = await draw(
    html`<zrt-image-cropper file="no address"></zrt-image-cropper>`,
  );
  await expect.element(page.getByRole('slider')).toBeVisible();
  expect(area.query()).toBeNull();
  element.file = await stripes(['#f00']);
  element.file = await stripes(['#00f']);
  await expect.element(area).toBeVisible();
  element.zoom = 2;
  expect(await colours(await result())).toEqual(['blue', 'blue', 'blue']);
  element.file = new File(['no image'], 'logo.png', { type: 'image/png' });
  await expect.poll(() => area.query()).toBeNull();
});

test('The user can drag the image by touch, and a canceled touch restores its position', async () => {
  const { area } = await draw(
    html`<zrt-image-cropper .file=${await stripes(['#f00', '#0f0', '#00f'])}></zrt-image-cropper>`,
  );
  await expect.element(area).toBeVisible();
  const { left, top } = area.element().getBoundingClientRect();
  // The test page is scaled inside an iframe, so positions must be converted.
  const tests = window.frameElement!.getBoundingClientRect();
  const scale = tests.width / innerWidth;
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd' | 'touchCancel', x?: number) => {
    const at = { x: tests.left + (left + (x ?? 0)) * scale, y: tests.top + (top + 100) * scale };
    return cdp().send('Input.dispatchTouchEvent', { type, touchPoints: x ? [at] : [] });
  };
  const image = area.element().querySelector('img')!;
  const before = image.getBoundingClientRect().left;
  await touch('touchStart', 200);
  await touch('touchMove', 250);
  await expect.poll(() => image.getBoundingClientRect().left).toBeCloseTo(before + 50, -1);
  await touch('touchCancel');
  await expect.poll(() => image.getBoundingClientRect().left).toBe(before);
  expect(cropped).not.toHaveBeenCalled();
  await touch('touchStart', 200);
  await touch('touchMove', 310);
  await touch('touchEnd');
  expect(await colours(await result())).toEqual(['red', 'red', 'green']);
});
