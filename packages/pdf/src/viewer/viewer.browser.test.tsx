import { PDFDocument, rgb } from '@cantoo/pdf-lib';
import { useController } from '@vandrel/framework/controller';
import { button, draw } from '@vandrel/framework/fixtures';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { PageViewer, PageViewerController } from './viewer';

const colours = [rgb(1, 0, 0), rgb(0, 1, 0), rgb(0, 0, 1)];

async function fileOf(change?: (file: PDFDocument) => unknown): Promise<Blob> {
  const file = await PDFDocument.create();
  for (const [at, color] of colours.entries()) {
    const sheet = file.addPage([612, 792]);
    sheet.drawRectangle({ width: 612, height: 792, color });
    sheet.drawText(`Rule ${at + 1}`, { x: 50, y: 700 });
  }
  await change?.(file);
  return new Blob([(await file.save()) as BlobPart], { type: 'application/pdf' });
}

function read(file: Blob, download?: () => void) {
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
const colourShown = () => [
  ...canvas()
    .getContext('2d')!
    .getImageData(canvas().width / 2, canvas().height / 2, 1, 1)
    .data.slice(0, 3),
];
const shows = (at: number) =>
  expect.poll(colourShown).toEqual([0, 1, 2].map((one) => (one === at - 1 ? 255 : 0)));

test('Shows one page as wide as its container, and the last page if several are turned quickly', async () => {
  const { viewing, onTurn } = read(await fileOf());
  await shows(1);
  const box = document.querySelector('.pdf-paper')!;
  const sizes = () => [
    canvas().width,
    canvas().height,
    box.clientWidth,
    Math.round(box.getBoundingClientRect().height),
  ];
  await expect.poll(sizes).toEqual([918, 1188, 918, 1188]);
  await expect.element(page.getByText('Rule 1')).toBeInTheDocument();
  viewing.turnTo(2);
  viewing.turnTo(3);
  await shows(3);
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
  await expect.poll(() => sizes()[0]).toBe(1836);
  expect(sizes()[3]).toBe(1188);
});

test('Draws a page at the full resolution of the screen', async () => {
  vi.stubGlobal('devicePixelRatio', 2);
  read(await fileOf());
  await shows(1);
  await expect
    .poll(() => [canvas().width, canvas().getBoundingClientRect().width])
    .toEqual([1836, 918]);
});

const protect = (file: PDFDocument) =>
  file.encrypt({ userPassword: 'flour', ownerPassword: 'flour' });
test.each([
  [
    'is damaged',
    async () => new Blob(['%PDF-1.7 half of it'], { type: 'application/pdf' }),
    'This file is damaged',
  ],
  ['wants a password', () => fileOf(protect), 'This file is password-protected'],
  [
    'is of another kind',
    async () => new Blob(['Hello'], { type: 'text/plain' }),
    'This type of file can’t be shown here',
  ],
])('A file that %s shows an error and can be downloaded', async (_what, file, said) => {
  const download = vi.fn();
  const { viewing } = read(await file(), download);
  await expect.element(page.getByText(said)).toBeVisible();
  await button('Download').click();
  expect(download).toHaveBeenCalledOnce();
  void viewing.show(fileOf);
  await shows(1);
});

test('If the worker script fails to load, the user can retry and open the file', async () => {
  const { Worker } = globalThis;
  vi.stubGlobal('Worker', function lost() {
    return new Worker('/nowhere.js');
  });
  read(await fileOf());
  const retry = button('Try again');
  await expect.element(retry).toBeVisible();
  vi.unstubAllGlobals();
  await retry.click();
  await shows(1);
});

test('A swipe turns the page, but scrolls it after the user has zoomed in with two fingers', async () => {
  const { viewing } = read(await fileOf());
  await shows(1);
  const box = document.querySelector('.pdf-paper')!;
  const touch = (type: string, ...points: [x: number, y: number][]) => {
    const all = points.map(
      ([clientX, clientY], identifier) => new Touch({ identifier, target: box, clientX, clientY }),
    );
    const touches = type === 'touchend' ? [] : all;
    box.dispatchEvent(
      new TouchEvent(type, { touches, changedTouches: all, bubbles: true, cancelable: true }),
    );
  };
  const swipe = (from: number, to: number) => {
    touch('touchstart', [from, 200]);
    touch('touchmove', [to, 210]);
    touch('touchend', [to, 210]);
  };
  swipe(300, 100);
  await shows(2);
  swipe(100, 300);
  await shows(1);
  touch('touchstart', [200, 200], [300, 200]);
  touch('touchmove', [150, 200], [350, 200]);
  touch('touchend', [150, 200], [350, 200]);
  expect(viewing.zooming.zoom).toBe(200);
  await expect.poll(() => canvas().width).toBe(1836);
  swipe(300, 100);
  expect(viewing.page).toBe(1);
});
