/*
 * Presses the delete button in a real browser and checks what reaches the service, the owner's
 * callbacks and the query cache. Each case changes a few props of a button that may delete, and
 * mocks decide how the service answers. The first table covers when a deletion is allowed at all,
 * the second what happens when an allowed one goes wrong.
 */
import { provide } from '@vandrel/framework/injector';
import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { draw } from '../hooks/fixture';
import { queryClient } from '../query-client/query-client';
import { DeleteActionButton, type DeleteActionButtonProps } from './delete-action-button';

const deletePunches = vi.fn();
const deleteHandler = vi.fn();
const setLoadError = vi.fn();
beforeEach(() => {
  vi.resetAllMocks();
  provide('TimeDataService', { deletePunches });
});

/**
 * The given props are spread last, so a case names only what differs from the defaults. The caller
 * must run the returned function to remove the button.
 */
async function pressWith(props: Partial<DeleteActionButtonProps>) {
  const all = {
    timeSlicePreIdsToDelete: [7, 8],
    noteRegex: /^[a-z ]*$/g,
    mgrNote: '',
    deletePunchesType: 'Day',
    dataTestId: 'delete',
  };
  const { end } = draw(
    <DeleteActionButton
      {...all}
      deleteHandler={deleteHandler}
      setLoadError={setLoadError}
      {...props}
    />,
  );
  // Forces the click, because some cases press a button with aria-disabled and the click would
  // otherwise wait for it to become enabled.
  await page.getByRole('button', { name: 'Delete' }).click({ force: true });
  return end;
}

test.each<[string, Partial<DeleteActionButtonProps>, boolean]>([
  ['a fitting note', { mgrNote: 'twice' }, true],
  ['a fitting note where one is required', { mgrNote: 'twice', mgrNoteRequired: true }, true],
  ['no note', {}, true],
  ['no note where one is required, whatever the pattern takes', { mgrNoteRequired: true }, false],
  ['a note that does not fit', { mgrNote: '<b>' }, false],
  ['an error that still shows', { loadError: new Error() }, false],
  ['a button that is disabled', { isDisabled: true }, false],
])('Deletes time punches only if that is allowed: with %s', async (_, props, deletes) => {
  deletePunches.mockResolvedValue({ Success: true });
  const refresh = vi.spyOn(queryClient, 'invalidateQueries');
  const end = await pressWith(props);
  if (deletes) {
    // The refresh is the last call after a successful deletion, so once it is seen, the calls
    // checked below have been made, too.
    await expect.poll(() => refresh).toHaveBeenCalledOnce();
    expect(deletePunches).toHaveBeenCalledExactlyOnceWith([7, 8], props.mgrNote ?? '', 'Day');
    expect(deleteHandler.mock.calls).toEqual([[]]);
    expect(setLoadError.mock.calls).toEqual([[]]);
    await expect.element(page.getByText('The entries were deleted.')).toBeVisible();
  } else {
    // Needs no waiting, because the click handler would call the service before its first await.
    expect(deletePunches).not.toHaveBeenCalled();
    expect(setLoadError).not.toHaveBeenCalled();
  }
  end();
});

// The answers are functions, so that the rejected promise is created only when the button calls
// the service. The refusal carries no text, hence the empty message.
test.each([
  ['a refusal', () => Promise.resolve({ Success: false }), ''],
  ['a failure', () => Promise.reject(new Error('No answer')), 'No answer'],
])('Passes %s on to the dialog as an error', async (_, answer, message) => {
  deletePunches.mockImplementation(answer);
  const end = await pressWith({});
  await expect
    .poll(() => setLoadError)
    .toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ message }));
  expect(deleteHandler).not.toHaveBeenCalled();
  end();
});
