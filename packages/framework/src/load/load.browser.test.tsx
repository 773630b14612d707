import { promiseWithResolvers } from '@vandrel/core/promise-with-resolvers';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { objection, RestOperationError } from '../errors/errors';
import { tellChange } from '../eventing/eventing';
import { button, draw } from '../fixtures/fixtures';
import { Failure } from '../kit/failure';
import { QelLoad } from '../kit/load';
import { Load } from './load';

/** Renders the shifts of a company. Each response arrives when the test says so. */
function drawShifts() {
  const requests: { caid: string; response: ReturnType<typeof promiseWithResolvers<string>> }[] =
    [];
  const ask = (caid: string) => {
    const response = promiseWithResolvers<string>();
    requests.push({ caid, response });
    return response.promise.then((text) => {
      if (text === 'fails') throw new Error('Offline');
      if (text === 'is refused') throw objection('Not for you.');
      return text;
    });
  };
  const shifts = new Load(ask, { follows: 'shifts changed' });
  const drawText = (text: string) => {
    if (text === 'odd') throw new Error('A record without its name');
    return <p>{text}</p>;
  };
  draw(
    <QelLoad load={shifts} maxRetries={2} skeleton={<hr />}>
      {drawText}
    </QelLoad>,
  );
  /** Answers one of the requests. The first one has the index 0. */
  const answerRequest = (index: number, text: string) => requests[index]!.response.resolve(text);
  return { shifts, requests, answerRequest, shown: () => document.querySelector('p')?.textContent };
}

test('Switching companies removes the old data immediately and drops late responses', async () => {
  const { shifts, answerRequest, shown } = drawShifts();
  void shifts.clearAndLoad('A');
  answerRequest(0, 'Shifts of A');
  await expect.poll(shown).toBe('Shifts of A');
  void shifts.reload();
  expect(shown()).toBe('Shifts of A');
  const ofB = shifts.clearAndLoad('B');
  await expect.poll(shown).toBeUndefined();
  answerRequest(2, 'Shifts of B');
  await ofB;
  answerRequest(1, 'Shifts of A');
  await expect.poll(shown).toBe('Shifts of B');

  const late = shifts.reload();
  shifts.end();
  answerRequest(3, 'Too late');
  await late;
  expect(shown()).toBe('Shifts of B');
});

test.each([
  { status: 404, words: 'This isn’t available', tries: 0 },
  { status: 403, words: 'Your role doesn’t include this', tries: 0 },
  { status: 503, words: 'This couldn’t be loaded', tries: 1 },
])('Offers a retry only if it can help: status $status', async ({ status, words, tries }) => {
  const load = new Load(() =>
    Promise.reject(new RestOperationError('Failed', { causedBy: { status } } as never)),
  );
  draw(<QelLoad load={load}>{() => null}</QelLoad>);
  await load.clearAndLoad();
  await expect.element(page.getByRole('alert').getByText(words)).toBeVisible();
  expect(button('Try again').elements()).toHaveLength(tries);
});

test('Loads that failed offline retry together, but sending data waits for its own retry', async () => {
  let isCut = true;
  const asked = vi.fn((status: number) => {
    if (isCut) throw new RestOperationError('Failed', { cause: { status } });
    return 'Shifts';
  });
  const loads = [0, 0, 503].map((status) => new Load(async () => asked(status)));
  const send = vi.fn();
  const lost = new RestOperationError('Failed', { cause: { status: 0 } });
  draw(
    <>
      {loads.map((load, index) => (
        <QelLoad key={index} load={load}>
          {(text) => <p>{text}</p>}
        </QelLoad>
      ))}
      <Failure error={lost} action={{ text: 'Send again', sends: true, run: send }} />
    </>,
  );
  const tries = button('Try again');
  const loadAll = () => Promise.all(loads.map((load) => load.clearAndLoad()));
  await loadAll();
  await expect.poll(() => tries.elements().length).toBe(3);
  isCut = false;
  await tries.first().click();
  await expect.poll(() => tries.elements().length).toBe(1);
  isCut = true;
  await loadAll();
  await expect.poll(() => tries.elements().length).toBe(3);
  isCut = false;
  window.dispatchEvent(new Event('online'));
  await expect.poll(() => tries.elements().length).toBe(1);
  expect(send).not.toHaveBeenCalled();
  await button('Send again').click();
  expect(send).toHaveBeenCalledOnce();
});

test('A failed load shows a retry button, and the next response replaces the error', async () => {
  const { shifts, requests, answerRequest, shown } = drawShifts();
  await shifts.reload();
  expect(requests).toEqual([]);
  void shifts.clearAndLoad('A');
  answerRequest(0, 'fails');
  await button('Try again').click();
  // Without this, the focus would move to the start of the page when the button disappears.
  expect(document.activeElement?.className).toBe('qel-load');
  expect(requests.map(({ caid }) => caid)).toEqual(['A', 'A']);
  answerRequest(1, 'fails');
  await expect.element(page.getByRole('alert')).toBeVisible();
  void shifts.clearAndLoad('B');
  answerRequest(2, 'Shifts of B');
  await expect.poll(shown).toBe('Shifts of B');
  expect(page.getByRole('alert').elements()).toEqual([]);
});

test('A failed refresh keeps the old data with a warning, but a refusal removes it', async () => {
  const { shifts, answerRequest, shown } = drawShifts();
  const old = page.getByText('This may be out of date');
  void shifts.clearAndLoad('A');
  answerRequest(0, 'Shifts of A');
  await expect.poll(shown).toBe('Shifts of A');
  void shifts.reload();
  answerRequest(1, 'fails');
  await expect.element(old).toBeVisible();
  expect(shown()).toBe('Shifts of A');
  await button('Try again').click();
  answerRequest(2, 'More shifts of A');
  await expect.poll(shown).toBe('More shifts of A');
  expect(old.elements()).toEqual([]);

  void shifts.reload();
  answerRequest(3, 'is refused');
  await expect.element(page.getByText('This couldn’t be loaded')).toBeVisible();
  expect(page.getByText('More shifts of A').elements()).toEqual([]);
});

test('Replaced data stays until the new data has loaded, and disappears if that fails', async () => {
  const { shifts, answerRequest, shown } = drawShifts();
  void shifts.clearAndLoad('this week');
  answerRequest(0, 'Shifts of this week');
  await expect.poll(shown).toBe('Shifts of this week');
  void shifts.keepAndLoad('next week');
  expect(shown()).toBe('Shifts of this week');
  void shifts.reload();
  answerRequest(2, 'fails');
  await expect.element(page.getByText('This couldn’t be loaded')).toBeVisible();
  expect(shown()).toBeUndefined();
});

test('Data that can’t be drawn shows an error until the next response, and retries are limited', async () => {
  const { shifts, answerRequest, shown } = drawShifts();
  const retry = button('Try again');
  void shifts.clearAndLoad('A');
  await expect.element(page.getByRole('separator')).toBeVisible();
  answerRequest(0, 'odd');
  await retry.click();
  answerRequest(1, 'Shifts of A');
  await expect.poll(shown).toBe('Shifts of A');
  void shifts.reload();
  answerRequest(2, 'fails');
  await retry.click();
  answerRequest(3, 'fails');
  await retry.click();
  answerRequest(4, 'fails');
  await expect.element(page.getByText('Try again later')).toBeVisible();
  expect(retry.elements()).toEqual([]);
});

test('Loads again after a related change, but only between its start and its end', async () => {
  const { shifts, requests, answerRequest, shown } = drawShifts();
  tellChange('shifts changed');
  void shifts.clearAndLoad('A');
  void shifts.clearAndLoad('B');
  tellChange('shifts changed');
  answerRequest(2, 'Shifts of B');
  await expect.poll(shown).toBe('Shifts of B');
  shifts.end();
  tellChange('shifts changed');
  expect(requests.map(({ caid }) => caid)).toEqual(['A', 'B', 'B']);
});
