import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { button, draw } from '../fixtures/fixtures';
import { QelPictureEditor, type QelPictureEditorProps } from './picture-editor';

/** Returns a picture with three stripes in different colours. */
async function stripes(colours = ['#f00', '#0f0', '#00f']): Promise<File> {
  const canvas = Object.assign(document.createElement('canvas'), { width: 900, height: 300 });
  const context = canvas.getContext('2d')!;
  for (const [at, colour] of colours.entries()) {
    context.fillStyle = colour;
    context.fillRect(at * 300, 0, 300, 300);
  }
  const blob = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve));
  return new File([blob!], 'me.png', { type: 'image/png' });
}

const open = (props: Omit<QelPictureEditorProps, 'label'>) => {
  draw(<QelPictureEditor label="Profile picture" width={90} height={90} {...props} />);
  return page.getByLabelText('Profile picture');
};

test('Crops the middle of a picture that wasn’t moved, and rejects a file that isn’t a picture', async () => {
  const change = vi.fn<(picture: File | undefined) => void>();
  const input = open({ onChange: change });
  await input.upload(await stripes());
  await expect.poll(() => change).toHaveBeenCalled();
  const picture = await createImageBitmap(change.mock.lastCall![0]!);
  const context = new OffscreenCanvas(90, 90).getContext('2d')!;
  context.drawImage(picture, 0, 0);
  const greens = [3, 45, 86].map((x) =>
    [...context.getImageData(x, 45, 1, 1).data].map((value) => value > 127),
  );
  expect(picture.width).toBe(90);
  expect(picture.height).toBe(90);
  expect(greens).toEqual(Array(3).fill([false, true, false, true]));
  await expect.element(page.getByRole('application')).toBeVisible();

  await input.upload(new File(['no picture'], 'notes.png', { type: 'image/png' }));
  await expect.element(page.getByText('This picture can’t be opened here.')).toBeVisible();
  expect(change.mock.lastCall).toEqual([undefined]);
  expect(page.getByRole('application').query()).toBe(null);
});

test('A logo keeps its transparency, even after zooming', async () => {
  const change = vi.fn<(picture: File | undefined) => void>();
  const input = open({ keepsTransparency: true, onChange: change });
  const opacity = async () => {
    const context = new OffscreenCanvas(90, 90).getContext('2d')!;
    context.drawImage(await createImageBitmap(change.mock.lastCall![0]!), 0, 0);
    return context.getImageData(45, 45, 1, 1).data[3];
  };
  await input.upload(await stripes(['#f00', 'transparent', '#00f']));
  await expect.poll(() => change).toHaveBeenCalled();
  expect(await opacity()).toBe(0);
  await button('zoom in').click();
  await expect.poll(() => change).toHaveBeenCalledTimes(2);
  expect(await opacity()).toBe(0);
});

test('A logo isn’t cropped, and a file that is too large or of the wrong type is rejected', async () => {
  const change = vi.fn<NonNullable<QelPictureEditorProps['onChange']>>();
  const refuse = vi.fn();
  const input = open({
    isWhole: true,
    keepsTransparency: true,
    accept: 'image/png',
    maxSizeMb: 1,
    onChange: change,
    onRefuse: refuse,
  });
  const pickedFile = await stripes();
  await input.upload(pickedFile);
  await expect.poll(() => change).toHaveBeenCalled();
  const [picture, from] = change.mock.lastCall!;
  expect([await createImageBitmap(picture!), from?.size]).toMatchObject([
    { width: 90, height: 30 },
    pickedFile.size,
  ]);

  await input.upload(
    new File([pickedFile, new Uint8Array(2_000_000)], 'large.png', { type: 'image/png' }),
  );
  await input.upload(new File([pickedFile], 'photo.gif', { type: 'image/gif' }));
  await expect.poll(() => refuse).toHaveBeenCalledTimes(2);
  expect(refuse.mock.calls.map(([{ caption }]) => caption)).toEqual([
    expect.stringContaining('larger'),
    expect.stringContaining('type'),
  ]);
  expect(change).toHaveBeenCalledOnce();
});
