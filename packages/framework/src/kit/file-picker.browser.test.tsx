import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { button, draw } from '../fixtures/fixtures';
import { type FileLimits, QelFilePicker } from './file-picker';

const file = (name: string, size = 10) => new File([new Uint8Array(size)], name);

function show(limits: FileLimits) {
  const picked = vi.fn();
  const removed = vi.fn();
  draw(<QelFilePicker label="Documents" {...limits} onFiles={(files) => picked(files.map(({ name }) => name))} onRemove={removed} />);
  const pick = (...files: File[]) => page.getByLabelText('Documents').upload(files);
  const remove = (name: string) => button(`Remove ${name}`);
  return { picked, removed, pick, remove };
}

test('files within the limits are handed over; the others say what is wrong and can be taken off', async () => {
  const { picked, removed, pick, remove } = show({ multiple: true, accept: '.pdf', maxCount: 2, maxSizeMb: 1 });
  await pick(file('plan.pdf'), file('plan.exe'), file('notes.pdf', 0));
  await expect.element(page.getByText('This type of file cannot be used here')).toBeVisible();
  await expect.element(page.getByText('The file is empty. Choose another one.')).toBeVisible();
  expect(picked.mock.calls).toEqual([[['plan.pdf']]]);
  await remove('plan.exe').click();
  await pick(file('handbook.pdf'));
  await expect.element(remove('handbook.pdf')).toBeVisible();
  // The maximum of two files is reached.
  await expect.element(page.getByLabelText('Documents')).toBeDisabled();
  await remove('plan.pdf').click();
  expect(removed.mock.calls.map(([{ name }]) => name)).toEqual(['plan.pdf']);
  await expect.element(page.getByLabelText('Documents')).toBeEnabled();
});

test('a single file takes the place of the one before, unless it cannot be used', async () => {
  const { picked, pick, remove } = show({ maxSizeMb: 1 });
  await pick(file('a.png'));
  await expect.element(remove('a.png')).toBeVisible();
  await pick(file('b.png'));
  await expect.element(remove('b.png')).toBeVisible();
  await expect.element(remove('a.png')).not.toBeInTheDocument();
  await pick(file('large.png', 2_000_000));
  await expect.element(remove('large.png')).toBeVisible();
  await expect.element(remove('b.png')).toBeVisible();
  expect(picked.mock.calls).toEqual([[['a.png']], [['b.png']]]);
});

test('files picked while large ones are still being read come beside them, as far as there is room', async () => {
  const { picked, remove } = show({ multiple: true, maxCount: 2 });
  const input = (await page.getByLabelText('Documents').findElement()) as HTMLInputElement;
  const pickInTurn = (...names: string[]) => {
    for (const [at, name] of names.entries()) {
      const one = file(name);
      const content = one.arrayBuffer();
      if (at === 0) one.arrayBuffer = () => new Promise((resolve) => setTimeout(resolve, 200, content));
      const files = new DataTransfer();
      files.items.add(one);
      input.files = files.files;
      input.dispatchEvent(new Event('change', { bubbles: true }));
    }
  };
  const isRefused = (name: string) => expect.element(page.getByText(name)).toBeVisible();
  pickInTurn('large.pdf', 'small.pdf', 'last.pdf');
  await isRefused('last.pdf');
  await remove('small.pdf').click();
  // Only one file is allowed.
  pickInTurn('larger.pdf', 'smaller.pdf');
  await isRefused('smaller.pdf');
  expect(picked.mock.calls).toEqual([[['large.pdf']], [['small.pdf']], [['larger.pdf']]]);
});
