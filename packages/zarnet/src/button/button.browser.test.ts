import { delay } from 'es-toolkit';
import { html, render } from 'lit';
import { beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import './button';

let container: HTMLElement;
beforeEach(() => {
  container = document.body.appendChild(document.createElement('div'));
});

function draw(content: unknown) {
  render(content, container);
  return container.querySelector('zrt-button')!;
}

test.each([
  ['Enter', 1],
  ['Space', 1],
  ['KeyA', 0],
  ['ArrowDown', 0],
])('Pressing the key %s clicks the button %i times', async (code, times) => {
  const onClick = vi.fn();
  const button = draw(html`<zrt-button @click=${onClick}>Save</zrt-button>`);
  await userEvent.tab();
  expect(document.activeElement).toBe(button);
  await userEvent.keyboard(`[${code}]`);
  expect(onClick).toHaveBeenCalledTimes(times);
});

test('Holding a key down clicks the button only once', () => {
  const onClick = vi.fn();
  const button = draw(html`<zrt-button @click=${onClick}>Save</zrt-button>`);
  for (const repeat of [false, true, true])
    button.dispatchEvent(new KeyboardEvent('keydown', { code: 'NumpadEnter', repeat }));
  expect(onClick).toHaveBeenCalledOnce();
});

test('Pressing a key in a field inside the button doesn’t click it', async () => {
  const onClick = vi.fn();
  draw(
    html`<zrt-button data-variant="container" @click=${onClick}><input aria-label="Amount" /></zrt-button>`,
  );
  container.querySelector('input')!.focus();
  await userEvent.keyboard(' ');
  expect(onClick).not.toHaveBeenCalled();
});

test.each([
  ['disabled', html`<zrt-button type="submit" disabled><b>Save</b></zrt-button>`, false],
  [
    'in a disabled group',
    html`<fieldset disabled><zrt-button type="submit"><b>Save</b></zrt-button></fieldset>`,
    false,
  ],
  [
    'unavailable',
    html`<zrt-button type="submit" aria-disabled="true"><b>Save</b></zrt-button>`,
    true,
  ],
  ['busy', html`<zrt-button type="submit" aria-busy="true"><b>Save</b></zrt-button>`, true],
])('A button that is %s neither clicks nor submits', async (_, content, focusable) => {
  const onAction = vi.fn();
  const button = draw(html`<form @click=${onAction} @submit=${onAction}>${content}</form>`);
  button.addEventListener('click', onAction);
  button.focus();
  expect(document.activeElement === button).toBe(focusable);
  button.click();
  button.querySelector('b')!.click();
  await userEvent.keyboard('{Enter}');
  await delay(0);
  expect(onAction).not.toHaveBeenCalled();
});

test('A dialog form returns the value of the clicked button', async () => {
  draw(html`
    <dialog>
      <form method="dialog">
        <zrt-button type="submit" value="cancel">Cancel</zrt-button>
        <zrt-button type="submit" value="confirm">Confirm</zrt-button>
      </form>
    </dialog>
  `);
  const dialog = container.querySelector('dialog')!;
  dialog.showModal();
  container.querySelectorAll('zrt-button')[1]!.click();
  await expect.poll(() => dialog.open).toBe(false);
  expect(dialog.returnValue).toBe('confirm');
  expect(dialog.querySelector('form')!.children).toHaveLength(2);
});

const native = html`<button>Native</button>`;
const own = (more: { disabled?: boolean; busy?: boolean } = {}) => html`
  <zrt-button type="submit" name="by" value="own" ?disabled=${more.disabled} aria-busy=${more.busy}>Save</zrt-button>
`;
const second = html`<input name="second" aria-label="Second" />`;
test.each([
  ['one field', own(), ['changed', 'own']],
  ['several fields', html`${second}${own()}`, ['changed', 'own']],
  ['a disabled button', own({ disabled: true }), ['changed']],
  ['a busy button', html`${second}${own({ busy: true })}`, ['changed']],
  ['a native button after it', html`${own()}${native}`, ['changed', 'own']],
  ['a native button before it', html`${native}${own()}`, ['changed', 'Native']],
  ['a button that submits nothing', html`${second}<zrt-button>Help</zrt-button>`, ['changed']],
])(
  'In a form with %s, pressing Enter in a field submits only if the button allows it',
  async (_, content, expected) => {
    const happened: unknown[] = [];
    draw(html`
    <form
      @change=${() => happened.push('changed')}
      @submit=${(event: SubmitEvent) => {
        event.preventDefault();
        happened.push(
          new FormData(event.target as HTMLFormElement, event.submitter).get('by') ??
            event.submitter?.textContent,
        );
      }}
    >
      <input name="first" aria-label="First" />${content}
    </form>
  `);
    const children = container.querySelector('form')!.childElementCount;
    await userEvent.type(container.querySelector('input')!, 'Ada{Enter}');
    await expect.poll(() => happened).toEqual(expected);
    await delay(0);
    expect(happened).toEqual(expected);
    expect(container.querySelector('form')!.childElementCount).toBe(children);
  },
);

test('A button can submit or reset a form elsewhere on the page', async () => {
  const submitted = vi.fn((event: SubmitEvent) => {
    event.preventDefault();
    return Object.fromEntries(new FormData(event.target as HTMLFormElement, event.submitter));
  });
  const reset = vi.fn();
  const button = draw(html`
    <form id="elsewhere" @submit=${submitted} @reset=${reset}><input name="amount" value="5" aria-label="Amount" /></form>
    <zrt-button type="submit" form="elsewhere" name="action" value="save">Save</zrt-button>
    <zrt-button type="reset" form="elsewhere">Reset</zrt-button>
  `);
  container.addEventListener('click', (event) => event.preventDefault(), { once: true });
  button.click();
  button.click();
  await expect.poll(() => submitted).toHaveBeenCalledOnce();
  expect(submitted).toHaveReturnedWith({ amount: '5', action: 'save' });
  container.querySelector<HTMLElement>('[type=reset]')!.click();
  await expect.poll(() => reset).toHaveBeenCalledOnce();
});
