import { observer } from 'mobx-react-lite';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { useController } from '../controller/controller';
import { button, draw } from '../fixtures/fixtures';
import { type PageQuery, Pages } from '../pages/pages';
import { MoreRows } from './more-rows';

test('The first page loads by itself, the user loads further ones, and the focus is never lost', async () => {
  const loadPage = vi.fn(async ({ skip }: PageQuery) => ({
    rows: [...'abcde'].slice(skip, skip + 2),
    total: 5,
  }));
  loadPage.mockRejectedValueOnce(new Error('Offline'));
  const Letters = observer(() => {
    const letters = useController(() => new Pages(loadPage));
    return (
      <>
        <p>{letters.rows.join('')}</p>
        <MoreRows pages={letters} failed="No letters" autoId="more" />
      </>
    );
  });
  draw(<Letters />);
  await expect.element(page.getByRole('alert')).toHaveTextContent('No letters');
  const press = async (name: string) => {
    await expect.element(button(name)).toBeVisible();
    await userEvent.keyboard('{Tab}{Enter}');
  };
  await press('Try again');
  await expect.element(page.getByText('2 of 5 shown')).toBeVisible();
  loadPage.mockRejectedValueOnce(new Error('Offline'));
  await press('Show more');
  await press('Try again');
  await expect.element(page.getByText('abcd')).toBeVisible();
  await press('Show more');
  await expect.element(page.getByText('abcde')).toBeVisible();
  expect(page.getByRole('button').elements()).toEqual([]);
  expect(document.activeElement?.getAttribute('data-vndlautoid')).toBe('more');
});
