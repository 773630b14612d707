import { draw } from '@vandrel/framework/fixtures';
import { queryClient } from '@vandrel/quon/query-client';
import { StrictMode } from 'react';
import { beforeEach, expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { Host } from './host';

const press = (name: string) => page.getByRole('button', { name, exact: true }).click();
const name = page.getByRole('textbox', { name: 'Name' });

beforeEach(() => queryClient.clear());

function open(...failing: string[]) {
  const root = draw(
    <StrictMode>
      <Host workerId="w-1" failing={failing} />
    </StrictMode>,
  );
  return () => root.unmount();
}

test('unsaved work survives a refused leave, and can be left on purpose', async () => {
  const close = open();
  await press('Edit');
  await expect.element(name).toHaveFocus();
  await userEvent.fill(name, 'Omar Finch');

  await press('Leave the page');
  await press('Stay');
  await expect.element(name).toHaveValue('Omar Finch');
  await press('Cancel');
  await press('Stay');
  await expect.element(name).toHaveValue('Omar Finch');

  await press('Leave the page');
  await press('Leave without saving');
  await press('Come back');
  await expect.element(page.getByText('Nadia Finch')).toBeVisible();
  close();
});

test('a failed load and a failed save can both be tried again', async () => {
  const close = open('GET', 'PUT');
  await press('Retry');
  await press('Edit');

  await userEvent.fill(name, '');
  await press('Save');
  await expect.element(page.getByText('Fill in this field.')).toBeVisible();
  await userEvent.fill(name, 'Omar Finch');
  await press('Save');
  await press('Try again');
  await expect.element(page.getByText('Omar Finch')).toBeVisible();
  await expect.element(page.getByRole('button', { name: 'Edit' })).toHaveFocus();

  await press('Leave the page');
  await expect.element(page.getByRole('button', { name: 'Come back' })).toBeVisible();
  close();
});
