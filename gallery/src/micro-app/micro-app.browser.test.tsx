import { button, draw } from '@vandrel/framework/fixtures';
import { queryClient } from '@vandrel/quon/query-client';
import { StrictMode } from 'react';
import { beforeEach, expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { Host } from './host';

const name = page.getByRole('textbox', { name: 'Name' });

beforeEach(() => queryClient.clear());

/** The first request with each of these methods fails. */
const drawHost = ({ failing = [] }: { failing?: string[] } = {}) =>
  draw(
    <StrictMode>
      <Host workerId="w-1" failing={failing} />
    </StrictMode>,
  );

test('Unsaved changes stay if the user stays on the page, and are dropped if they leave without saving', async () => {
  const root = drawHost();
  await button('Edit').click();
  await expect.element(name).toHaveFocus();
  await userEvent.fill(name, 'Omar Finch');

  await button('Leave the page').click();
  await button('Stay').click();
  await expect.element(name).toHaveValue('Omar Finch');
  await button('Cancel').click();
  await button('Stay').click();
  await expect.element(name).toHaveValue('Omar Finch');

  await button('Leave the page').click();
  await button('Leave without saving').click();
  await button('Come back').click();
  await expect.element(page.getByText('Nadia Finch')).toBeVisible();
  root.unmount();
});

test('The user can retry after a failed load and after a failed save', async () => {
  const root = drawHost({ failing: ['GET', 'PUT'] });
  await button('Retry').click();
  await button('Edit').click();

  await userEvent.fill(name, '');
  await button('Save').click();
  await expect.element(page.getByText('Fill in this field.')).toBeVisible();
  await userEvent.fill(name, 'Omar Finch');
  await button('Save').click();
  await button('Try again').click();
  await expect.element(page.getByText('Omar Finch')).toBeVisible();
  await expect.element(button('Edit')).toHaveFocus();

  await button('Leave the page').click();
  await expect.element(button('Come back')).toBeVisible();
  root.unmount();
});
