import { promiseWithResolvers } from '@vandrel/core/promise-with-resolvers';
import { html, render } from 'lit';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import './file-picker';

function draw({ multiple = false } = {}) {
  const onFileChange = vi.fn((event: HTMLElementEventMap['zrtEventFilePickerFileChange']) =>
    event.detail.files.map(({ name, notifications }) => [name, notifications.length]),
  );
  const container = document.body.appendChild(document.createElement('div'));
  render(
    html`<zrt-file-picker @zrtEventFilePickerFileChange=${onFileChange}><input type="file" aria-label="Logo" ?multiple=${multiple} /></zrt-file-picker>`,
    container,
  );
  return {
    onFileChange,
    picker: container.querySelector('zrt-file-picker')!,
    input: container.querySelector('input')!,
  };
}

/**
 * Drops files on an element. Returns whether a listener has handled them instead of the browser.
 */
function drop(target: Element, files: File[]) {
  const dataTransfer = new DataTransfer();
  for (const file of files) dataTransfer.items.add(file);
  const fire = (type: string) =>
    target.dispatchEvent(
      new DragEvent(type, { bubbles: true, cancelable: true, composed: true, dataTransfer }),
    );
  const isAccepted = !fire('dragover');
  fire('drop');
  return isAccepted;
}

test('The file picker passes on the chosen file', async () => {
  const { onFileChange } = draw();
  await userEvent.upload(page.getByLabelText('Logo'), new File(['a'], '$&.png'));
  await expect.poll(() => onFileChange).toHaveReturnedWith([['$&.png', 0]]);
});

test('Dropped files are handled like chosen ones, and one file too many shows an error', async () => {
  const { onFileChange, input } = draw();
  expect(drop(input, [new File(['a'], 'a.png'), new File(['b'], 'b.png')])).toBe(true);
  await expect
    .poll(() => onFileChange)
    .toHaveReturnedWith([
      ['a.png', 0],
      ['b.png', 1],
    ]);
  expect(input.files).toHaveLength(2);
});

test.each([
  [true, [[['large.pdf', 0]], [['small.pdf', 0]]]],
  [false, [[['small.pdf', 0]]]],
])(
  'A file that is added while another is being read joins or replaces it (multiple: %s)',
  async (multiple, expected) => {
    const { onFileChange, input } = draw({ multiple });
    const content = promiseWithResolvers<ArrayBuffer>();
    vi.spyOn(File.prototype, 'arrayBuffer').mockReturnValueOnce(content.promise);
    for (const name of ['large.pdf', 'small.pdf']) drop(input, [new File(['a'], name)]);
    if (!multiple) await expect.poll(() => onFileChange).toHaveBeenCalled();
    content.resolve(new ArrayBuffer(1));
    await expect.poll(() => onFileChange.mock.results.map(({ value }) => value)).toEqual(expected);
  },
);

test('A disabled file picker accepts no dropped files, and the browser doesn’t open them', () => {
  const { picker, input } = draw();
  input.disabled = true;
  for (const place of [picker, document.body])
    expect(drop(place, [new File(['a'], 'a.png')])).toBe(true);
  expect(input.files).toHaveLength(0);
});

test('A file that can’t be read shows an error, and can be chosen again', async () => {
  const { onFileChange, input, picker } = draw();
  const broken = new File(['a'], 'a.png');
  const read = vi
    .spyOn(File.prototype, 'arrayBuffer')
    .mockRejectedValueOnce(new DOMException('', 'NotReadableError'));
  drop(input, [broken]);
  await expect.element(page.getByRole('alert')).toHaveTextContent('could not be read');
  expect(onFileChange).not.toHaveBeenCalled();
  read.mockRestore();
  drop(input, [broken]);
  await expect.poll(() => onFileChange).toHaveBeenCalledOnce();
  await picker.updateComplete;
  expect(page.getByRole('alert').element()).toHaveTextContent('');
});

test('The error names the file that can’t be read, and the other files are passed on', async () => {
  const { onFileChange } = draw({ multiple: true });
  const gone = Object.assign(new File([], 'folder'), {
    stream: () => new ReadableStream({ pull: () => Promise.reject(new Error()) }),
  });
  const files = [new File(['a'], 'a.png'), gone];
  const input = page.getByLabelText('Logo').element() as HTMLInputElement;
  Object.defineProperty(input, 'files', { value: files });
  input.dispatchEvent(new Event('change', { bubbles: true }));
  await expect.poll(() => onFileChange).toHaveReturnedWith([['a.png', 0]]);
  await expect
    .element(page.getByRole('alert'))
    .toHaveTextContent('folder: The file could not be read');
});
