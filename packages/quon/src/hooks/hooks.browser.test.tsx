import { provide } from '@vandrel/framework/injector';
import { UserInfoService } from '@vandrel/framework/user';
import { useEffect } from 'react';
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { draw, drawHook } from './fixture';
import {
  useBreakpoints,
  useChildTracker,
  useDataCall,
  useDebounce,
  usePersistentSearch,
  usePersistentState,
  useQuonUserContext,
  useSearchFilter,
  useThrottle,
  useTracker,
} from './hooks';

describe('useDataCall', () => {
  test('Only the latest of several overlapping calls counts and ends the loading state', async () => {
    const answers: Record<string, (value: string) => void> = {};
    const hook = drawHook(() =>
      useDataCall((name: string) => new Promise<string>((resolve) => (answers[name] = resolve))),
    );
    expect(hook.now.slice(1)).toEqual([true, null, null]);
    hook.do(([call]) => call('old'));
    hook.do(([call]) => call('new'));
    answers['new']!('B');
    await expect.poll(() => hook.now.slice(1)).toEqual([false, null, 'B']);
    hook.do(([call]) => call('newer'));
    answers['old']!('A');
    await Promise.resolve();
    expect(hook.now.slice(1)).toEqual([true, null, 'B']);
    hook.end();
  });

  test('An error keeps the earlier data, and stays until the next success', async () => {
    const run = vi
      .fn()
      .mockResolvedValueOnce('A')
      .mockRejectedValueOnce('No answer')
      .mockResolvedValue('B');
    const hook = drawHook(() => useDataCall(run, { initialLoading: false }));
    expect(hook.now[1]).toBe(false);
    const outcome = async (expected: unknown[]) => {
      hook.do(([call]) => call());
      await expect.poll(() => hook.now.slice(1)).toEqual(expected);
    };
    await outcome([false, null, 'A']);
    await outcome([false, 'No answer', 'A']);
    hook.do(([call]) => call());
    expect(hook.now.slice(1)).toEqual([true, 'No answer', 'A']);
    await expect.poll(() => hook.now.slice(1)).toEqual([false, null, 'B']);
    run.mockImplementation(() => {
      throw 'Broken';
    });
    await outcome([false, 'Broken', 'B']);
    hook.end();
  });

  test('An effect that makes the call runs only once for each argument', async () => {
    const read = vi.fn(async (id: number) => id);
    let id = 1;
    const hook = drawHook(() => {
      const [call, , , data] = useDataCall(read);
      useEffect(() => call(id), [call, id]);
      return data;
    });
    await expect.poll(() => hook.now).toBe(1);
    const before = read.mock.calls.length;
    hook.redraw();
    expect(read).toHaveBeenCalledTimes(before);
    id = 2;
    hook.redraw();
    await expect.poll(() => hook.now).toBe(2);
    hook.end();
  });
});

describe('Debounce and throttle hooks', () => {
  beforeEach(() => void vi.useFakeTimers());

  /** Calls the hook's function at the given times, and returns which arguments arrived when. */
  function run(
    use: typeof useDebounce,
    at: number[],
    then?: (pending: ReturnType<typeof useDebounce>[1]) => void,
    unmount = false,
  ) {
    const start = performance.now();
    const seen: [argument: number, at: number][] = [];
    const hook = drawHook(() =>
      use((argument: number) => seen.push([argument, performance.now() - start]), 300),
    );
    for (const time of at) {
      vi.advanceTimersByTime(start + time - performance.now());
      hook.now[0](time);
    }
    then?.(hook.now[1]);
    if (unmount) hook.end();
    vi.advanceTimersByTime(1000);
    if (!unmount) hook.end();
    return seen;
  }

  test.each([
    ['debounce waits for a pause', useDebounce, [0, 100, 250], undefined, [[250, 550]]],
    ['a flushed one runs at once, and once', useDebounce, [0, 100], 'flush', [[100, 100]]],
    ['a cancelled one never', useDebounce, [0], 'cancel', []],
    [
      'throttle runs the first at once and the last at the end of the window',
      useThrottle,
      [0, 100, 200],
      undefined,
      [
        [0, 0],
        [200, 300],
      ],
    ],
    [
      'a call after the window is the first of the next',
      useThrottle,
      [0, 350],
      undefined,
      [
        [0, 0],
        [350, 350],
      ],
    ],
    ['a cancelled one drops the last', useThrottle, [0, 100], 'cancel', [[0, 0]]],
  ] as const)('%s', (_, use, at, then, expected) => {
    expect(run(use, [...at], then && ((pending) => pending[then]()))).toEqual(expected);
  });

  test('Unmounting a component cancels its pending calls', () => {
    expect(run(useDebounce, [0], undefined, true)).toEqual([]);
    expect(run(useThrottle, [0, 10], undefined, true)).toEqual([[0, 0]]);
  });
});

describe('Search hooks', () => {
  const people = [{ name: 'Ann Ba' }, { name: 'José Abel' }, { name: 'Ana Cruz' }];
  const typed = (value: string) => ({
    target: Object.assign(document.createElement('input'), { value }),
  });
  const enter = (value: string) => ({ ...typed(value), key: 'Enter' });

  test('A stored search starts at the minimum length or with Enter, and lasts until the field is cleared', () => {
    const use = () => usePersistentSearch(people, ['name'], 'people');
    const hook = drawHook(use);
    const type = (value: string) =>
      hook.do((search) => search.searchTermChangeHandler(typed(value)));
    const found = () => hook.now.filteredData.map(({ name }) => name.split(' ')[0]);
    type('an');
    expect(found()).toEqual(['Ann', 'José', 'Ana']);
    expect(hook.now.searchTriggered).toBe(false);
    type('ana');
    expect(found()).toEqual(['Ana']);
    expect(hook.now.searchTriggered).toBe(true);
    type('an');
    // Some fields fire another event with the same text when they lose the focus.
    type('an');
    expect(found()).toEqual(['Ann', 'Ana']);
    expect(localStorage.getItem('people')).toBe('an');

    const again = drawHook(use);
    expect(again.now.searchTerm).toBe('an');
    expect(again.now.filteredData).toEqual(hook.now.filteredData);
    again.end();

    type('');
    expect(found()).toEqual(['Ann', 'José', 'Ana']);
    expect(hook.now.searchTriggered).toBe(false);
    expect(localStorage.getItem('people')).toBe('');
    type('e');
    hook.do((search) => search.searchEnterHandler(enter('e')));
    expect(found()).toEqual(['José']);
    expect(hook.now.searchTriggered).toBe(true);
    hook.end();
  });

  test('A search also applies to a new version of the list', () => {
    let list = people;
    const hook = drawHook(() => useSearchFilter(list, ['name'], 3, 'ann'));
    hook.do((search) => search.setSearchTerm('jose'));
    list = [...people, { name: 'Josefa' }];
    hook.redraw();
    expect(hook.now.filteredData).toEqual([{ name: 'José Abel' }, { name: 'Josefa' }]);
    hook.end();
  });

  test('Users of a shared device don’t see each other’s stored values', () => {
    vi.stubGlobal('smGuid', 'user-1/');
    const first = drawHook(() => usePersistentState('filter', 'all'));
    first.do(([, set]) => set('mine'));
    first.end();
    vi.stubGlobal('smGuid', 'user-2/');
    expect(drawHook(() => usePersistentState('filter', 'all')).now[0]).toBe('all');
    vi.stubGlobal('smGuid', 'user-1/');
    expect(drawHook(() => usePersistentState('filter', 'all')).now[0]).toBe('mine');
  });
});

test('Breakpoints follow the width of their element, or a custom property of the theme', async () => {
  let flags: boolean[] = [];
  function View() {
    const [ref, ...now] = useBreakpoints(['--narrow', '--named', '--unknown'], { wait: 10 });
    flags = now;
    return <div ref={ref} />;
  }
  document.body.style.cssText = '--narrow: 450px';
  const { end } = draw(<View />);
  const place = document.querySelector<HTMLElement>('body > div')!;
  await expect.poll(() => flags).toEqual([false, false, false]);
  place.style.cssText = 'width: 450px; --named: yes';
  await expect.poll(() => flags).toEqual([true, true, false]);
  place.style.width = '451px';
  await expect.poll(() => flags).toEqual([false, true, false]);
  end();
  document.body.removeAttribute('style');
});

test('Components below use the child tracker, and keep their state when its context changes', () => {
  const trackers = new Set<unknown>();
  let mounted = 0;
  function Below() {
    trackers.add(useTracker());
    useEffect(() => {
      mounted += 1;
    }, []);
    return null;
  }
  function View({ company }: { company: string }) {
    const [tracker, Provider] = useChildTracker({ company });
    trackers.add(tracker);
    return (
      <Provider>
        <Below />
      </Provider>
    );
  }
  const { redraw, end } = draw(<View company="A" />);
  const trackersOfA = trackers.size;
  const mountedOnce = mounted;
  redraw(<View company="A" />);
  expect(trackers.size).toBe(trackersOfA);
  redraw(<View company="B" />);
  expect(trackers.size).toBeGreaterThan(trackersOfA);
  expect(mounted).toBe(mountedOnce);
  end();
});

test.each([
  [
    async () => ({ quonUserData: { username: 'ann' } }),
    { quonUserContext: { quonUserData: { username: 'ann' } }, busy: false },
  ],
  [() => Promise.reject(new Error('No answer')), { quonUserContext: undefined, busy: false }],
])('The user context is busy until it has loaded or failed', async (answer, expected) => {
  const context = answer();
  context.catch(() => undefined);
  provide(UserInfoService, { quonUserContext: context } as never);
  const hook = drawHook(useQuonUserContext);
  expect(hook.now.busy).toBe(true);
  await expect.poll(() => hook.now).toEqual(expected);
  hook.end();
});
