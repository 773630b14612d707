import axe from 'axe-core';
import { html, render } from 'lit';
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import '../button/button';
import '../focus-manager/focus-manager';
import '../input-container/input-container';
import '../popup/popup';
import './dialog';
import type { ZrtDialog } from './dialog';

let container: HTMLElement;
beforeEach(() => {
  container = document.body.appendChild(document.createElement('div'));
});

const events = ['zrtEventDialogShow', 'zrtEventDialogCancel', 'zrtEventDialogClose'] as const;

/**
 * Opens a page with a focused button and a dialog. Returns the list of events that the dialog
 * fires.
 */
async function openDialog({ content = html`<zrt-button>OK</zrt-button>`, modal = true } = {}) {
  render(
    html`<button id="opener">Open</button>
      <zrt-dialog ?modal=${modal}><h2>Remove the address?</h2>${content}</zrt-dialog>`,
    container,
  );
  const dialog = container.querySelector('zrt-dialog')!;
  const firedEvents: string[] = [];
  for (const name of events)
    dialog.addEventListener(name, () => firedEvents.push(name.slice('zrtEventDialog'.length)));
  container.querySelector<HTMLElement>('#opener')!.focus();
  dialog.open = true;
  await expect.poll(() => isShown(dialog)).toBe(true);
  return { dialog, firedEvents };
}

const isShown = (dialog: ZrtDialog) => dialog.querySelector('h2')!.checkVisibility();
const focused = () => document.activeElement?.id || document.activeElement?.textContent;

test.each([true, false])(
  'Escape closes the dialog (modal: %s), and returns the focus',
  async (modal) => {
    const { dialog, firedEvents } = await openDialog({ modal });
    expect(focused()).toBe('OK');
    await userEvent.keyboard('{Escape}');
    expect(isShown(dialog)).toBe(false);
    expect(dialog.open).toBe(false);
    expect(firedEvents).toEqual(['Show', 'Cancel', 'Close']);
    await expect.poll(focused).toBe('opener');
  },
);

test('A field with autofocus gets the focus as soon as the dialog is on the page', async () => {
  const field = html`<zrt-input-container><input id="search" data-autofocus aria-label="Search" /></zrt-input-container>`;
  render(
    html`<zrt-dialog open modal aria-label="Choose"><zrt-button>Close</zrt-button>${field}</zrt-dialog>`,
    container,
  );
  await container.querySelector('zrt-dialog')!.updateComplete;
  expect(focused()).toBe('search');
});

test.each(['zrtEventDialogCancel', 'zrtEventDialogClose'] as const)(
  'The dialog stays open while a listener prevents %s, even if Escape is pressed several times',
  async (name) => {
    const { dialog } = await openDialog();
    dialog.addEventListener(name, (event) => event.preventDefault());
    for (let times = 0; times < 4; times++) await userEvent.keyboard('{Escape}');
    (document.activeElement as HTMLElement).blur();
    for (let times = 0; times < 4; times++) await userEvent.keyboard('{Escape}');
    await expect.poll(() => isShown(dialog)).toBe(true);
    expect(dialog.open).toBe(true);
    dialog.open = false;
    await expect.poll(() => isShown(dialog)).toBe(false);
  },
);

test('Clicking outside or closing a popup inside doesn’t close the dialog', async () => {
  const { dialog } = await openDialog();
  await userEvent.click(document.documentElement, { position: { x: 5, y: 5 } });
  dialog
    .querySelector('zrt-button')!
    .dispatchEvent(new Event('dismiss', { bubbles: true, composed: true }));
  const file = dialog.appendChild(Object.assign(document.createElement('input'), { type: 'file' }));
  file.dispatchEvent(new Event('cancel', { bubbles: true }));
  expect(dialog.open).toBe(true);
});

test('Escape closes the popup first, then the dialog, and the focus returns step by step', async () => {
  render(
    html`
      <zrt-focus-manager>
        <button id="before">Before</button><button id="opener">Open</button>
        <zrt-dialog modal>
          <h2>Edit</h2>
          <zrt-popup><button slot="trigger" id="trigger">Choose</button><button id="choice">Choice</button></zrt-popup>
        </zrt-dialog>
      </zrt-focus-manager>
    `,
    container,
  );
  const dialog = container.querySelector('zrt-dialog')!;
  const press = (id: string) => userEvent.click(container.querySelector(id)!);
  container.querySelector('#opener')!.addEventListener('click', () => {
    dialog.open = true;
  });
  await press('#opener');
  await press('#trigger');
  await press('#choice');
  await userEvent.keyboard('{Escape}');
  await expect.poll(focused).toBe('trigger');
  expect(dialog.open).toBe(true);
  await userEvent.keyboard('{Escape}');
  await expect.poll(focused).toBe('opener');
  expect(dialog.open).toBe(false);
  // Gives the focus manager time to react.
  await userEvent.keyboard('{Shift}');
  expect(focused()).toBe('opener');
});

test('A dialog returns the value of its submit button, and forgets it when it opens again', async () => {
  const form = html`<form method="dialog">
    <zrt-button type="submit" value="cancel">Cancel</zrt-button>
    <zrt-button type="submit" value="remove">Remove</zrt-button>
  </form>`;
  const { dialog, firedEvents } = await openDialog({ content: form });
  const answers: string[] = [];
  dialog.addEventListener('zrtEventDialogClose', () => answers.push(dialog.returnValue));
  const submit = () => dialog.querySelector<HTMLElement>('[value=remove]')!.click();
  container.addEventListener('submit', (event) => event.preventDefault(), { once: true });
  submit();
  submit();
  await expect.poll(() => isShown(dialog)).toBe(false);
  dialog.open = true;
  await expect.poll(() => isShown(dialog)).toBe(true);
  await userEvent.keyboard('{Escape}');
  expect(answers).toEqual(['remove', '']);
  expect(firedEvents).toEqual(['Show', 'Close', 'Show', 'Cancel', 'Close']);
});

test('A close button closes the dialog, but not the drawer around it', async () => {
  const { dialog } = await openDialog();
  const onDrawerClose = vi.fn();
  container.addEventListener('quonEventClose', onDrawerClose);
  dialog
    .querySelector('zrt-button')!
    .dispatchEvent(new Event('quonEventClose', { bubbles: true, composed: true }));
  expect(dialog.open).toBe(false);
  expect(onDrawerClose).not.toHaveBeenCalled();
});

test('If a dialog is removed with the row that opened it, the focus moves to the next row', async () => {
  const onShow = vi.fn();
  const draw = (rows: string[], removedRow?: string) =>
    render(
      html`<ul>${rows.map((row) => html`<li><button id=${row}>${row}</button></li>`)}</ul>
        ${removedRow && html`<zrt-dialog open modal @zrtEventDialogShow=${onShow}><h2>Remove ${removedRow}?</h2><button id="yes">Yes</button></zrt-dialog>`}`,
      container,
    );
  draw(['one', 'two', 'three']);
  container.querySelector<HTMLElement>('#two')!.focus();
  draw(['one', 'two', 'three'], 'two');
  await expect.poll(focused).toBe('yes');
  expect(onShow).toHaveBeenCalledOnce();
  draw(['one', 'three']);
  await expect.poll(focused).toBe('three');
});

test.each([
  [
    'a question',
    html`<div data-description>It has <b>3</b> employees.</div>`,
    'It has 3 employees.',
  ],
  [
    'a question about several people',
    html`<div data-description><p>Without pay:</p><ul><li> Ann</li></ul></div>`,
    'Without pay: Ann',
  ],
  [
    'a choice',
    html`<div data-description><p>Which?</p><ul><li><p>Ann</p><button>Choose</button></li></ul></div>`,
    'Which?',
  ],
  [
    'a form',
    html`<div data-description><p>Why?</p><label>Reason <input /></label><p>At most 80 letters</p></div>`,
    'Why?',
  ],
])(
  'Screen readers read the text of %s together with the dialog’s name',
  async (_, content, description) => {
    const { dialog } = await openDialog({
      content: html`${content}<zrt-button>OK</zrt-button>`,
    });
    const texts = dialog.shadowRoot!.querySelector('dialog')!.ariaDescribedByElements!;
    expect(texts.map(({ textContent }) => textContent)).toEqual([description]);
  },
);

test.each([
  ['its heading', html`<zrt-dialog modal open><h2>Remove?</h2></zrt-dialog>`],
  [
    'an element of the page',
    html`<p id="name">Remove?</p><zrt-dialog modal open aria-labelledby="name"><p>Text</p></zrt-dialog>`,
  ],
  [
    'a label',
    html`<zrt-dialog open data-variant="danger" aria-label="Remove?"><p>Text</p><zrt-button>OK</zrt-button></zrt-dialog>`,
  ],
])('A dialog gets its accessible name from %s', async (_, content) => {
  render(content, container);
  await expect.element(page.getByRole('dialog', { name: 'Remove?' })).toBeVisible();
  // Waits for the fade-in, because colours are different during the animation.
  const animations = document.querySelector('zrt-dialog')!.shadowRoot!.getAnimations();
  await Promise.all(animations.map(({ finished }) => finished));
  const { violations } = await axe.run(document, {
    resultTypes: ['violations'],
    runOnly: ['wcag2a', 'wcag2aa', 'best-practice'],
  });
  const pageRules = ['page-has-heading-one', 'landmark-one-main', 'region'];
  const dialogViolations = violations.map(({ id }) => id).filter((id) => !pageRules.includes(id));
  expect(dialogViolations).toEqual([]);
});
