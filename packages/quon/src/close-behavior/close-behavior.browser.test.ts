import '@vandrel/zarnet/button';
import '@vandrel/zarnet/dialog';
import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import './close-behavior';

const onClose = vi.fn();
beforeEach(() => {
  onClose.mockReset();
});

function open(content: string) {
  const container = document.body.appendChild(document.createElement('div'));
  container.addEventListener('quonEventClose', ({ detail }) => onClose(detail));
  container.innerHTML = content;
  return container;
}

test.each([
  ['en', 'Close'],
  ['es', 'Cerrar'],
])(
  'An empty close button has a label in the language "%s", and closes the drawer with its context',
  async (lang, name) => {
    open(
      `<zrt-button lang=${lang}><quon-close-behavior context='{"loading":true}'></quon-close-behavior></zrt-button>`,
    );
    await page.getByRole('button', { name, exact: true }).click();
    expect(onClose).toHaveBeenCalledExactlyOnceWith({ context: '{"loading":true}' });
  },
);

test('A close button in a dialog closes the dialog, but not the drawer around it', async () => {
  const container = open(`
    <zrt-dialog open modal><zrt-button><quon-close-behavior>Done</quon-close-behavior></zrt-button></zrt-dialog>
  `);
  await page.getByRole('button', { name: 'Done' }).click();
  expect(container.querySelector('zrt-dialog')!.open).toBe(false);
  expect(onClose).not.toHaveBeenCalled();
});
