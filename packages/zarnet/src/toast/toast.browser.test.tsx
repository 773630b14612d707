import { act, createRef } from 'react';
import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import { page as screen, userEvent } from 'vitest/browser';
import '../dialog/dialog';
import { ZrtToast as ToastView } from '../react/toast';
import type { ZrtToast } from './toast';

const box = () => document.getElementById('toastbox');
const messages = () => [...(box()?.children ?? [])].filter((toast) => toast.checkVisibility()).map((toast) => toast.textContent);
const messagesBecome = (expected: string[]) => expect.poll(messages, { timeout: 3000 }).toEqual(expected);

function toast(content: (string | Node)[] = [], settings: Partial<ZrtToast> = {}) {
  const element = Object.assign(document.createElement('zrt-toast'), settings);
  element.append(...content);
  return document.body.appendChild(element);
}

test('a toast that is thrown away at once still shows, in the one box of the page', async () => {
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

test('the next message takes the place of the one before, and lives its own time', async () => {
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

test('of two messages at once the latter shows, and none that is hidden at once', async () => {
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

test('one that its owner opens shows when it is drawn, and says when it is gone', async () => {
  const element = toast(['Published'], { open: true, hideDelay: 50 });
  await messagesBecome(['Published']);
  await messagesBecome([]);
  expect(element.open).toBe(false);
});

test.each([
  ['a press', () => userEvent.click(screen.getByRole('button', { name: 'Dismiss' }))],
  ['a key', () => userEvent.keyboard('{Shift>}{Tab}{/Shift}{Enter}')],
])('%s dismisses it, and whoever was typing goes on', async (_, dismiss) => {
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

test('one that is closed before its turn never shows', async () => {
  const early = toast(['Early']);
  const next = toast(['Next']);
  await early.show();
  early.open = false;
  await next.show();
  await messagesBecome(['Next']);
});

test('an error of one who waits for the end does not keep it from the others', async () => {
  await toast().show('First');
  const token = await (box() as HTMLElementTagNameMap['zrt-toastbox']).appendToast(document.createElement('p'), 10);
  const last = vi.fn();
  token.onClose(() => {
    throw new Error('broken');
  });
  token.onClose(last);
  await expect.poll(() => last, { timeout: 3000 }).toHaveBeenCalledOnce();
  token.close();
});

test('a modal dialog, which silences the rest of the page, says it itself', async () => {
  const dialog = Object.assign(document.createElement('zrt-dialog'), { open: true, modal: true });
  dialog.innerHTML = '<h2>Edit</h2><button>Save</button>';
  document.body.append(dialog);
  await vi.waitFor(() => expect(dialog.querySelector('button')).toBe(document.activeElement));
  await toast().show('Saved');
  await expect.poll(() => dialog.shadowRoot!.querySelector('[aria-live]')?.textContent).toBe('Saved');
  expect(messages()).toEqual(['Saved']);
});

test('React goes on drawing the children of a toast that showed another text', async () => {
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);
  const root = createRoot(document.body.appendChild(document.createElement('div')));
  const ref = createRef<ZrtToast>();
  const draw = (content?: React.ReactNode) => act(() => root.render(<ToastView ref={ref}>{content}</ToastView>));
  draw([<b key="glyph">!</b>, 'Saved']);
  await ref.current!.show('Removed');
  draw('Saved');
  draw();
  await messagesBecome(['Removed']);
  act(() => root.unmount());
});
