/*
 * Drives the AI fields with real focus, typing and clicks, and reads their state from the rendered
 * class names. A field is 'active' while it has the focus and is compared with its recommendation
 * only when it loses it, so the tests leave the field before they check the result. Each test
 * draws its own fields and calls `end` when it is done.
 */
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { draw } from '../hooks/fixture';
import { AiInput, AiSelectInput, AiSparksIconSm, AiTimeInput } from './ai-inputs';

const field = page.getByRole('textbox');
/**
 * `AiField` puts the state last in the class list. With an error that is 'invalid', whatever the
 * treatment is.
 */
const treatment = () => document.querySelector('zrt-input-container')!.className.split(' ').at(-1);
const hasSparkle = () => document.querySelector('[slot=info]') !== null;

test('A text field shows whether it still has the recommended value', async () => {
  const onChange = vi.fn();
  const { redraw, end } = draw(
    <AiInput
      label="Rate"
      aiRecommendedValue="24"
      tooltipText="Usual"
      valuePattern={/^\d*$/g}
      onChange={onChange}
    />,
  );
  expect(treatment()).toBe('ai-default');
  expect(hasSparkle()).toBe(true);
  await field.click();
  expect(treatment()).toBe('active');
  // The pattern allows only digits, so the "x" is dropped and the "5" turns "24" into "245".
  await userEvent.keyboard('{End}x5');
  await userEvent.tab();
  expect(treatment()).toBe('user-edited');
  // The refused "x" causes no call of its own.
  expect(onChange.mock.calls).toEqual([['245']]);
  await userEvent.fill(field, '24');
  await userEvent.tab();
  expect(treatment()).toBe('ai-default');
  redraw(<AiInput label="Rate" aiRecommendedValue="24" error="Too low" />);
  const input = field.element();
  expect(treatment()).toBe('invalid');
  expect(input.ariaInvalid).toBe('true');
  // The input must refer to the error by the id that `AiField` derives from the field id,
  // otherwise screen readers can't connect the two.
  expect(document.getElementById(input.getAttribute('aria-errormessage')!)?.textContent).toBe(
    'Too low',
  );
  end();
});

test('A select field shows whether it has the recommended option, and belongs to its form', async () => {
  const options = [
    { value: 'W', label: 'Every week' },
    { value: 'B', label: 'Every two weeks' },
  ];
  // The button gives the focus a place to go, which ends the 'active' state. Without a recommended
  // value of its own, the field treats its default "B" as the recommendation.
  const { end } = draw(
    <form>
      <AiSelectInput label="Frequency" name="frequency" defaultValue="B" options={options} />
      <button type="button">Next</button>
    </form>,
  );
  // Waits for the element's own list. Until then the browser's list would open, which tests can't
  // use.
  await expect
    .poll(() =>
      document.querySelector('zrt-input-container')!.shadowRoot!.querySelector('[part~=dropdown]'),
    )
    .toBeTruthy();
  const read = () => new FormData(document.querySelector('form')!).get('frequency');
  const choose = async (option: string) => {
    await page.getByRole('combobox').click();
    await page.getByRole('option', { name: option, exact: true }).last().click();
    // Choosing an option leaves the focus in the field, so the choice isn't judged yet.
    expect(treatment()).toBe('active');
    await page.getByRole('button', { name: 'Next' }).click();
  };
  expect(read()).toBe('B');
  expect(treatment()).toBe('ai-default');
  await choose('Every week');
  expect(read()).toBe('W');
  expect(treatment()).toBe('user-edited');
  await choose('Every two weeks');
  expect(read()).toBe('B');
  expect(treatment()).toBe('ai-default');
  end();
});

test('A time field reads what the user types, and restores the last time if that is invalid', async () => {
  const onChange = vi.fn();
  const { redraw, end } = draw(
    <AiTimeInput
      label="Start"
      aiRecommendedValue="21:30"
      tooltipText="Usual"
      onChange={onChange}
    />,
  );
  const leaveWith = async (text: string) => {
    await userEvent.fill(field, text);
    await userEvent.tab();
    return [(field.element() as HTMLInputElement).value, treatment()];
  };
  expect(treatment()).toBe('ai-default');
  expect(hasSparkle()).toBe(true);
  expect(await leaveWith('8')).toEqual(['8:00 AM', 'user-edited']);
  // "abc" can't be parsed, so the field returns to the time from the previous step.
  expect(await leaveWith('abc')).toEqual(['8:00 AM', 'user-edited']);
  expect(await leaveWith('9:30pm')).toEqual(['9:30 PM', 'ai-default']);
  // Three entries but two calls: the invalid one isn't reported. The values have the 24-hour form,
  // unlike the displayed text.
  expect(onChange.mock.calls).toEqual([['08:00'], ['21:30']]);
  // The new `key` makes React mount a new field. A mere redraw would keep the old treatment, as
  // `useState` uses its initial value only once. With a provider name, the field starts as edited
  // and has no icon, despite its tooltip text.
  redraw(
    <AiTimeInput
      key="clock"
      label="Start"
      aiRecommendedValue="21:30"
      tooltipText="Usual"
      providerName="Time clock"
    />,
  );
  expect(treatment()).toBe('user-edited');
  expect(hasSparkle()).toBe(false);
  end();
});

test('Two icons on the same page use separate gradients', () => {
  const { end } = draw([<AiSparksIconSm key="a" />, <AiSparksIconSm key="b" />]);
  const icons = [...document.body.querySelectorAll('svg')];
  const gradients = icons.map((icon) => icon.querySelector('linearGradient')!.id);
  // Ids are shared by the whole document, so with equal ones both icons would refer to the first
  // gradient.
  expect(new Set(gradients).size).toBe(2);
  expect(icons.map((icon) => icon.querySelector('path')!.getAttribute('fill'))).toEqual(
    gradients.map((id) => `url(#${id})`),
  );
  end();
});
