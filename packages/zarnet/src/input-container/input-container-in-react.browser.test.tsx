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

const part = (name: string) => page.querySelector('zrt-input-container')?.shadowRoot?.querySelector<HTMLElement>(`[part~="${name}"]`);
const dropdown = () => part('dropdown');
const isOpen = () => dropdown()!.checkVisibility();

function Fields() {
  const [order, setOrder] = useState(['a', 'b', 'c']);
  const [chosen, setChosen] = useState('1');
  return (
    <>
      {order.map((name) => (
        <ZrtInputContainer key={name}>
          <select aria-label={name} value={chosen} onChange={({ target }) => setChosen(target.value)}>
            {order.map((_, index) => (
              <option key={index} value={index} label={`${name} ${index}`} />
            ))}
          </select>
        </ZrtInputContainer>
      ))}
      <button type="button" onClick={() => setOrder(order.length === 3 ? ['c', 'a'] : ['a', 'b', 'c'])}>
        Change
      </button>
    </>
  );
}

test('React can change, move and remove what stands in containers, also while a list is open', async () => {
  const failed = vi.spyOn(console, 'error');
  root.render(<Fields />);
  await vi.waitFor(() => expect(dropdown()).toBeTruthy());
  const selects = () => [...page.querySelectorAll('select')].map(({ ariaLabel, value }) => `${ariaLabel} ${value}`);
  page.querySelector('select')!.click();
  await vi.waitFor(() => expect(isOpen()).toBe(true));
  dropdown()!.querySelector<HTMLElement>('[data-value="2"]')!.click();
  await vi.waitFor(() => expect(selects()).toEqual(['a 2', 'b 2', 'c 2']));
  await vi.waitFor(() => expect(isOpen()).toBe(false));
  await userEvent.click(page.querySelector('select')!);
  await vi.waitFor(() => expect(isOpen()).toBe(true));
  page.querySelector('button')!.click();
  await vi.waitFor(() => expect(selects().map((select) => select[0])).toEqual(['c', 'a']));
  page.querySelector('button')!.click();
  await vi.waitFor(() => expect(selects()).toHaveLength(3));
  root.render(
    <ZrtInputContainer>
      <input aria-label="d" />
    </ZrtInputContainer>,
  );
  await vi.waitFor(() => expect(dropdown()).toBe(null));
  root.render(null);
  await vi.waitFor(() => expect(page.childElementCount).toBe(0));
  expect(failed).not.toHaveBeenCalled();
});

function Search({ heard }: { heard: (term: string) => void }) {
  const [term, setTerm] = useState('');
  heard(term);
  return (
    <ZrtInputContainer>
      <input type="search" aria-label="Search" value={term} onChange={({ target }) => setTerm(target.value)} />
    </ZrtInputContainer>
  );
}

test('a search whose text React keeps is emptied with its clear button', async () => {
  const heard = vi.fn();
  root.render(<Search heard={heard} />);
  await vi.waitFor(() => expect(part('reset-button')?.checkVisibility()).toBe(false));
  await userEvent.type(page.querySelector('input')!, 'Ada');
  await vi.waitFor(() => expect(part('reset-button')!.checkVisibility()).toBe(true));
  expect(heard).toHaveBeenLastCalledWith('Ada');
  await userEvent.click(part('reset-button')!);
  await vi.waitFor(() => expect(heard).toHaveBeenLastCalledWith(''));
  await userEvent.keyboard('Grace');
  await vi.waitFor(() => expect(heard).toHaveBeenLastCalledWith('Grace'));
});
