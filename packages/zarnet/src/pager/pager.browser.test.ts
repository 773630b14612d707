/*
 * Operates the pager through its buttons and its field, and compares the pages it requests with
 * the page it shows. `draw` renders a pager in a new container and records each request. Indexes
 * start at 0, but the field and the status text start at 1.
 */
import { html, render } from 'lit';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import './pager';

function draw(index: number, pages: number) {
  // Returns the requested index, so that the results of the mock are the list of requests.
  const onPageChange = vi.fn((event: CustomEvent<number>) => event.detail);
  const container = document.body.appendChild(document.createElement('div'));
  render(
    html`<zrt-pager index=${index} pages=${pages} @zrtEventPagerPageChange=${onPageChange}></zrt-pager>`,
    container,
  );
  return { onPageChange, pager: container.querySelector('zrt-pager')! };
}

test('The buttons turn the pages, and keep the focus on the first and last page', async () => {
  const { onPageChange, pager } = draw(2, 4);
  // From index 2 of 0 to 3, the requests are 3, none, 0, none and 3. The second and fourth click
  // are already at an end.
  for (const name of ['next page', 'next page', 'first page', 'previous page', 'last page']) {
    // Buttons at an end have `aria-disabled`, and without `force` the click would wait for them to
    // become enabled.
    await page.getByRole('button', { name }).click({ force: true });
  }
  expect(onPageChange.mock.results.map(({ value }) => value)).toEqual([3, 0, 3]);
  await expect.element(page.getByRole('status')).toHaveTextContent('Page 4 of 4');
  // The last button still has the focus, and pressing it again must not request anything.
  await userEvent.keyboard('{Enter}');
  expect(onPageChange).toHaveBeenCalledTimes(3);
  expect(pager.shadowRoot!.activeElement).toBe(
    page.getByRole('button', { name: 'last page' }).element(),
  );
});

// 40 becomes index 39, which is limited to 4, so the field shows 5. For 0 and for text there is no
// request, and the field returns to 1.
test.each([
  { typed: '3', expected: [2], shown: '3' },
  { typed: '40', expected: [4], shown: '5' },
  { typed: '0', expected: [], shown: '1' },
  { typed: 'two', expected: [], shown: '1' },
])(
  'Typing $typed as the page number requests the pages $expected',
  async ({ typed, expected, shown }) => {
    const { onPageChange } = draw(0, 5);
    const field = page.getByLabelText('current page');
    await field.fill(typed);
    // Enter makes the browser fire the `change` event that the pager listens to.
    await userEvent.keyboard('{Enter}');
    expect(onPageChange.mock.results.map(({ value }) => value)).toEqual(expected);
    await expect.element(field).toHaveValue(shown);
  },
);

test('The page doesn’t change if a listener prevents it', async () => {
  const { pager } = draw(0, 5);
  pager.addEventListener('zrtEventPagerPageChange', (event) => event.preventDefault());
  await page.getByRole('button', { name: 'next page' }).click();
  expect(pager.index).toBe(0);
});

test('If the current page no longer exists, the pager reports the last page that does', async () => {
  // With 0 pages the number is still unknown, so index 7 stays. It is also valid for 9 pages. With
  // 3 pages the last index is 2, which is the one request.
  const { onPageChange, pager } = draw(7, 0);
  await pager.updateComplete;
  expect(pager.index).toBe(7);
  pager.pages = 9;
  await pager.updateComplete;
  pager.pages = 3;
  await pager.updateComplete;
  expect(onPageChange.mock.results.map(({ value }) => value)).toEqual([2]);
  expect(pager.index).toBe(2);
});

test('All buttons stay inside the pager when the text is enlarged', async () => {
  const { pager } = draw(0, 1250);
  pager.parentElement!.style.width = '300px';
  document.documentElement.style.fontSize = '200%';
  // The style is on the root element, which other tests share, so it is removed even if this test
  // fails.
  onTestFinished(() => document.documentElement.removeAttribute('style'));
  await pager.updateComplete;
  const { left, right } = pager.parentElement!.getBoundingClientRect();
  for (const button of page.getByRole('button').elements()) {
    const box = button.getBoundingClientRect();
    expect(box.left >= left).toBe(true);
    expect(box.right <= right).toBe(true);
  }
});
