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
beforeEach(() => onError.mockReset());

function Company({ name }: { name: string }) {
  const { setDirty } = useContext(LazyloadContext);
  const [notes, setNotes] = useState('');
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
      withLazyloadBoundary<{ name: string }, [string]>(Company, Frame, mapLoadToProps, {
        onError,
        // Callers often pass on options that are undefined.
        BusyComponent: undefined,
      }),
    ),
  );
}
const label = () => document.querySelector('input')?.getAttribute('aria-label');
const retryButton = () => document.querySelector<HTMLElement>('zrt-button[slot=retry]')!;

test('`load` resolves with the view in the page, and a further one draws it afresh', async () => {
  const app = host(async (name) => ({ name }));
  await app.load('A');
  expect(label()).toBe('A');
  await app.load('B');
  expect(label()).toBe('B');
  expect(onError).not.toHaveBeenCalled();
  await app.unload();
  expect(app.textContent).toBe('');
});

test('a view ends with its host, also when it fails to say goodbye', async () => {
  const ended = vi.fn();
  const app = hostComponent(({ lifecycle }) => {
    useLayoutEffect(() => {
      lifecycle.unload = () => Promise.reject(new Error('Broken'));
      return ended;
    });
    return null;
  });
  await app.load();
  await expect(app.unload()).rejects.toThrow('Broken');
  expect(ended).toHaveBeenCalledOnce();
});

test.each([new Error('No answer'), undefined])(
  'a failure, %o, is shown in place, `load` resolves, and the retry repeats its arguments',
  async (failure) => {
    const answer = promiseWithResolvers<object>();
    const map = vi.fn().mockRejectedValueOnce(failure).mockReturnValue(answer.promise);
    const app = host(map);
    await app.load('A');
    expect(onError).toHaveBeenCalledExactlyOnceWith(failure ?? expect.any(Error));
    expect(document.querySelector('quon-error')?.shadowRoot?.textContent).toContain("didn't load");
    retryButton().click();
    await expect.poll(() => retryButton().ariaBusy).toBe('true');
    retryButton().click();
    answer.resolve({ name: 'A' });
    await expect.poll(label).toBe('A');
    expect(map.mock.calls).toEqual([['A'], ['A']]);
  },
);

test('what the user’s role closes says so, and offers no other try', async () => {
  const app = host(() => Promise.reject(new ValidationError('Closed', { isNotAllowed: true })));
  await app.load('A');
  expect(document.querySelector('quon-error')!.textContent).toContain('Your role doesn’t include this');
  expect(retryButton()).toBeNull();
});

test('of overlapping loads the latest wins, and both end with it in the page', async () => {
  const answers: Record<string, (props: object) => void> = {};
  const app = host((name) => new Promise((resolve) => (answers[name] = resolve)));
  const both = [app.load('old'), app.load('new')].map((load) => load.then(label));
  await expect.poll(() => Object.keys(answers)).toHaveLength(2);
  answers['new']!({ name: 'new' });
  answers['old']!({ name: 'old' });
  expect(await Promise.all(both)).toEqual(['new', 'new']);
});

test('a view that cannot be drawn is reported, and the next load draws again', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => undefined);
  const app = host(async (name) => ({ name }));
  await app.load('broken');
  expect(onError).toHaveBeenCalledWith(expect.objectContaining({ message: 'Cannot draw' }));
  await app.load('A');
  expect(label()).toBe('A');
});

test('leaving asks only while something is unsaved, and a refusal reaches the host', async () => {
  const prompt = vi.fn().mockRejectedValue(new Error('Stay'));
  let edit: (dirty: boolean) => void = () => undefined;
  const View = () => {
    edit = useContext(LazyloadContext).setDirty;
    return null;
  };
  const app = document.body.appendChild(hostComponent(withLazyloadBoundary(View, Frame, () => ({}), { onDirtyPrompt: prompt })));
  await app.load();
  await app.beforeunload();
  expect(prompt).not.toHaveBeenCalled();
  edit(true);
  await expect(app.beforeunload()).rejects.toThrow('Stay');
  // `FormManager` knows about the unsaved changes, but leaves the question to the host.
  expect(inject(FormManager).hasUnsavedWork).toBe(true);
  await inject(FormManager).mayLeave();
  edit(false);
  expect(inject(FormManager).hasUnsavedWork).toBe(false);
  await app.beforeunload();
  edit(true);
  // Loading again removes the view and its unsaved changes, so there is nothing to ask.
  await app.load();
  await app.beforeunload();
  expect(prompt).toHaveBeenCalledOnce();
});
