/*
 * Runs a small editor inside the real provider, with a mocked boundary that records each change of
 * the unsaved state. The tests follow that state from the editor to the boundary: when it is set,
 * when leaving clears it, and whether it outlives the editor. The prompt is answered by pressing
 * its buttons.
 */
import { useState } from 'react';
import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { draw } from '../hooks/fixture';
import { DirtyPromptProvider, useDirtyPrompt } from './dirty-prompt';
import { LazyloadContext } from './lazyload-boundary';

const setDirty = vi.fn();
const action = vi.fn();
beforeEach(() => void vi.resetAllMocks());

function Editor({ clears }: { clears: boolean }) {
  const { isDirty, setIsDirty, runWithDirtyPrompt } = useDirtyPrompt(clears);
  return (
    <>
      <button type="button" onClick={() => setIsDirty(true)}>
        Change
      </button>
      <button type="button" onClick={() => void runWithDirtyPrompt(action)}>
        Back
      </button>
      {isDirty && 'Unsaved'}
    </>
  );
}

/**
 * The Close button removes only the editor. The provider stays mounted, so the unsaved state could
 * survive the view that set it.
 */
function Application({ clears = false }) {
  const [isOpen, setIsOpen] = useState(true);
  return (
    <LazyloadContext value={{ setDirty }}>
      <DirtyPromptProvider>
        {isOpen && <Editor clears={clears} />}
        <button type="button" onClick={() => setIsOpen(false)}>
          Close
        </button>
      </DirtyPromptProvider>
    </LazyloadContext>
  );
}
const press = (name: string) => page.getByRole('button', { name, exact: true }).click();

test('Asks about unsaved changes before an action, and runs it only if the user leaves', async () => {
  const { end } = draw(<Application />);
  await press('Back');
  // Without changes there is no prompt, but the action still starts after a short delay, so the
  // test has to poll.
  await expect.poll(() => action).toHaveBeenCalledOnce();

  await press('Change');
  await press('Back');
  await press('Stay');
  await expect.element(page.getByText('Unsaved')).toBeVisible();
  expect(action.mock.calls).toHaveLength(1);
  // Staying must not touch the state: the boundary has heard only the "true" from the Change
  // button.
  expect(setDirty.mock.calls).toEqual([[true]]);

  // The form must be marked as clean before the action runs. Otherwise the user would be asked a
  // second time.
  action.mockImplementation(() => setDirty.mock.lastCall);
  // The action returns the boundary's latest call at the moment it runs. The check for [false]
  // below therefore proves the order of the two, not just that both happened.
  await press('Back');
  await press('Leave without saving');
  await expect.poll(() => action).toHaveBeenCalledTimes(2);
  expect(action).toHaveLastReturnedWith([false]);
  end();
});

test.each([
  ['is cleared with clearOnUnmount', true, [[true], [false]]],
  ['stays by default', false, [[true]]],
])('When a view with unsaved changes closes, their state %s', async (_, clears, expected) => {
  const { end } = draw(<Application clears={clears} />);
  await press('Change');
  await press('Close');
  // Clearing happens in a microtask after the editor unmounts, so the second call may come later
  // than the click.
  await expect.poll(() => setDirty.mock.calls).toEqual(expected);
  end();
});

test('useDirtyPrompt throws an error outside its provider', () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const fails = vi.fn();
  function Alone() {
    // Catches the error inside the component, so that rendering goes on and the message can be
    // checked afterwards.
    try {
      useDirtyPrompt();
    } catch (error) {
      fails((error as Error).message);
    }
    return null;
  }
  draw(<Alone />).end();
  expect(fails).toHaveBeenCalledWith(
    'useDirtyPromptContext must be used within a DirtyPromptProvider',
  );
});
