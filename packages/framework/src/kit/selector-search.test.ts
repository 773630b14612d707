import { beforeEach, expect, test, vi } from 'vitest';
import { SearchController } from './selector-search';

beforeEach(() => void vi.useFakeTimers());

/**
 * Creates a search whose results arrive when the test says so: true for a result, false for an
 * error.
 */
function field() {
  const answers: ((isFound: boolean) => void)[] = [];
  const onSearch = vi.fn((_text: string) => new Promise((resolve) => answers.push(resolve)));
  const onClear = vi.fn();
  const search = new SearchController({ onSearch, onClear });
  const leave = search.connect();
  return {
    search,
    leave,
    onClear,
    searchedTexts: () => onSearch.mock.calls.flat(),
    enter: () => search.pressKey('Enter', false),
    async answer(at: number, isFound = true) {
      answers[at]!(isFound);
      await vi.advanceTimersByTimeAsync(0);
    },
    async type(text: string, pause = 300) {
      search.write(text);
      await vi.advanceTimersByTimeAsync(pause);
    },
  };
}

test('Searches when the user pauses, and resets at once when the field is cleared', async () => {
  const { type, searchedTexts, onClear } = field();
  await type('a', 200);
  await type('an', 200);
  expect(searchedTexts()).toEqual([]);
  await type('ann');
  // The text is again the one that was already searched for.
  await type('anna', 200);
  await type('ann');
  expect(searchedTexts()).toEqual(['ann']);
  await type('', 0);
  expect(onClear).toHaveBeenCalledOnce();
});

test('Enter searches immediately, and waits for the response to the current text', async () => {
  const { search, type, enter, searchedTexts, answer } = field();
  await type('an');
  await type('ann', 0);
  expect(enter()).toBe(true);
  await vi.runAllTimersAsync();
  expect(searchedTexts()).toEqual(['an', 'ann']);
  await answer(0);
  expect(search.isDue).toBe(false);
  await answer(1);
  expect(search.isDue).toBe(true);
  search.take();
  // The results are loaded now, so the list handles the key.
  expect(enter()).toBe(false);
});

test('While Enter waits for a response, the user can only correct the text', async () => {
  const { search, type, enter, answer } = field();
  await type('an');
  enter();
  expect(
    ['n', 'Enter', 'Tab', 'Backspace', 'Escape'].map((key) => search.pressKey(key, false)),
  ).toEqual([true, true, true, false, false]);
  await type('a');
  await answer(0);
  await answer(1);
  expect(search.isDue).toBe(false);
  expect(search.pressKey('n', false)).toBe(false);
});

test('An outdated response is ignored, even if the user searches for the same text again', async () => {
  const { search, type, enter, answer } = field();
  await type('ann');
  await type('');
  await type('ann');
  enter();
  await answer(0, false);
  expect(search.pressKey('a', false)).toBe(true);
  await answer(1);
  expect(search.isDue).toBe(true);
});

test('After a failed search, the user can type again, and Enter retries', async () => {
  const { search, type, enter, searchedTexts, answer } = field();
  await type('ann');
  enter();
  await answer(0, false);
  expect(search.pressKey('a', false)).toBe(false);
  expect(enter()).toBe(true);
  expect(searchedTexts()).toEqual(['ann', 'ann']);
  await answer(1);
  expect(search.isDue).toBe(true);
});

test('If the user has moved to an option, Enter doesn’t wait for the search', async () => {
  const { search, type } = field();
  await type('ann');
  expect(search.pressKey('Enter', true)).toBe(false);
});

test('Leaving the field cancels the pending search', async () => {
  const { type, leave, searchedTexts, onClear } = field();
  await type('ann');
  await type('anna', 0);
  leave();
  await vi.runAllTimersAsync();
  expect(searchedTexts()).toEqual(['ann']);
  expect(onClear).toHaveBeenCalledOnce();
});
