import { workerTaskTypes } from '@vandrel/people/codes';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';

test('If the browser blocks the tax credit questions, a click opens them, and returning completes the task', async () => {
  const open = vi.spyOn(window, 'open').mockReturnValue(null);
  const { world } = await openApplication(manifest, 'ONBOARDING', 'starter');
  await button('Start Tax credit questions').click();
  await expect.element(page.getByText('Your browser has blocked the questions')).toBeVisible();
  const replace = vi.fn();
  open.mockReturnValue({ location: { replace }, close: vi.fn() } as never);
  await button('Open questions').click();
  await expect
    .poll(() => replace)
    .toHaveBeenCalledWith(expect.stringContaining('/tax-credit/A10071/'));
  // Each address is only valid for a short time, so the second click needs a new one.
  expect(replace.mock.calls[0]![0]).not.toContain(open.mock.calls[0]![0]);

  const { onboarding } = world.book('people', 'A10071');
  const person = onboarding.newcomers.find(({ weid }) => weid === 'W1031')!;
  onboarding.complete(
    onboarding.tasksOf(person).find(({ taskType }) => taskType === workerTaskTypes.TAX_CREDIT)!,
  );
  document.dispatchEvent(new Event('visibilitychange'));
  await expect.element(page.getByText('You’ve answered all questions')).toBeVisible();
  await button('Close').click();
  await expect.element(button('View Tax credit questions')).toBeVisible();
});

test.each([
  ['Hire Date 2026-01-05 has passed', 'It’s too late for these questions'],
  ['No EFX Config found for client 7', 'There are no questions for you'],
  ['hire date', 'These questions aren’t for you'],
])(
  'An employee who can’t answer the tax credit questions is told why, and no window opens: %s',
  async (ineligibleReason, explanation) => {
    const open = vi.spyOn(window, 'open').mockReturnValue(null);
    const { alter } = await openApplication(manifest, 'ONBOARDING', 'starter');
    alter('tax-credit-screening', (answer) => {
      answer.content = { ineligibleReason };
    });
    await button('Start Tax credit questions').click();
    await expect.element(page.getByText(explanation)).toBeVisible();
    await button('Close').last().click();
    await expect.element(page.getByText(explanation)).not.toBeInTheDocument();
    expect(open).not.toHaveBeenCalled();
  },
);

test('Tax credit questions that can no longer be answered aren’t an open task', async () => {
  const { world } = await openApplication(manifest, 'ONBOARDING', 'starter');
  world.advanceClock(30 * 86_400_000);
  await button('Start Tax credit questions').click();
  await expect.element(page.getByText('It’s too late for these questions')).toBeVisible();
  await button('Close').last().click();
  await expect.element(button('View Tax credit questions')).toBeVisible();
});
