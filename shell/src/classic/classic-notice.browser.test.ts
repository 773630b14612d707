import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { goBackToClassic } from '../session/back-to-classic';
import { leaveForClassic } from './classic-notice';

vi.mock('../session/back-to-classic', () => ({ goBackToClassic: vi.fn(async () => undefined) }));
const button = (name: string) => page.getByRole('button', { name, exact: true });

beforeEach(() => {
  localStorage.clear();
  vi.mocked(goBackToClassic).mockClear();
});

test('who closes the notice stays; who has asked not to see it again leaves without it', async () => {
  // Of a double click.
  const closed = Promise.all([leaveForClassic(), leaveForClassic()]);
  await button('Close').click();
  await closed;
  expect(goBackToClassic).not.toHaveBeenCalled();

  const left = leaveForClassic();
  await page.getByLabelText('Don’t show this again').click();
  await button('Continue').click();
  await left;
  await leaveForClassic();
  expect(goBackToClassic).toHaveBeenCalledTimes(2);
  expect(localStorage.getItem('vandrel.app.landing.shared.hideBackToClassicDialog')).toBe('true');
});
