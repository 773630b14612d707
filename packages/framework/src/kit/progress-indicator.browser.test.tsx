import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { draw } from '../fixtures/fixtures';
import { inject } from '../injector/injector';
import { ProgressService } from '../progress/progress';
import { QelProgressIndicator } from './progress-indicator';

test('The indicator covers the content until the last activity ends, and keeps what was typed', async () => {
  const { loading } = inject(ProgressService);
  draw(
    <QelProgressIndicator activity="checks">
      <input aria-label="Hours" />
    </QelProgressIndicator>,
  );
  const hours = page.getByLabelText('Hours');
  await hours.fill('80');
  const ends: (() => void)[] = [];
  for (const _load of [1, 2])
    void loading.registerActivity('checks', new Promise<void>((end) => ends.push(end)));
  await expect.element(page.getByText('Loading')).toBeInTheDocument();
  await expect.element(hours).not.toBeVisible();
  ends[0]!();
  await Promise.resolve();
  await expect.element(hours).not.toBeVisible();
  ends[1]!();
  await expect.element(hours).toBeVisible();
  await expect.element(hours).toHaveValue('80');
});

test.each([
  [undefined, true],
  [false, true],
  [true, false],
])('With done set to %s, the indicator covers the content: %s', async (done, covered) => {
  draw(
    <QelProgressIndicator done={done} skin="spinner">
      <button type="button">Edit</button>
    </QelProgressIndicator>,
  );
  await expect.poll(() => document.querySelector('button')).not.toBeNull();
  document.querySelector('button')!.focus();
  expect(document.activeElement?.textContent !== 'Edit').toBe(covered);
});
