import { provide } from '@vandrel/framework/injector';
import { UserInfoService } from '@vandrel/framework/user';
import { useEffect } from 'react';
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { draw, drawHook } from './fixture';
import {
  type DataCall,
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
  const stateOf = ({ value }: { value: DataCall<any[], unknown> }) => {
    const [, loading, error, data] = value;
    return { loading, error, data };
  };

  test('Only the latest of several overlapping calls counts and ends the loading state', async () => {
    const answers: Record<string, (value: string) => void> = {};
    const hook = drawHook(() =>
      useDataCall((name: string) => new Promise<string>((resolve) => (answers[name] = resolve))),
    );
    expect(stateOf(hook)).toEqual({ loading: true, error: null, data: null });
    hook.act(([call]) => call('old'));
    hook.act(([call]) => call('new'));
    answers['new']!('B');
    await expect.poll(() => stateOf(hook)).toEqual({ loading: false, error: null, data: 'B' });
    hook.act(([call]) => call('newer'));
    answers['old']!('A');
    await Promise.resolve();
    expect(stateOf(hook)).toEqual({ loading: true, error: null, data: 'B' });
    hook.end();
  });

  test('An error keeps the earlier data, and stays until the next success', async () => {
    const run = vi
      .fn()
      .mockResolvedValueOnce('A')
      .mockRejectedValueOnce('No answer')
      .mockResolvedValue('B');
    const hook = drawHook(() => useDataCall(run, { initialLoading: false }));
    expect(stateOf(hook).loading).toBe(false);
    const callAndExpect = async (expected: { error: unknown; data: unknown }) => {
      hook.act(([call]) => call());
      await expect.poll(() => stateOf(hook)).toEqual({ loading: false, ...expected });
    };
    await callAndExpect({ error: null, data: 'A' });
    await callAndExpect({ error: 'No answer', data: 'A' });
    hook.act(([call]) => call());
    expect(stateOf(hook)).toEqual({ loading: true, error: 'No answer', data: 'A' });
    await expect.poll(() => stateOf(hook)).toEqual({ loading: false, error: null, data: 'B' });
    run.mockImplementation(() => {
      throw 'Broken';
    });
    await callAndExpect({ error: 'Broken', data: 'B' });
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
    await expect.poll(() => hook.value).toBe(1);
    const before = read.mock.calls.length;
    hook.redraw();
    expect(read).toHaveBeenCalledTimes(before);
    id = 2;
    hook.redraw();
    await expect.poll(() => hook.value).toBe(2);
    hook.end();
  });
});

describe('Debounce and throttle hooks', () => {
  beforeEach(() => void vi.useFakeTimers());

  /**
   * Calls the hook's function at the given times, with the time as its argument. Then flushes or
   * cancels the pending call, or unmounts the view. Returns which calls have run, and when.
   */
  function runsOf(
    use: typeof useDebounce,
    callTimes: readonly number[],
    lastStep?: 'flush' | 'cancel' | 'unmount',
  ) {
    const start = performance.now();
    const runs: { call: number; time: number }[] = [];
    const hook = drawHook(() =>
      use((call: number) => runs.push({ call, time: performance.now() - start }), 300),
    );
    const [run, pending] = hook.value;
    for (const time of callTimes) {
      vi.advanceTimersByTime(start + time - performance.now());
      run(time);
    }
    if (lastStep === 'unmount') hook.end();
    else if (lastStep) pending[lastStep]();
    vi.advanceTimersByTime(1000);
    if (lastStep !== 'unmount') hook.end();
    return runs;
  }

  test('A debounced function runs after a pause, with the last arguments', () => {
    expect(runsOf(useDebounce, [0, 100, 250])).toEqual([{ call: 250, time: 550 }]);
  });

  test('A throttled function runs immediately, and then at the end of each interval', () => {
    expect(runsOf(useThrottle, [0, 100, 200])).toEqual([
      { call: 0, time: 0 },
      { call: 200, time: 300 },
    ]);
    expect(runsOf(useThrottle, [0, 350])).toEqual([
      { call: 0, time: 0 },
      { call: 350, time: 350 },
    ]);
  });

  test('Flushing runs a pending call immediately, and only once', () => {
    expect(runsOf(useDebounce, [0, 100], 'flush')).toEqual([{ call: 100, time: 100 }]);
  });

  test.each(['cancel', 'unmount'] as const)('A pending call never runs after: %s', (lastStep) => {
    expect(runsOf(useDebounce, [0], lastStep)).toEqual([]);
    expect(runsOf(useThrottle, [0, 100], lastStep)).toEqual([{ call: 0, time: 0 }]);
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
      hook.act((search) => search.searchTermChangeHandler(typed(value)));
    const found = () => hook.value.filteredData.map(({ name }) => name.split(' ')[0]);
    type('an');
    expect(found()).toEqual(['Ann', 'José', 'Ana']);
    expect(hook.value.searchTriggered).toBe(false);
    type('ana');
    expect(found()).toEqual(['Ana']);
    expect(hook.value.searchTriggered).toBe(true);
    type('an');
    // Some fields fire another event with the same text when they lose the focus.
    type('an');
    expect(found()).toEqual(['Ann', 'Ana']);
    expect(localStorage.getItem('people')).toBe('an');

    const again = drawHook(use);
    expect(again.value.searchTerm).toBe('an');
    expect(again.value.filteredData).toEqual(hook.value.filteredData);
    again.end();

    type('');
    expect(found()).toEqual(['Ann', 'José', 'Ana']);
    expect(hook.value.searchTriggered).toBe(false);
    expect(localStorage.getItem('people')).toBe('');
    type('e');
    hook.act((search) => search.searchEnterHandler(enter('e')));
    expect(found()).toEqual(['José']);
    expect(hook.value.searchTriggered).toBe(true);
    hook.end();
  });

  test('A search also applies to a new version of the list', () => {
    let list = people;
    const hook = drawHook(() => useSearchFilter(list, ['name'], 3, 'ann'));
    hook.act((search) => search.setSearchTerm('jose'));
    list = [...people, { name: 'Josefa' }];
    hook.redraw();
    expect(hook.value.filteredData).toEqual([{ name: 'José Abel' }, { name: 'Josefa' }]);
    hook.end();
  });

  test('Users of a shared device don’t see each other’s stored values', () => {
    vi.stubGlobal('smGuid', 'user-1/');
    const first = drawHook(() => usePersistentState('filter', 'all'));
    first.act(([, set]) => set('mine'));
    first.end();
    vi.stubGlobal('smGuid', 'user-2/');
    expect(drawHook(() => usePersistentState('filter', 'all')).value[0]).toBe('all');
    vi.stubGlobal('smGuid', 'user-1/');
    expect(drawHook(() => usePersistentState('filter', 'all')).value[0]).toBe('mine');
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
  expect(hook.value.busy).toBe(true);
  await expect.poll(() => hook.value).toEqual(expected);
  hook.end();
});
