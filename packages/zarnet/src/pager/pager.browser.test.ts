import { html, render } from 'lit';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import './pager';

function draw(index: number, pages: number) {
  const asked = vi.fn((event: CustomEvent<number>) => event.detail);
  const container = document.body.appendChild(document.createElement('div'));
  render(
    html`<zrt-pager index=${index} pages=${pages} @zrtEventPagerPageChange=${asked}></zrt-pager>`,
    container,
  );
  return { asked, pager: container.querySelector('zrt-pager')! };
}

test('The buttons turn the pages, and keep the focus on the first and last page', async () => {
  const { asked, pager } = draw(2, 4);
  for (const name of ['next page', 'next page', 'first page', 'previous page', 'last page']) {
    await page.getByRole('button', { name }).click({ force: true });
  }
  expect(asked.mock.results.map(({ value }) => value)).toEqual([3, 0, 3]);
  await expect.element(page.getByRole('status')).toHaveTextContent('Page 4 of 4');
  await userEvent.keyboard('{Enter}');
  expect(asked).toHaveBeenCalledTimes(3);
  expect(pager.shadowRoot!.activeElement).toBe(
    page.getByRole('button', { name: 'last page' }).element(),
  );
});

test.each([
  ['3', [2], '3'],
  ['40', [4], '5'],
  ['0', [], '1'],
  ['two', [], '1'],
])('Typing %s as the page number requests the pages %j', async (typed, expected, shown) => {
  const { asked } = draw(0, 5);
  const field = page.getByLabelText('current page');
  await field.fill(typed);
  await userEvent.keyboard('{Enter}');
  expect(asked.mock.results.map(({ value }) => value)).toEqual(expected);
  await expect.element(field).toHaveValue(shown);
});

test('The page doesn’t change if a listener prevents it', async () => {
  const { pager } = draw(0, 5);
  pager.addEventListener('zrtEventPagerPageChange', (event) => event.preventDefault());
  await page.getByRole('button', { name: 'next page' }).click();
  expect(pager.index).toBe(0);
});

test('If the current page no longer exists, the pager reports the last page that does', async () => {
  const { asked, pager } = draw(7, 0);
  await pager.updateComplete;
  expect(pager.index).toBe(7);
  pager.pages = 9;
  await pager.updateComplete;
  pager.pages = 3;
  await pager.updateComplete;
  expect(asked.mock.results.map(({ value }) => value)).toEqual([2]);
  expect(pager.index).toBe(2);
});

test('All buttons stay inside the pager when the text is enlarged', async () => {
  const { pager } = draw(0, 1250);
  pager.parentElement!.style.width = '300px';
  document.documentElement.style.fontSize = '200%';
  onTestFinished(() => document.documentElement.removeAttribute('style'));
  await pager.updateComplete;
  const { left, right } = pager.parentElement!.getBoundingClientRect();
  for (const button of page.getByRole('button').elements()) {
    const box = button.getBoundingClientRect();
    expect(box.left >= left).toBe(true);
    expect(box.right <= right).toBe(true);
  }
});
