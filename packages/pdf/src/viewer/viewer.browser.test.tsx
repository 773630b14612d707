import { PDFDocument, rgb } from '@cantoo/pdf-lib';
import { useController } from '@vandrel/framework/controller';
import { button, draw } from '@vandrel/framework/fixtures';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { PageViewer, PageViewerController } from './viewer';

const colours = [rgb(1, 0, 0), rgb(0, 1, 0), rgb(0, 0, 1)];

async function fileOf(change?: (file: PDFDocument) => unknown): Promise<Blob> {
  const file = await PDFDocument.create();
  for (const [index, color] of colours.entries()) {
    const sheet = file.addPage([612, 792]);
    sheet.drawRectangle({ width: 612, height: 792, color });
    sheet.drawText(`Rule ${index + 1}`, { x: 50, y: 700 });
  }
  await change?.(file);
  return new Blob([(await file.save()) as BlobPart], { type: 'application/pdf' });
}

/** Opens a file in a viewer that is 918 pixels wide. */
function openViewer(file: Blob, download?: () => void) {
  const onTurn = vi.fn();
  const viewing = new PageViewerController({ onTurn });
  function Reader() {
    useController(() => viewing);
    return (
      <PageViewer
        viewing={viewing}
        label="Handbook"
        download={download && { isRunning: false, run: download }}
      />
    );
  }
  draw(
    <div style={{ width: 918 }}>
      <Reader />
    </div>,
  );
  void viewing.show(async () => file);
  return { viewing, onTurn };
}

const canvas = () => document.querySelector('canvas')!;
/** The red, green and blue of the pixel in the middle of the page. */
const shownColour = () => {
  const { width, height } = canvas();
  const middle = canvas()
    .getContext('2d')!
    .getImageData(width / 2, height / 2, 1, 1);
  return [...middle.data.slice(0, 3)];
};
const expectPage = (number: 1 | 2 | 3) => {
  const colourOfPage = { 1: [255, 0, 0], 2: [0, 255, 0], 3: [0, 0, 255] }[number];
  return expect.poll(shownColour).toEqual(colourOfPage);
};

test('Shows one page as wide as its container, and the last page if several are turned quickly', async () => {
  const { viewing, onTurn } = openViewer(await fileOf());
  await expectPage(1);
  const box = document.querySelector('.pdf-paper')!;
  const sizes = () => ({
    canvasWidth: canvas().width,
    canvasHeight: canvas().height,
    boxWidth: box.clientWidth,
    boxHeight: Math.round(box.getBoundingClientRect().height),
  });
  await expect
    .poll(sizes)
    .toEqual({ canvasWidth: 918, canvasHeight: 1188, boxWidth: 918, boxHeight: 1188 });
  await expect.element(page.getByText('Rule 1')).toBeInTheDocument();
  viewing.turnTo(2);
  viewing.turnTo(3);
  await expectPage(3);
  await expect
    .element(page.getByRole('group', { name: 'Handbook, page 3 of 3' }))
    .toHaveTextContent('Rule 3');
  viewing.turnTo(9);
  expect(onTurn.mock.calls).toEqual([
    [2, 1],
    [3, 2],
  ]);
  for (const zoom of [125, 150, 175, 200]) {
    await button('Zoom in').click();
    await expect.element(page.getByText(`${zoom}%`)).toBeVisible();
  }
  await expect.poll(() => canvas().width).toBe(1836);
  expect(sizes().boxHeight).toBe(1188);
});

test('Draws a page at the full resolution of the screen', async () => {
  vi.stubGlobal('devicePixelRatio', 2);
  openViewer(await fileOf());
  await expectPage(1);
  await expect.poll(() => canvas().width).toBe(1836);
  expect(canvas().getBoundingClientRect().width).toBe(918);
});

const protect = (file: PDFDocument) =>
  file.encrypt({ userPassword: 'flour', ownerPassword: 'flour' });
test.each([
  [
    'is damaged',
    async () => new Blob(['%PDF-1.7 half of it'], { type: 'application/pdf' }),
    'This file is damaged',
  ],
  ['is protected', () => fileOf(protect), 'This file is password-protected'],
  [
    'isn’t a PDF',
    async () => new Blob(['Hello'], { type: 'text/plain' }),
    'This type of file can’t be shown here',
  ],
])('A file that %s shows an error and can be downloaded', async (_what, createFile, message) => {
  const download = vi.fn();
  const { viewing } = openViewer(await createFile(), download);
  await expect.element(page.getByText(message)).toBeVisible();
  await button('Download').click();
  expect(download).toHaveBeenCalledOnce();
  void viewing.show(fileOf);
  await expectPage(1);
});

test('If the worker script fails to load, the user can retry and open the file', async () => {
  const { Worker } = globalThis;
  vi.stubGlobal('Worker', function lost() {
    return new Worker('/nowhere.js');
  });
  openViewer(await fileOf());
  const retry = button('Try again');
  await expect.element(retry).toBeVisible();
  vi.unstubAllGlobals();
  await retry.click();
  await expectPage(1);
});

test('A swipe turns the page, but scrolls it after the user has zoomed in with two fingers', async () => {
  const { viewing } = openViewer(await fileOf());
  await expectPage(1);
  const box = document.querySelector('.pdf-paper')!;
  /** Each finger is given by its horizontal position. */
  const touch = (type: string, ...fingers: number[]) => {
    const changedTouches = fingers.map(
      (clientX, identifier) => new Touch({ identifier, target: box, clientX, clientY: 200 }),
    );
    const touches = type === 'touchend' ? [] : changedTouches;
    box.dispatchEvent(
      new TouchEvent(type, { touches, changedTouches, bubbles: true, cancelable: true }),
    );
  };
  const swipe = (from: number, to: number) => {
    touch('touchstart', from);
    touch('touchmove', to);
    touch('touchend', to);
  };
  const pinch = (from: [number, number], to: [number, number]) => {
    touch('touchstart', ...from);
    touch('touchmove', ...to);
    touch('touchend', ...to);
  };
  swipe(300, 100);
  await expectPage(2);
  swipe(100, 300);
  await expectPage(1);
  pinch([200, 300], [150, 350]);
  expect(viewing.zooming.zoom).toBe(200);
  await expect.poll(() => canvas().width).toBe(1836);
  swipe(300, 100);
  expect(viewing.page).toBe(1);
});
