import { UserCancellationError } from '@vandrel/framework/errors';
import { onEvent } from '@vandrel/framework/eventing';
import { button } from '@vandrel/framework/fixtures';
import { provide } from '@vandrel/framework/injector';
import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { ClientSessionManager } from '../client-access/client-session-manager';
import { askToLeaveForClassic } from './classic-notice';

beforeEach(() => localStorage.clear());

test('Closing the notice keeps the user on the page, and “Don’t show this again” skips it next time', async () => {
  // A page with unsaved changes, on which the user chooses to stay.
  const leaving = vi.fn(() => Promise.reject(new UserCancellationError()));
  onEvent('VANDREL_GLOBAL_NAVIGATION_REQUESTED', leaving);
  provide(ClientSessionManager, { resume: async () => undefined });
  // Two calls, as after a double click.
  const closedNotices = Promise.all([askToLeaveForClassic(), askToLeaveForClassic()]);
  await button('Close').click();
  await closedNotices;
  expect(leaving).not.toHaveBeenCalled();

  const continuedNotice = askToLeaveForClassic();
  await page.getByLabelText('Don’t show this again').click();
  await button('Continue').click();
  await continuedNotice;
  await askToLeaveForClassic();
  expect(leaving).toHaveBeenCalledTimes(2);
  expect(localStorage.getItem('vandrel.app.landing.shared.hideBackToClassicDialog')).toBe('true');
});
