import { button } from '@vandrel/framework/fixtures';
import { Logger } from '@vandrel/framework/logger';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { showToolbox } from './toolbox';

const reviewData = 'vandrel.native.appReview.data';
const press = (name: string) => button(name).click();

test('Lowering a logger’s level in the toolbox shows more messages at once', async () => {
  vi.spyOn(console, 'debug').mockImplementation(() => undefined);
  localStorage.clear();
  const logger = Logger.get('vandrel.test.toolbox');
  await showToolbox();
  const log = page.getByRole('textbox', { name: 'Log' });
  await expect.element(log).toBeVisible();
  logger.debug('too quiet');
  await page.getByLabelText('vandrel.test.toolbox').selectOptions('DEBUG');
  logger.debug('now', 'heard');
  await expect
    .element(log)
    .toHaveValue(
      expect.stringMatching(/^\nDEBUG\n[\d-]+T.*\n\[vandrel\.test\.toolbox\]\nnow heard\n\n$/),
    );

  Logger.get('vandrel.test.loaded.later');
  await page.getByRole('searchbox', { name: 'Find a logger' }).fill('later');
  await expect.element(page.getByLabelText('vandrel.test.loaded.later')).toBeVisible();

  await expect.element(page.getByText('Not set')).toBeVisible();
  await press('End the quiet period');
  expect(localStorage.getItem(reviewData)).toBeNull();
  localStorage.setItem(reviewData, JSON.stringify({ quietUntil: Date.now() + 60_000, asked: 2 }));
  await press('End the quiet period');
  await expect.element(page.getByText(/^Quiet until/)).toBeVisible();
  const { quietUntil, asked } = JSON.parse(localStorage.getItem(reviewData)!);
  expect(quietUntil).toBeLessThan(Date.now());
  expect(asked).toBe(2);
});
