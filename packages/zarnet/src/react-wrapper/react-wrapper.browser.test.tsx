import { delay } from 'es-toolkit';
import { act, createRef } from 'react';
import { createRoot } from 'react-dom/client';
import { beforeEach, expect, test, vi } from 'vitest';
import type { ZrtButton as ZrtButtonElement } from '../button/button';
import { ZrtButton } from '../react/button';
import { ZrtSwitch } from '../react/switch';

beforeEach(() => vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true));

function drawer() {
  const container = document.body.appendChild(document.createElement('div'));
  const root = createRoot(container);
  return (view: React.ReactNode) => {
    act(() => root.render(view));
    return container.firstElementChild as HTMLElement;
  };
}

test('React props reach the element as attributes and properties, and are removed completely', () => {
  const draw = drawer();
  const ref = createRef<ZrtButtonElement>();
  const element = draw(
    <ZrtButton
      ref={ref}
      className="wide"
      id="save"
      slot="end"
      tabIndex={-1}
      data-destructive
      data-shrink={false}
      aria-disabled
      aria-expanded={false}
      value="a"
      disabled
    >
      Save
    </ZrtButton>,
  );
  expect(ref.current).toBe(element);
  expect(element).toMatchObject({ value: 'a', disabled: true, tabIndex: -1, textContent: 'Save' });
  const attributes = () =>
    Object.fromEntries([...element.attributes].map(({ name, value }) => [name, value]));
  expect(attributes()).toMatchObject({
    class: 'wide',
    id: 'save',
    slot: 'end',
    'data-destructive': '',
    'aria-disabled': 'true',
    'aria-expanded': 'false',
  });
  expect(attributes()).not.toHaveProperty('data-shrink');
  draw(<ZrtButton>Save</ZrtButton>);
  for (const name of ['class', 'id', 'slot', 'data-destructive', 'aria-disabled'])
    expect(attributes()).not.toHaveProperty(name);
});

test('A button that is no longer a submit button doesn’t submit its form', async () => {
  const draw = drawer();
  const submitted = vi.fn((event: React.FormEvent) => event.preventDefault());
  const form = (type?: 'submit') => (
    <form onSubmit={submitted}>
      <ZrtButton type={type}>Next</ZrtButton>
    </form>
  );
  for (const type of ['submit', undefined] as const) {
    draw(form(type)).querySelector('zrt-button')!.click();
    await act(() => delay(0));
    expect(submitted).toHaveBeenCalledOnce();
  }
});

test('Events of an element reach its current React listeners', () => {
  const draw = drawer();
  const pressed = vi.fn();
  const first = vi.fn();
  const second = vi.fn();
  const element = draw(
    <ZrtSwitch onClick={pressed} onZrtEventSwitchChange={(event) => first(event.detail)} />,
  );
  act(() => element.click());
  draw(<ZrtSwitch onZrtEventSwitchChange={(event) => second(event.detail)} />);
  act(() => element.click());
  expect(pressed).toHaveBeenCalledOnce();
  expect(first.mock.calls).toEqual([[true]]);
  expect(second.mock.calls).toEqual([[false]]);
});

test('A click on an unavailable button doesn’t reach React', () => {
  const pressed = vi.fn();
  const element = drawer()(
    <ZrtButton aria-disabled onClick={pressed}>
      Save
    </ZrtButton>,
  );
  act(() => element.click());
  expect(pressed).not.toHaveBeenCalled();
});
