import { delay } from 'es-toolkit';
import type { ReactNode } from 'react';
import { createRoot, type Root } from 'react-dom/client';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { activeElement } from '../component-utils/focus';
import { isVisible } from '../component-utils/visibility';
import { ZrtInputContainer } from '../react/input-container';

let page: HTMLElement;
let root: Root;
const onChange = vi.fn();
beforeEach(() => {
  page = document.body.appendChild(document.createElement('div'));
  root = createRoot(page);
  onChange.mockReset();
  page.addEventListener('change', ({ target }) => onChange((target as HTMLSelectElement).value));
});
afterEach(() => root.unmount());

const methods = (
  <>
    <option value="">Choose a method</option>
    <option value="standard">Standard</option>
    <option value="exempt" disabled>
      Exempt
    </option>
    <optgroup label="By hand">
      <option value="percentage">Percentage</option>
      <option value="flat">Flat amount</option>
    </optgroup>
  </>
);

async function draw(
  options: ReactNode = methods,
  defaultValue = 'percentage',
  more: ReactNode = null,
) {
  root.render(
    <>
      <ZrtInputContainer>
        <label slot="label" htmlFor="method">
          Method
        </label>
        <select id="method" defaultValue={defaultValue}>
          {options}
        </select>
      </ZrtInputContainer>
      <button type="button">Next</button>
      {more}
    </>,
  );
  await expect.poll(dropdown).toBeTruthy();
  return page.querySelector('select')!;
}

const dropdown = () =>
  page
    .querySelector('zrt-input-container')
    ?.shadowRoot?.querySelector<HTMLElement>('[part~="dropdown"]');
const isOpen = () => dropdown()!.checkVisibility();
const untilOpen = () => expect.poll(isOpen).toBe(true);
const untilClosed = () => expect.poll(isOpen).toBe(false);
const options = () => [...dropdown()!.querySelectorAll<HTMLElement>('[role="option"]')];
const optionOf = (text: string) => options().find((option) => option.textContent?.trim() === text)!;
const focused = () => activeElement()?.textContent?.trim();

test.each([
  {
    title: 'another option',
    text: 'Standard',
    value: 'standard',
    changes: ['standard'],
    staysOpen: false,
  },
  {
    title: 'the current one',
    text: 'Percentage',
    value: 'percentage',
    changes: [],
    staysOpen: false,
  },
  {
    title: 'the placeholder',
    text: 'Choose a method',
    value: 'percentage',
    changes: [],
    staysOpen: false,
  },
  { title: 'a disabled one', text: 'Exempt', value: 'percentage', changes: [], staysOpen: true },
])(
  'Clicking $title in the list changes the value only if that is a new and valid choice',
  async ({ text, value, changes, staysOpen }) => {
    const select = await draw();
    await userEvent.click(select);
    await untilOpen();
    await userEvent.click(optionOf(text), { force: true });
    await (staysOpen ? untilOpen() : untilClosed());
    expect(select.value).toBe(value);
    expect(onChange.mock.calls.flat()).toEqual(changes);
    expect(document.activeElement).toBe(select);
  },
);

test('The user can choose an empty option if the page allows it', async () => {
  const select = await draw(
    <>
      <option value="" data-allow-empty label="None" />
      <option value="a" label="A" />
    </>,
    'a',
  );
  for (const _ of [1, 2]) {
    await userEvent.click(select);
    await untilOpen();
    optionOf('None').click();
    await untilClosed();
  }
  expect(onChange.mock.calls).toEqual([['']]);
});

test('Works by keyboard, and returns the focus when it closes', async () => {
  const select = await draw();
  select.focus();
  await userEvent.keyboard('{ArrowDown}');
  await expect.poll(focused).toBe('Percentage');
  await userEvent.keyboard('{ArrowDown}');
  expect(focused()).toBe('Flat amount');
  await userEvent.keyboard('{Home}');
  expect(focused()).toBe('Standard');
  await userEvent.keyboard('{Escape}');
  await untilClosed();
  expect(document.activeElement).toBe(select);
  expect(select.value).toBe('percentage');
  await userEvent.keyboard('{Enter}');
  await expect.poll(focused).toBe('Percentage');
  await userEvent.keyboard('flat');
  expect(focused()).toBe('Flat amount');
  await userEvent.keyboard('{Enter}');
  await untilClosed();
  expect(onChange.mock.calls).toEqual([['flat']]);
  expect(document.activeElement).toBe(select);
  await userEvent.keyboard('{F4}');
  await expect.poll(focused).toBe('Flat amount');
});

test('The page sees the select lose the focus only when the user leaves its list', async () => {
  const select = await draw(methods, '');
  const onBlur = vi.fn();
  for (const name of ['blur', 'focusout']) select.addEventListener(name, () => onBlur(name));
  select.focus();
  await userEvent.keyboard('{Enter}');
  await expect.poll(focused).toBe('Standard');
  expect(onBlur).not.toHaveBeenCalled();
  await userEvent.keyboard('{Tab}');
  await untilClosed();
  expect(focused()).toBe('Next');
  expect(onBlur.mock.calls).toEqual([['blur'], ['focusout']]);
});

test.each([
  ['percentage', 'Flat amount'],
  ['', 'Standard'],
])(
  'After a click with "%s" selected, the first arrow key moves to %s',
  async (chosen, expected) => {
    const select = await draw(methods, chosen);
    await userEvent.click(select);
    await untilOpen();
    expect(document.activeElement).toBe(select);
    await userEvent.keyboard('{ArrowDown}');
    await expect.poll(focused).toBe(expected);
  },
);

test('A space within a typed word belongs to the search, and any other space opens the list', async () => {
  const reasons = ['The check was lost', 'The amount is wrong', 'The clerk was wrong'].map(
    (reason) => <option key={reason}>{reason}</option>,
  );
  const select = await draw(reasons, 'The check was lost');
  select.focus();
  await userEvent.keyboard('the cl');
  expect(select.value).toBe('The clerk was wrong');
  expect(isOpen()).toBe(false);
  await delay(1100);
  await userEvent.keyboard('{Home} ');
  await untilOpen();
});

test('An unavailable select keeps its value and doesn’t open', async () => {
  const select = await draw();
  select.ariaDisabled = 'true';
  await userEvent.click(select, { force: true });
  await userEvent.keyboard('{Enter}{ArrowDown}s');
  expect(isOpen()).toBe(false);
  expect(select.value).toBe('percentage');
  select.ariaDisabled = null;
  await userEvent.keyboard('s');
  expect(onChange.mock.calls).toEqual([['standard']]);
});

test.each([
  ['the select', (select: Element) => userEvent.click(select)],
  ['the list', () => userEvent.keyboard(' ')],
])('Pressing Tab in %s moves to the next field and changes nothing', async (_, open) => {
  const select = await draw();
  select.focus();
  await open(select);
  await untilOpen();
  await userEvent.tab();
  await untilClosed();
  expect(focused()).toBe('Next');
  expect(onChange).not.toHaveBeenCalled();
});

test('Clicking the label or the frame opens the list, and another click closes it', async () => {
  await draw();
  for (const place of ['label', 'zrt-input-container']) {
    const target = page.querySelector<HTMLElement>(place)!;
    // Clicks at the edge of the frame, next to the select.
    const position = {
      x: place === 'label' ? 5 : target.clientWidth - 3,
      y: target.clientHeight - 10,
    };
    await userEvent.click(target, { position });
    await untilOpen();
    await userEvent.click(target, { position });
    await untilClosed();
  }
  await userEvent.click(page.querySelector('select')!);
  await untilOpen();
  await userEvent.click(document.documentElement, { position: { x: 700, y: 800 } });
  await untilClosed();
});

test('Screen readers get the names of the list and its groups, and the selected option', async () => {
  const select = await draw();
  select.click();
  await untilOpen();
  const list = dropdown()!.querySelector('[role="listbox"]')!;
  expect(list.ariaLabel).toBe('Method');
  expect(list.querySelector('[role="group"]')!.ariaLabel).toBe('By hand');
  expect(options().filter(({ ariaSelected }) => ariaSelected === 'true')).toEqual([
    optionOf('Percentage'),
  ]);
  expect(options().filter(({ ariaDisabled }) => ariaDisabled === 'true')).toEqual([
    optionOf('Choose a method'),
    optionOf('Exempt'),
  ]);
  expect(select.ariaExpanded).toBe('true');
});

test('The text of an option or a group is never treated as HTML', async () => {
  const markup = '"><img src=x onerror=alert(1)>';
  const select = await draw(
    <optgroup label={markup}>
      <option value={markup}>{markup}</option>
    </optgroup>,
  );
  select.click();
  await untilOpen();
  expect(dropdown()!.querySelector('img')).toBe(null);
  expect(options()[0]!.dataset.value).toBe(markup);
  expect(dropdown()!.querySelector('[part="optgroup-label"]')!.textContent).toBe(markup);
});

test('A long list opens at the selected option', async () => {
  const towns = Array.from({ length: 2000 }, (_, index) => (
    <option key={index} value={index} label={`Town ${index}`} />
  ));
  const select = await draw(towns, '1234');
  await userEvent.click(select);
  await expect.poll(() => isVisible(optionOf('Town 1234'))).toBe(true);
});
