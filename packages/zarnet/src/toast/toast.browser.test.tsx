import { act, createRef } from 'react';
import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import { page as screen, userEvent } from 'vitest/browser';
import '../dialog/dialog';
import { ZrtToast as ToastView } from '../react/toast';
import type { ZrtToast } from './toast';

const box = () => document.getElementById('toastbox');
const messages = () =>
  [...(box()?.children ?? [])]
    .filter((toast) => toast.checkVisibility())
    .map((toast) => toast.textContent);
const messagesBecome = (expected: string[]) =>
  expect.poll(messages, { timeout: 3000 }).toEqual(expected);

function toast(content: (string | Node)[] = [], settings: Partial<ZrtToast> = {}) {
  const element = Object.assign(document.createElement('zrt-toast'), settings);
  element.append(...content);
  return document.body.appendChild(element);
}

test('A toast whose element is removed immediately is still shown', async () => {
  for (const text of ['Address removed', 'Report queued']) {
    const element = toast([], { id: 'mine', slot: 'end' });
    element.dataset['variant'] = 'affirmative';
    await element.show(text);
    element.remove();
  }
  await messagesBecome(['Address removed', 'Report queued']);
  expect(document.body.firstElementChild).toBe(box());
  expect(document.querySelectorAll('zrt-toastbox [data-variant=affirmative]')).toHaveLength(2);
  expect(document.getElementById('mine')).toBeNull();
});

test('The next message of a toast replaces the previous one, and has its own duration', async () => {
  const glyph = document.createElement('i');
  const element = toast([glyph, 'First'], { hideDelay: 2000 });
  await element.show();
  await messagesBecome(['First']);
  expect(box()!.querySelector('i')).toBeTruthy();
  await element.show('Second');
  await messagesBecome(['Second']);
  expect(box()!.querySelector('i')).toBeNull();
  expect(element.open).toBe(true);
  await element.hide();
  await messagesBecome([]);
});

test('If a toast gets two messages at once, only the second is shown', async () => {
  const several = toast();
  const hidden = toast();
  const next = toast();
  void several.show('First');
  void several.show('Second');
  void hidden.show('Hidden');
  void hidden.hide();
  await next.show('Next');
  await messagesBecome(['Second', 'Next']);
});

test('A toast that starts open is shown, and reports when it has closed', async () => {
  const element = toast(['Published'], { open: true, hideDelay: 50 });
  await messagesBecome(['Published']);
  await messagesBecome([]);
  expect(element.open).toBe(false);
});

test.each([
  ['a click', () => userEvent.click(screen.getByRole('button', { name: 'Dismiss' }))],
  ['a key', () => userEvent.keyboard('{Shift>}{Tab}{/Shift}{Enter}')],
])('Dismissing a toast with %s returns the focus to the text field', async (_, dismiss) => {
  const element = toast(['Published']);
  const field = document.body.appendChild(document.createElement('input'));
  field.focus();
  await element.show();
  await messagesBecome(['Published']);
  await dismiss();
  await messagesBecome([]);
  expect(element.open).toBe(false);
  expect(document.activeElement).toEqual(field);
});

test('A toast that is closed before its turn is never shown', async () => {
  const early = toast(['Early']);
  const next = toast(['Next']);
  await early.show();
  early.open = false;
  await next.show();
  await messagesBecome(['Next']);
});

test('An error in one close listener doesn’t stop the others', async () => {
  await toast().show('First');
  const token = await (box() as HTMLElementTagNameMap['zrt-toastbox']).appendToast(
    document.createElement('p'),
    10,
  );
  const lastListener = vi.fn();
  token.onClose(() => {
    throw new Error('broken');
  });
  token.onClose(lastListener);
  await expect.poll(() => lastListener, { timeout: 3000 }).toHaveBeenCalledOnce();
  token.close();
});

test('While a modal dialog is open, the dialog announces the toast to screen readers', async () => {
  const dialog = Object.assign(document.createElement('zrt-dialog'), { open: true, modal: true });
  dialog.innerHTML = '<h2>Edit</h2><button>Save</button>';
  document.body.append(dialog);
  await vi.waitFor(() => expect(dialog.querySelector('button')).toBe(document.activeElement));
  await toast().show('Saved');
  await expect
    .poll(() => dialog.shadowRoot!.querySelector('[aria-live]')?.textContent)
    .toBe('Saved');
  expect(messages()).toEqual(['Saved']);
});

test('React can update the children of a toast that currently shows another text', async () => {
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);
  const root = createRoot(document.body.appendChild(document.createElement('div')));
  const ref = createRef<ZrtToast>();
  const draw = (content?: React.ReactNode) =>
    act(() => root.render(<ToastView ref={ref}>{content}</ToastView>));
  draw([<b key="glyph">!</b>, 'Saved']);
  await ref.current!.show('Removed');
  draw('Saved');
  draw();
  await messagesBecome(['Removed']);
  act(() => root.unmount());
});
