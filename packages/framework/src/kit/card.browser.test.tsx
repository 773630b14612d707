import { useState } from 'react';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { button, draw } from '../fixtures/fixtures';
import { QelCard } from './card';

test('A card opens and closes by itself, or as its parent component decides', async () => {
  const onToggle = vi.fn();
  function Cards() {
    const [open, setOpen] = useState(false);
    return (
      <>
        <QelCard header="Own" collapsible onToggle={onToggle}>
          Three reviews
        </QelCard>
        <QelCard header="Led" collapsible open={open}>
          Two tasks
        </QelCard>
        <button type="button" onClick={() => setOpen(true)}>
          Show tasks
        </button>
      </>
    );
  }
  draw(<Cards />);
  const reviews = page.getByText('Three reviews');
  const tasks = page.getByText('Two tasks');
  await expect.element(tasks).not.toBeVisible();
  await button('Own').click();
  await expect.element(reviews).not.toBeVisible();
  await button('Own').click();
  await expect.element(reviews).toBeVisible();
  expect(onToggle.mock.calls).toEqual([[false], [true]]);

  await button('Led').click();
  await expect.element(button('Led')).toHaveAttribute('aria-expanded', 'false');
  await expect.element(tasks).not.toBeVisible();
  await button('Show tasks').click();
  await expect.element(tasks).toBeVisible();
  await expect.element(button('Led')).toHaveAttribute('aria-expanded', 'true');
});
