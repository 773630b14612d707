import { button, draw } from '@vandrel/framework/fixtures';
import { useState } from 'react';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { MonthGrid } from './month-grid';

/** Opens a month with four items on the 13th, in a container with this width in pixels. */
async function monthOf(width: number) {
  const onOpen = vi.fn();
  const Month = () => {
    const [month, setMonth] = useState('2026-03');
    return (
      <MonthGrid
        label="Shifts"
        month={month}
        onMonthChange={setMonth}
        today="2026-03-13"
        weekStart={1}
        items={(day) => (day === '2026-03-13' ? ['Early', 'Noon', 'Late', 'Night'] : [])}
        render={(item) => item}
        mark={(day) => (day === '2026-03-14' ? { text: 'Pi day', isBlocked: true } : undefined)}
        moreText={(count) => `${count} more`}
        onOpen={onOpen}
      />
    );
  };
  draw(
    <div style={{ width }}>
      <Month />
    </div>,
  );
  await page.getByRole('heading', { name: 'March 2026' }).findElement();
  return onOpen;
}
const focusedText = () => document.activeElement?.textContent;

test('The keyboard moves through the days, even across months, and opens one', async () => {
  const onOpen = await monthOf(900);
  const march13 = button(/March 13.*Early.*Noon.*2 more/);
  await expect.element(march13).toBeVisible();
  march13.element().focus();
  await userEvent.keyboard('{ArrowRight}');
  expect(focusedText()).toContain('Pi day');
  await userEvent.keyboard('{End}{ArrowDown}{ArrowDown}{ArrowDown}');
  await expect.element(page.getByRole('heading', { name: 'April 2026' })).toBeVisible();
  await expect.poll(focusedText).toContain('April 5');
  await userEvent.keyboard('{PageUp}');
  await expect.poll(focusedText).toContain('March 5');
  await userEvent.keyboard('{Enter}');
  expect(onOpen).toHaveBeenCalledExactlyOnceWith('2026-03-05');
  // The whole month has only one tab stop.
  expect(document.querySelectorAll('table [tabindex="0"]')).toHaveLength(1);
});

test('On a narrow screen, the days are shown as a list that starts today', async () => {
  const onOpen = await monthOf(350);
  const dayCount = () => page.getByRole('listitem').elements().length;
  expect(dayCount()).toBe(19);
  await userEvent.click(button('Show earlier days'));
  await expect.poll(dayCount).toBe(31);
  expect(document.activeElement?.ariaLabel).toBe('Shifts');
  await userEvent.click(button(/March 13.*Night/));
  expect(onOpen).toHaveBeenCalledExactlyOnceWith('2026-03-13');
});
