import '@vandrel/zarnet/styles/base.css';
import { useState } from 'react';
import { createRoot } from 'react-dom/client';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { MonthGrid } from './month-grid';

/** A month with four things on the 13th, at a width of so many pixels. */
async function monthOf(width: number) {
  const opened = vi.fn();
  const Month = () => {
    const [month, setMonth] = useState('2026-03');
    return (
      <MonthGrid
        label="Shifts"
        month={month}
        onMonth={setMonth}
        today="2026-03-13"
        weekStart={1}
        items={(day) => (day === '2026-03-13' ? ['Early', 'Noon', 'Late', 'Night'] : [])}
        render={(item) => item}
        mark={(day) => (day === '2026-03-14' ? { text: 'Pi day', isBlocked: true } : undefined)}
        more={(count) => `${count} more`}
        onOpen={opened}
      />
    );
  };
  const place = document.body.appendChild(document.createElement('main'));
  place.style.width = `${width}px`;
  const root = createRoot(place);
  onTestFinished(() => {
    root.unmount();
    place.remove();
  });
  root.render(<Month />);
  await page.getByRole('heading', { name: 'March 2026' }).findElement();
  return opened;
}
const focused = () => document.activeElement?.textContent;

test('days are walked with the keyboard, over the ends of months, and opened', async () => {
  const opened = await monthOf(900);
  await expect.element(page.getByRole('button', { name: /March 13.*Early.*Noon.*2 more/ })).toBeVisible();
  page
    .getByRole('button', { name: /March 13/ })
    .element()
    .focus();
  await userEvent.keyboard('{ArrowRight}');
  expect(focused()).toContain('Pi day');
  await userEvent.keyboard('{End}{ArrowDown}{ArrowDown}{ArrowDown}');
  await expect.element(page.getByRole('heading', { name: 'April 2026' })).toBeVisible();
  await vi.waitFor(() => expect(focused()).toContain('April 5'));
  await userEvent.keyboard('{PageUp}');
  await vi.waitFor(() => expect(focused()).toContain('March 5'));
  await userEvent.keyboard('{Enter}');
  expect(opened).toHaveBeenCalledExactlyOnceWith('2026-03-05');
  // One stop for the whole month.
  expect(document.querySelectorAll('table [tabindex="0"]')).toHaveLength(1);
});

test('where there is no room for a table the days stand below one another, from today on', async () => {
  const opened = await monthOf(350);
  const days = () => page.getByRole('listitem').elements().length;
  expect(days()).toBe(19);
  await userEvent.click(page.getByRole('button', { name: 'Show earlier days' }));
  await vi.waitFor(() => expect(days()).toBe(31));
  expect(document.activeElement?.ariaLabel).toBe('Shifts');
  await userEvent.click(page.getByRole('button', { name: /March 13.*Night/ }));
  expect(opened).toHaveBeenCalledExactlyOnceWith('2026-03-13');
});
