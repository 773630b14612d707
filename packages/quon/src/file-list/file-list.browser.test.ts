/*
 * Runs the file list in a browser and checks it through roles and labels, as assistive technology
 * would find it. Each test passes records to `show`, which adds a list to the page, and then waits
 * for the drawn result. They cover the invalid mark, the focus after a removal and the choice of
 * links.
 */
import { activeElement } from '@vandrel/zarnet/component-utils';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import type { FileRecord } from './file-list';
import './file-list';

const notification = (severity: string) => ({
  severity,
  caption: 'Look here',
  message: 'It is large.',
});
const row = (name: string) => page.getByRole('listitem').filter({ hasText: name });

function show(...files: FileRecord[]) {
  const list = document.body.appendChild(document.createElement('quon-file-list'));
  list.files = files;
  return list;
}

test('An error marks a file as invalid, but a warning doesn’t', async () => {
  const list = show({
    name: 'w4.pdf',
    type: 'application/pdf',
    notifications: [notification('warning')],
  });
  await expect.element(row('w4.pdf')).toHaveAttribute('aria-invalid', 'false');
  await expect.element(page.getByRole('alert')).toHaveTextContent('Look here');
  // Lit compares properties by identity, so a new array is needed here; pushing into the old one
  // would not redraw the list.
  list.files = [
    {
      name: 'w4.pdf',
      type: 'application/pdf',
      notifications: [notification('warning'), notification('error')],
    },
  ];
  await expect.element(row('w4.pdf')).toHaveAttribute('aria-invalid', 'true');
  await expect.element(page.getByLabelText('error')).toBeVisible();
});

test('Removing a file moves the focus to the remove button of another file', async () => {
  // `@` is the placeholder in the label text and `$&` has a special meaning in string replacement,
  // so this name shows that names are inserted unchanged.
  const files = ['a.csv', '$& @.csv', 'c.csv'].map((name) => ({ name, type: 'text/csv' }));
  const list = show(...files);
  const onDismiss = vi.fn();
  document.body.addEventListener('zrtEventDismiss', onDismiss, { once: true });
  list.removeFile = (file) => {
    list.files = list.files.filter((other) => other !== file);
  };
  await page.getByRole('button', { name: 'Remove c.csv' }).click();
  await expect.element(row('c.csv')).not.toBeInTheDocument();
  // The removed row had position 2. Only positions 0 and 1 remain, so the focus falls back to the
  // last row.
  await vi.waitFor(() =>
    expect(activeElement()).toBe(page.getByRole('button', { name: 'Remove $& @.csv' }).element()),
  );
  expect(onDismiss).not.toHaveBeenCalled();
});

test('A file links only to a web address, never to a script', async () => {
  show(
    { name: 'good', type: '', url: 'https://files.example/a?b=1' },
    { name: 'bad', type: '', url: 'javascript:alert(1)' },
    { name: 'odd', type: '', url: ' data:text/html,x' },
  );
  // The assertions need exactly one match, so they also fail if one of the other two records gets
  // a link. The URL parser drops the leading space of the `data:` address before its protocol is
  // checked.
  const link = page.getByRole('link');
  await expect.element(link).toHaveAttribute('href', 'https://files.example/a?b=1');
  await expect.element(link).toHaveAttribute('rel', 'noopener noreferrer');
});
