import { useState } from 'react';
import { createRoot, type Root } from 'react-dom/client';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { ZrtInputContainer } from '../react/input-container';

let page: HTMLElement;
let root: Root;
beforeEach(() => {
  page = document.body.appendChild(document.createElement('div'));
  root = createRoot(page);
});
afterEach(() => root.unmount());

const part = (name: string) =>
  page
    .querySelector('zrt-input-container')
    ?.shadowRoot?.querySelector<HTMLElement>(`[part~="${name}"]`);
const dropdown = () => part('dropdown');
const isOpen = () => dropdown()!.checkVisibility();

function Fields() {
  const [order, setOrder] = useState(['a', 'b', 'c']);
  const [chosen, setChosen] = useState('1');
  return (
    <>
      {order.map((name) => (
        <ZrtInputContainer key={name}>
          <select
            aria-label={name}
            value={chosen}
            onChange={({ target }) => setChosen(target.value)}
          >
            {order.map((_, index) => (
              <option key={index} value={index} label={`${name} ${index}`} />
            ))}
          </select>
        </ZrtInputContainer>
      ))}
      <button
        type="button"
        onClick={() => setOrder(order.length === 3 ? ['c', 'a'] : ['a', 'b', 'c'])}
      >
        Change
      </button>
    </>
  );
}

test('React can change, move and remove fields, even while a list is open', async () => {
  const logError = vi.spyOn(console, 'error');
  root.render(<Fields />);
  await expect.poll(dropdown).toBeTruthy();
  const selects = () =>
    [...page.querySelectorAll('select')].map(({ ariaLabel, value }) => `${ariaLabel} ${value}`);
  page.querySelector('select')!.click();
  await expect.poll(isOpen).toBe(true);
  dropdown()!.querySelector<HTMLElement>('[data-value="2"]')!.click();
  await expect.poll(selects).toEqual(['a 2', 'b 2', 'c 2']);
  await expect.poll(isOpen).toBe(false);
  await userEvent.click(page.querySelector('select')!);
  await expect.poll(isOpen).toBe(true);
  page.querySelector('button')!.click();
  await expect.poll(() => selects().map((select) => select[0])).toEqual(['c', 'a']);
  page.querySelector('button')!.click();
  await expect.poll(selects).toHaveLength(3);
  root.render(
    <ZrtInputContainer>
      <input aria-label="d" />
    </ZrtInputContainer>,
  );
  await expect.poll(dropdown).toBe(null);
  root.render(null);
  await expect.poll(() => page.childElementCount).toBe(0);
  expect(logError).not.toHaveBeenCalled();
});

function Search({ onTerm }: { onTerm: (term: string) => void }) {
  const [term, setTerm] = useState('');
  onTerm(term);
  return (
    <ZrtInputContainer>
      <input
        type="search"
        aria-label="Search"
        value={term}
        onChange={({ target }) => setTerm(target.value)}
      />
    </ZrtInputContainer>
  );
}

test('The clear button empties a search field that React controls', async () => {
  const onChange = vi.fn();
  root.render(<Search onTerm={onChange} />);
  await expect.poll(() => part('reset-button')?.checkVisibility()).toBe(false);
  await userEvent.type(page.querySelector('input')!, 'Ada');
  await expect.poll(() => part('reset-button')!.checkVisibility()).toBe(true);
  expect(onChange).toHaveBeenLastCalledWith('Ada');
  await userEvent.click(part('reset-button')!);
  await expect.poll(() => onChange).toHaveBeenLastCalledWith('');
  await userEvent.keyboard('Grace');
  await expect.poll(() => onChange).toHaveBeenLastCalledWith('Grace');
});
