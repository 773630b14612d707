import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { button, draw } from '../fixtures/fixtures';
import { type FileLimits, QelFilePicker } from './file-picker';

const file = (name: string, size = 10) => new File([new Uint8Array(size)], name);
const slowFile = (name: string) => {
  const slow = file(name);
  const content = slow.arrayBuffer();
  slow.arrayBuffer = () => new Promise((resolve) => setTimeout(resolve, 200, content));
  return slow;
};

/**
 * Draws a file picker. `pickedNames` gets the names of the files that the page receives, and
 * `removedName` those that the user removes.
 */
function drawFilePicker(limits: FileLimits) {
  const pickedNames = vi.fn();
  const removedName = vi.fn();
  draw(
    <QelFilePicker
      label="Documents"
      {...limits}
      onFiles={(files) => pickedNames(...files.map(({ name }) => name))}
      onRemove={({ name }) => removedName(name)}
    />,
  );
  return { pickedNames, removedName };
}

const input = () => page.getByLabelText('Documents');
const userPicks = (...files: File[]) => input().upload(files);
/** Picks a file without waiting until the earlier ones have been read. */
const userPicksAtOnce = (picked: File) => {
  const element = input().element() as HTMLInputElement;
  const transfer = new DataTransfer();
  transfer.items.add(picked);
  element.files = transfer.files;
  element.dispatchEvent(new Event('change', { bubbles: true }));
};
const removeButton = (name: string) => button(`Remove ${name}`);

test('Files within the limits are accepted, and the others show an error and can be removed', async () => {
  const { pickedNames } = drawFilePicker({ multiple: true, accept: '.pdf' });
  await userPicks(file('plan.pdf'), file('plan.exe'), file('empty.pdf', 0));

  await expect.element(page.getByText('This type of file cannot be used here')).toBeVisible();
  await expect.element(page.getByText('The file is empty. Choose another one.')).toBeVisible();
  expect(pickedNames.mock.calls).toEqual([['plan.pdf']]);

  await removeButton('plan.exe').click();
  await expect.element(removeButton('plan.exe')).not.toBeInTheDocument();
});

test('When the maximum number of files is reached, the user has to remove one before adding another', async () => {
  const { removedName } = drawFilePicker({ multiple: true, maxCount: 2 });
  await userPicks(file('plan.pdf'));
  await expect.element(removeButton('plan.pdf')).toBeVisible();
  await expect.element(input()).toBeEnabled();

  await userPicks(file('handbook.pdf'));
  await expect.element(removeButton('handbook.pdf')).toBeVisible();
  await expect.element(input()).toBeDisabled();

  await removeButton('plan.pdf').click();
  expect(removedName.mock.calls).toEqual([['plan.pdf']]);
  await expect.element(input()).toBeEnabled();
});

test('A new file replaces the previous one, unless the new file is invalid', async () => {
  const { pickedNames } = drawFilePicker({ maxSizeMb: 1 });
  await userPicks(file('first.png'));
  await expect.element(removeButton('first.png')).toBeVisible();

  await userPicks(file('second.png'));
  await expect.element(removeButton('second.png')).toBeVisible();
  await expect.element(removeButton('first.png')).not.toBeInTheDocument();

  await userPicks(file('too-large.png', 2_000_000));
  await expect.element(removeButton('too-large.png')).toBeVisible();
  await expect.element(removeButton('second.png')).toBeVisible();
  expect(pickedNames.mock.calls).toEqual([['first.png'], ['second.png']]);
});

test('Files picked while a large file is still being read are added until the maximum is reached', async () => {
  const { pickedNames } = drawFilePicker({ multiple: true, maxCount: 2 });
  await expect.element(input()).toBeEnabled();
  userPicksAtOnce(slowFile('large.pdf'));
  userPicksAtOnce(file('small.pdf'));
  userPicksAtOnce(file('one-too-many.pdf'));
  await expect.element(page.getByText('one-too-many.pdf')).toBeVisible();
  expect(pickedNames.mock.calls).toEqual([['large.pdf'], ['small.pdf']]);

  // Now there is room for one more.
  await removeButton('small.pdf').click();
  userPicksAtOnce(slowFile('larger.pdf'));
  userPicksAtOnce(file('still-too-many.pdf'));
  await expect.element(page.getByText('still-too-many.pdf')).toBeVisible();
  expect(pickedNames.mock.calls).toEqual([['large.pdf'], ['small.pdf'], ['larger.pdf']]);
});
