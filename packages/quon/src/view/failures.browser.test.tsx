/*
 * Draws the views that stand in for a failed or unfinished view, and presses their buttons as a
 * user would. Each test renders through `draw`, checks the DOM or a mock, and finishes with `end`.
 * The retry tests need their order of steps: every press changes how many failures have been
 * counted, and that number decides whether another retry is offered. The stage header tests check
 * how the name of its back button is chosen.
 */
import { promiseWithResolvers } from '@vandrel/core/promise-with-resolvers';
import { button } from '@vandrel/framework/fixtures';
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { draw } from '../hooks/fixture';
import { ErrorBoundary, ErrorBoundaryFallback } from './error-boundary';
import { ErrorDialog } from './error-dialog';
import { ErrorsWrapper } from './errors-wrapper';
import { StageHeader } from './stage-header';

const press = (name: string) => button(name).click();
// Buttons are looked up by their English names, so the language of the page is fixed before each
// test.
beforeEach(() => document.documentElement.setAttribute('lang', 'en'));

// The limit lies between 3 and 4: an error with `count` 3 still gets a button, one with 4 doesn't.
// Without `onRetry` there is no button, whatever the error.
test.each([
  { error: undefined, onRetry: vi.fn(), offered: true },
  { error: { count: 3 }, onRetry: vi.fn(), offered: true },
  { error: { count: 4 }, onRetry: vi.fn(), offered: false },
  { error: undefined, onRetry: undefined, offered: false },
])(
  'The error $error offers a retry only if one is left (case %#)',
  ({ error, onRetry, offered }) => {
    const { end } = draw(<ErrorBoundaryFallback error={error} onRetry={onRetry} testId="taxes" />);
    expect(document.querySelector('[role=alert]')?.getAttribute('data-testid')).toBe(
      'taxes.errorContainer',
    );
    expect(
      document.querySelector('[data-testid="taxes.errorContainer.retryButton"]') !== null,
    ).toBe(offered);
    end();
  },
);

test('A view that can’t be drawn can be retried, until the same error has occurred too often', async () => {
  // React logs errors that a boundary catches, which would fill the test output.
  vi.spyOn(console, 'error').mockReturnValue();
  // The same object is thrown on each attempt, because the count is kept on the error itself. A
  // new error for each drawing would start again.
  const failure = new Error('Cannot draw');
  let isBroken = true;
  const Taxes = () => {
    if (isBroken) throw failure;
    return 'Taxes';
  };
  const retry = vi.fn();
  const { end } = draw(
    <ErrorBoundary retry={retry} testId="taxes">
      <Taxes />
    </ErrorBoundary>,
  );
  await press('Retry');
  expect(retry).toHaveBeenCalledOnce();
  await press('Retry');
  // The first drawing and two retries have failed by now, which gives the `count` of 3 below. The
  // third retry succeeds.
  isBroken = false;
  await press('Retry');
  await expect.element(page.getByText('Taxes')).toBeVisible();
  expect(failure).toMatchObject({ count: 3 });
  end();
});

test('An error dialog closes after a successful retry, and offers no more after three failures', async () => {
  const onClose = vi.fn();
  const onRetry = vi.fn().mockRejectedValue(new Error('No answer'));
  const { redraw, end } = draw(<ErrorDialog onRetry={onRetry} onClose={onClose} />);
  await expect.element(page.getByRole('dialog', { name: 'Something went wrong' })).toBeVisible();
  for (const times of [1, 2]) {
    await press('Try again');
    // Waits for the call before the next press, so that each press counts as a separate attempt.
    await expect.poll(() => onRetry).toHaveBeenCalledTimes(times);
  }
  await expect.element(button('Cancel')).toBeVisible();
  await press('Try again');
  await press('Got it');
  expect(onClose).toHaveBeenCalledOnce();
  // After the third failure, the only button left is the one that closes the dialog.
  expect(document.querySelectorAll('zrt-dialog zrt-button')).toHaveLength(1);

  const retry = promiseWithResolvers();
  onRetry.mockReturnValue(retry.promise);
  // The new `key` mounts a fresh dialog, which has no failures yet and offers a retry again.
  redraw(<ErrorDialog key="again" onRetry={onRetry} onClose={onClose} />);
  await press('Try again');
  // While the retry is pending, Escape must not close the dialog. The second call of `onClose`
  // comes only after the promise resolves.
  await userEvent.keyboard('{Escape}');
  expect(onClose).toHaveBeenCalledOnce();
  retry.resolve();
  await expect.poll(() => onClose).toHaveBeenCalledTimes(2);
  end();
});

test('The first of several errors replaces the content with an error card', () => {
  const failure = new Error('No answer');
  const { redraw, end } = draw(
    <ErrorsWrapper
      errors={[null, undefined, failure, new Error('Other')]}
      additionalClassName="taxes"
    />,
  );
  const shown = document.querySelector('quon-error')!;
  expect(shown.error).toEqual(failure);
  expect(shown.classList.contains('zrt-container')).toBe(true);
  expect(shown.classList.contains('taxes')).toBe(true);
  redraw(<ErrorsWrapper errors={[null]} additionalClassName="taxes" />);
  // `shown` is still the element from the first drawing, so this also proves that the wrapper
  // keeps its element and only removes the error and the card class.
  expect(shown.error).toBeUndefined();
  expect(shown.className).toBe('taxes');
  end();
});

test.each([
  { props: {}, name: 'Navigate back from Taxes stage', id: 'stageHeader' },
  { props: { headerTitle: undefined, isSkeleton: true }, name: 'Navigate back', id: 'stageHeader' },
  {
    props: { ariaLabel: 'Back to the list', dataTestId: 'taxes' },
    name: 'Back to the list',
    id: 'taxes',
  },
])(
  'The back button of a stage header with $props has the right label',
  async ({ props, name, id }) => {
    const back = vi.fn();
    // `props` comes last, so an explicit `headerTitle: undefined` removes the title "Taxes".
    const { end } = draw(<StageHeader headerTitle="Taxes" navigateBackFn={back} {...props} />);
    await press(name);
    expect(back).toHaveBeenCalledOnce();
    expect(
      document.querySelector(`[data-testid="${id}.backButton"] [data-testid="${id}.backIcon"]`),
    ).not.toBeNull();
    end();
  },
);
