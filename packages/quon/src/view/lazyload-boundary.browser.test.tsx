/*
 * Runs views inside a real host element and checks what the host sees: when `load`, `unload` and
 * `beforeunload` settle, and what is on the page at that moment. `host` wraps `Company` in the
 * boundary, with a `mapLoadToProps` that each test supplies to succeed, fail or answer late. The
 * boundary passes the result on as props, and `Company` shows its `name` as the label of an input,
 * so `label` tells which load is drawn. Failures are observed through the shared `onError` mock.
 */
import { promiseWithResolvers } from '@vandrel/core/promise-with-resolvers';
import { ValidationError } from '@vandrel/framework/errors';
import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { type ReactNode, useContext, useLayoutEffect, useState } from 'react';
import { beforeEach, expect, test, vi } from 'vitest';
import { type HostedElement, hostComponent } from '../answer-lazyload/answer-lazyload';
import { LazyloadContext, withLazyloadBoundary } from './lazyload-boundary';

const Frame = ({ children }: { children?: ReactNode }) => <section>{children}</section>;
const onError = vi.fn();
// The mock is shared by all tests, so calls of an earlier test would otherwise break the checks on
// how often it was called.
beforeEach(() => onError.mockReset());

function Company({ name }: { name: string }) {
  const { setDirty } = useContext(LazyloadContext);
  const [notes, setNotes] = useState('');
  // Fails while drawing, after the props have loaded successfully. That is a different path from a
  // rejected `mapLoadToProps`.
  if (name === 'broken') throw new Error('Cannot draw');
  return (
    <input
      aria-label={name}
      value={notes}
      onChange={(event) => {
        setNotes(event.target.value);
        setDirty(true);
      }}
    />
  );
}

function host(mapLoadToProps: (name: string) => any): HostedElement {
  return document.body.appendChild(
    hostComponent(
      withLazyloadBoundary<{ name: string }, [string]>(Company, {
        Frame,
        mapLoadToProps,
        onError,
        // Callers often pass on options that are undefined.
        BusyComponent: undefined,
      }),
    ),
  );
}
const label = () => document.querySelector('input')?.getAttribute('aria-label');
/**
 * The result is null when no retry is offered, in spite of the `!`.
 */
const retryButton = () => document.querySelector<HTMLElement>('zrt-button[slot=retry]')!;

test('load resolves when the view is on the page, and loading again redraws it', async () => {
  const app = host(async (name) => ({ name }));
  await app.load('A');
  // There is no polling here on purpose: the input must exist as soon as `load` resolves.
  expect(label()).toBe('A');
  await app.load('B');
  expect(label()).toBe('B');
  expect(onError).not.toHaveBeenCalled();
  await app.unload();
  expect(app.textContent).toBe('');
});

test('A view is unmounted with its host, even if its unload fails', async () => {
  const ended = vi.fn();
  const app = hostComponent(({ lifecycle }) => {
    useLayoutEffect(() => {
      lifecycle.unload = () => Promise.reject(new Error('Broken'));
      // React runs this cleanup when the component is unmounted, so a call of `ended` proves that
      // the view is gone.
      return ended;
    });
    return null;
  });
  await app.load();
  await expect(app.unload()).rejects.toThrow('Broken');
  expect(ended).toHaveBeenCalledOnce();
});

test.each([new Error('No answer'), undefined])(
  'If loading fails with %o, the view shows an error, and a retry loads with the same arguments',
  async (failure) => {
    const answer = promiseWithResolvers<object>();
    // The first call rejects and later ones stay pending until `answer` resolves, which keeps the
    // retry busy long enough to click again.
    const map = vi.fn().mockRejectedValueOnce(failure).mockReturnValue(answer.promise);
    const app = host(map);
    await app.load('A');
    // A rejection without a reason must still reach `onError` as an error, or the view would look
    // as if it had loaded.
    expect(onError).toHaveBeenCalledExactlyOnceWith(failure ?? expect.any(Error));
    expect(document.querySelector('quon-error')?.shadowRoot?.textContent).toContain("didn't load");
    retryButton().click();
    await expect.poll(() => retryButton().ariaBusy).toBe('true');
    // A click during a running retry must not start another load. The list of calls below would
    // then have three entries.
    retryButton().click();
    answer.resolve({ name: 'A' });
    await expect.poll(label).toBe('A');
    expect(map.mock.calls).toEqual([['A'], ['A']]);
  },
);

test('A view that the user’s role doesn’t include says so, and offers no retry', async () => {
  const app = host(() => Promise.reject(new ValidationError('Closed', { isNotAllowed: true })));
  await app.load('A');
  expect(document.querySelector('quon-error')!.textContent).toContain(
    'Your role doesn’t include this',
  );
  expect(retryButton()).toBeNull();
});

test('The latest of overlapping loads wins, and both resolve when it is shown', async () => {
  const answers: Record<string, (props: object) => void> = {};
  const app = host((name) => new Promise((resolve) => (answers[name] = resolve)));
  // Each `then` records the label at the moment its own load resolves, not at the end of the test.
  const both = [app.load('old'), app.load('new')].map((load) => load.then(label));
  // The boundary calls `mapLoadToProps` only after a microtask, so the resolvers don't exist right
  // after `load`.
  await expect.poll(() => Object.keys(answers)).toHaveLength(2);
  answers['new']!({ name: 'new' });
  // The old load is call 1 and the latest is call 2, so its answer is dropped and its promise
  // follows the outcome of call 2.
  answers['old']!({ name: 'old' });
  expect(await Promise.all(both)).toEqual(['new', 'new']);
});

test('A view that can’t be drawn is reported, and the next load draws it again', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => undefined);
  const app = host(async (name) => ({ name }));
  await app.load('broken');
  expect(onError).toHaveBeenCalledWith(expect.objectContaining({ message: 'Cannot draw' }));
  // A new load changes the `attempt` of the failure boundary, which makes it drop the caught error
  // and draw its children again.
  await app.load('A');
  expect(label()).toBe('A');
});

test('Leaving a view asks only about unsaved changes, and the host learns if the user stays', async () => {
  // A rejected prompt means that the user stays.
  const prompt = vi.fn().mockRejectedValue(new Error('Stay'));
  let edit: (dirty: boolean) => void = () => undefined;
  const View = () => {
    edit = useContext(LazyloadContext).setDirty;
    return null;
  };
  const app = document.body.appendChild(
    hostComponent(withLazyloadBoundary(View, { Frame, onDirtyPrompt: prompt })),
  );
  await app.load();
  await app.beforeunload();
  expect(prompt).not.toHaveBeenCalled();
  edit(true);
  await expect(app.beforeunload()).rejects.toThrow('Stay');
  // `FormManager` knows about the unsaved changes, but leaves the question to the host.
  expect(inject(FormManager).hasUnsavedWork).toBe(true);
  // Resolves although there are unsaved changes, because the guard of the boundary has a prompt
  // that asks nothing.
  await inject(FormManager).mayLeave();
  edit(false);
  expect(inject(FormManager).hasUnsavedWork).toBe(false);
  await app.beforeunload();
  edit(true);
  // Loading again removes the view and its unsaved changes, so there is nothing to ask.
  await app.load();
  await app.beforeunload();
  // The one call comes from the first `beforeunload` with unsaved changes.
  expect(prompt).toHaveBeenCalledOnce();
});
