import '../styles/tokens.css';
import { html, render } from 'lit';
import { beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { isResetChange } from '../component-utils/form-values';
import { ZrtInputContainer } from './input-container';

let page: HTMLElement;
beforeEach(() => {
  page = document.body.appendChild(document.createElement('div'));
});

async function draw(content: unknown) {
  render(content, page);
  const container = page.querySelector('zrt-input-container')!;
  await container.updateComplete;
  return container;
}

const part = (container: Element, name: string) =>
  container.shadowRoot!.querySelector<HTMLElement>(`[part~="${name}"]`);
const frameOf = (container: Element) => part(container, 'input')!;

test.each([
  ['select-one', html`<select aria-label="A"></select>`],
  ['select-listbox', html`<select aria-label="A" size="4"></select>`],
  ['select-multiple', html`<select aria-label="A" multiple></select>`],
  ['textarea', html`<textarea aria-label="A"></textarea>`],
  ['checkbox', html`<input aria-label="A" type="checkbox" />`],
  ['input-email', html`<input type="hidden" /><input aria-label="A" type="email" />`],
  ['custom', html`<div></div>`],
  ['custom', html`<zrt-input-container><input aria-label="A" /></zrt-input-container>`],
  ['custom', html`<input id="a" type="checkbox" /><label for="a">A</label>`],
  ['custom', html`<label><input type="checkbox" />A</label>`],
])('An input container has the type %s around %s', async (type, control) => {
  expect((await draw(html`<zrt-input-container>${control}</zrt-input-container>`)).type).toBe(type);
});

test.each(['', '2', '3'])(
  'Each radio button stays next to its label with data-columns="%s',
  async (columns) => {
    page.style.width = '360px';
    const choices = ['Weekly', 'Every two weeks', 'Monthly'].map(
      (label, index) =>
        html`<input type="radio" id=${`choice-${index}`} /><label for=${`choice-${index}`}>${label}</label>`,
    );
    await draw(
      html`<zrt-input-container role="group" aria-label="Pay schedule" data-columns=${columns}>${choices}</zrt-input-container>`,
    );
    for (const label of page.querySelectorAll('label')) {
      const text = label.getBoundingClientRect();
      const radioButton = label.control!.getBoundingClientRect();
      expect(text.left - radioButton.right).toBeLessThan(20);
      expect(Math.abs(text.top - radioButton.top)).toBeLessThan(10);
    }
  },
);

test.each([
  ['', html`<input id="name" required />`],
  ['', html`<input id="name" aria-required="true" />`],
  ['required', html`<input id="name" />`],
])(
  'The star of a required label is read as "%s", and never repeats what the field itself says',
  async (words, control) => {
    await draw(
      html`<zrt-input-container><label slot="label" for="name" class="required">Name</label>${control}</zrt-input-container>`,
    );
    // In CSS, the text after the slash is what screen readers read instead of the star.
    expect(getComputedStyle(page.querySelector('label')!, '::after').content).toBe(
      `"*" / "${words}"`,
    );
  },
);

test('Fields and buttons in a row stay aligned when a field shows an error', async () => {
  await draw(html`
    <zrt-input-container role="group" aria-label="Match" data-layout="row">
      <zrt-input-container>
        <label slot="label" for="share">Share</label><input id="share" value="104" /><p slot="error">Enter at most 100.</p>
      </zrt-input-container>
      <zrt-button>Apply</zrt-button>
    </zrt-input-container>
  `);
  await Promise.all(
    [...page.querySelectorAll('zrt-input-container')].map((container) => container.updateComplete),
  );
  const middleOf = (selector: string) => {
    const { top, height } = page.querySelector(selector)!.getBoundingClientRect();
    return top + height / 2;
  };
  expect(Math.abs(middleOf('input') - middleOf('zrt-button'))).toBeLessThan(5);
});

test('The type of the container follows the field until the page sets one', async () => {
  const container = await draw(
    html`<zrt-input-container><input aria-label="A" /></zrt-input-container>`,
  );
  container.querySelector('input')!.type = 'date';
  await expect.poll(() => part(container, 'input-end')).not.toBe(null);
  container.type = 'custom';
  await expect.poll(() => part(container, 'container')).not.toBe(null);
});

test('Clicking next to a field focuses the field, unless the click is on a button', async () => {
  const container = await draw(html`
    <zrt-input-container><input aria-label="A" /><span slot="end">%</span><button slot="end">Help</button></zrt-input-container>
  `);
  const input = container.querySelector('input')!;
  await userEvent.click(container.querySelector('span')!);
  await expect.poll(() => document.activeElement).toBe(input);
  const onBlur = vi.fn();
  input.addEventListener('blur', onBlur);
  await userEvent.click(container.querySelector('span')!);
  expect(onBlur).not.toHaveBeenCalled();
  await userEvent.click(container.querySelector('button')!);
  await new Promise(requestAnimationFrame);
  expect(document.activeElement).not.toBe(input);
});

test('On a touchscreen, or if prevented, a click next to a field doesn’t focus it', async () => {
  const container = await draw(
    html`<zrt-input-container><input aria-label="A" /><span slot="end">%</span></zrt-input-container>`,
  );
  const press = async () => {
    await userEvent.click(container.querySelector('span')!);
    await new Promise(requestAnimationFrame);
    expect(document.activeElement).toBe(document.body);
  };
  page.addEventListener('mousedown', (event) => event.preventDefault(), { once: true });
  await press();
  vi.spyOn(ZrtInputContainer, 'isTouchDevice', 'get').mockReturnValue(true);
  await press();
});

test.each([
  [{ min: '10', max: '20', value: '15' }, '50%'],
  [{ min: '', max: '', value: '33' }, '33%'],
  [{ min: '5', max: '5', value: '5' }, '0%'],
])('A range slider with %o is filled up to %s', async ({ min, max, value }, percent) => {
  const container = await draw(html`
    <zrt-input-container><input aria-label="A" type="range" min=${min} max=${max} value=${value} /></zrt-input-container>
  `);
  expect(frameOf(container).style.getPropertyValue('--zrt-range-percent')).toBe(percent);
});

test('The filled part of a range slider updates when the user or the page changes its value', async () => {
  const container = await draw(
    html`<zrt-input-container><input aria-label="A" type="range" value="10" /></zrt-input-container>`,
  );
  const percent = () => frameOf(container).style.getPropertyValue('--zrt-range-percent');
  const range = container.querySelector('input')!;
  range.focus();
  await userEvent.keyboard('{ArrowRight}');
  await expect.poll(percent).toBe('11%');
  range.value = '70';
  await expect.poll(percent).toBe('70%');
});

test('After a form reset, each field fires one change event that is marked as a reset', async () => {
  const changes: string[] = [];
  const recordChange = (event: Event) =>
    changes.push(`${(event.target as HTMLInputElement).name} ${isResetChange(event)}`);
  await draw(html`
    <form @change=${recordChange}>
      <zrt-input-container role="group" aria-label="Address">
        <zrt-input-container><input name="street" aria-label="Street" /></zrt-input-container>
        <zrt-input-container><input name="city" aria-label="City" value="Ithaca" /></zrt-input-container>
      </zrt-input-container>
    </form>
  `);
  const form = page.querySelector('form')!;
  const city = page.querySelectorAll('zrt-input-container')[2]!;
  page.querySelector<HTMLInputElement>('[name=city]')!.value = 'Utica';
  city.requestUpdate();
  await expect.poll(() => city.matches(':state(dirty)')).toBe(true);
  form.addEventListener('reset', (event) => event.preventDefault(), { once: true });
  form.reset();
  await new Promise(requestAnimationFrame);
  expect(changes).toEqual([]);
  form.reset();
  form.reset();
  await expect.poll(() => city.matches(':state(dirty)')).toBe(false);
  expect(changes).toEqual(['street true', 'city true']);
});

test.each([
  ['text', '', 'empty'],
  ['text', 'Ada', ''],
  ['search', 'Ada', 'dirty'],
  ['date', '2026-12-07', 'dirty'],
])('A %s field that starts with "%s" has the state "%s"', async (type, value, expected) => {
  const container = await draw(
    html`<zrt-input-container><input aria-label="A" type=${type} value=${value} /></zrt-input-container>`,
  );
  const states = ['dirty', 'empty'].filter((state) => container.matches(`:state(${state})`));
  expect(states.join()).toBe(expected);
});

test('The clear button empties a search field and keeps the focus in it, unless the page prevents it', async () => {
  const onInput = vi.fn();
  const reset = vi.fn();
  const container = await draw(html`
    <zrt-input-container @zrtEventReset=${reset}>
      <input aria-label="A" type="search" value="Ada" @input=${({ target }: InputEvent) => onInput((target as HTMLInputElement).value)} />
    </zrt-input-container>
  `);
  const input = container.querySelector('input')!;
  const clear = part(container, 'reset-button')!;
  reset.mockImplementationOnce((event: Event) => event.preventDefault());
  await userEvent.click(clear);
  await expect.poll(() => document.activeElement).toBe(input);
  expect(input.value).toBe('Ada');
  await userEvent.click(clear);
  await expect.poll(() => clear.checkVisibility()).toBe(false);
  expect(onInput.mock.calls).toEqual([['']]);
  expect(reset).toHaveBeenCalledTimes(2);
  expect(document.activeElement).toBe(input);
  input.value = 'Grace';
  await expect.poll(() => clear.checkVisibility()).toBe(true);
});

test('Enabling a container enables only those fields that the page itself hadn’t disabled', async () => {
  const content = ({ disabled }: { disabled: boolean }) => html`
    <zrt-input-container ?disabled=${disabled} role="group" aria-label="A"><input aria-label="A" /><input aria-label="B" disabled /></zrt-input-container>
  `;
  const container = await draw(content({ disabled: true }));
  const states = () => [...container.querySelectorAll('input')].map(({ disabled }) => disabled);
  expect(states()).toEqual([true, true]);
  await draw(content({ disabled: false }));
  expect(states()).toEqual([false, true]);
});

test('A container looks disabled while the fieldset around it is disabled', async () => {
  const container = await draw(
    html`<fieldset disabled><zrt-input-container><input aria-label="A" /></zrt-input-container></fieldset>`,
  );
  expect(container.matches(':state(disabled)')).toBe(true);
  page.querySelector('fieldset')!.disabled = false;
  await expect.poll(() => container.matches(':state(disabled)')).toBe(false);
});
