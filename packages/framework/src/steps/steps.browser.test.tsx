import { useState } from 'react';
import { createRoot } from 'react-dom/client';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { useController } from '../controller/controller';
import { pending } from '../fixtures/pending';
import { FormManager } from '../forms/forms';
import { GlobalStateService } from '../global-state/global-state';
import { inject, provide } from '../injector/injector';
import { QelField } from '../kit/field';
import { QelForm } from '../kit/form';
import { QelSteps, StepFoot, type StepFootProps } from '../kit/steps';
import { PlaceContext, placeOf } from '../place/place';
import { Steps, type StepsOptions } from './steps';

type Id = 'details' | 'people' | 'questions' | 'result';

/** A wizard in the application REVIEWS. Whoever has changed the field of a step is asked before it is lost. */
async function wizard({ foot = {}, ...options }: Partial<StepsOptions<Id>> & { foot?: StepFootProps<any> } = {}) {
  const asked = vi.fn(async () => false);
  provide(FormManager, new FormManager(asked));
  history.pushState(null, '', '#?app=REVIEWS');
  await inject(GlobalStateService).setState({ app: { id: 'REVIEWS' } as never });
  const step = (name: string) => async () =>
    function Step() {
      const [value, change] = useState('');
      return (
        <QelForm id={name}>
          <h2>{name}</h2>
          <QelField name="note" label="Note" value={value} onChange={change} />
          <StepFoot {...foot} />
        </QelForm>
      );
    };
  const create = () =>
    new Steps<Id>({
      address: 'review',
      views: {
        details: { text: 'Details', load: step('details') },
        people: { text: 'People', load: step('people') },
        questions: { of: 'people', load: step('questions') },
        result: { text: 'Result', load: step('result') },
      },
      enter: (wished = 'details') => wished,
      ...options,
    });
  let steps!: Steps<Id>;
  const Wizard = () => {
    steps = useController(create);
    return <QelSteps steps={steps} />;
  };
  const root = createRoot(document.body.appendChild(document.createElement('div')));
  onTestFinished(() => root.unmount());
  root.render(
    <PlaceContext value={placeOf('REVIEWS')}>
      <Wizard />
    </PlaceContext>,
  );
  await shows('details');
  await vi.waitFor(() => expect(location.hash).toContain('review'));
  return { steps, asked };
}

const shown = () => document.querySelector('h2')?.textContent;
const shows = (name: string) => vi.waitFor(() => expect(shown()).toBe(name));
const says = (step: string) => vi.waitFor(() => expect(new URLSearchParams(location.hash.slice(2)).get('route')).toContain(`:${step}`));
const proceed = page.getByRole('button', { name: 'Continue' });
const note = page.getByLabelText('Note');
const arrival = () => new Promise((resolve) => addEventListener('hashchange', resolve, { once: true }));

test('a double click does the work once and leads one step on; what fails shows, and the step stays', async () => {
  const work = vi.fn(async () => 'saved');
  const take = vi.fn();
  const { steps } = await wizard({ foot: { work, take } });
  work.mockRejectedValueOnce(new Error('Offline'));
  await proceed.click();
  await vi.waitFor(() => expect(document.querySelector('.qel-messages')?.textContent).toBeTruthy());
  expect([shown(), take.mock.calls]).toEqual(['details', []]);

  await proceed.dblClick({ delay: 60 });
  await shows('people');
  await vi.waitFor(() => expect(steps.isBusy).toBe(false));
  expect([shown(), work.mock.calls.length, take.mock.calls]).toEqual(['people', 2, [['saved']]]);
});

test('Enter in a field leads on, too', async () => {
  const work = vi.fn(async () => undefined);
  await wizard({ isDirty: () => true, foot: { work } });
  await note.click();
  await userEvent.keyboard('x{Enter}');
  await shows('people');
  expect(work).toHaveBeenCalledOnce();
});

test('who goes back and then stays finds the history as it was', async () => {
  const { steps, asked } = await wizard();
  await steps.next();
  await steps.next();
  await shows('result');
  await note.fill('x');
  history.back();
  await vi.waitFor(() => expect(asked).toHaveBeenCalledOnce());
  await says('result');
  expect(shown()).toBe('result');
  asked.mockResolvedValue(true);
  history.back();
  await shows('people');
  history.back();
  await shows('details');
  expect(asked).toHaveBeenCalledTimes(2);
});

test.each([
  ['people', 'details'],
  ['result', 'result'],
] as const)('who goes back while "%s" is saved is asked nothing, and is then at "%s"', async (from, to) => {
  const saving = pending();
  const { steps, asked } = await wizard({ isDirty: () => true });
  await steps.next();
  if (from === 'result') await steps.next();
  await note.fill('x');
  const saved = steps.next(() => saving.promise);
  history.back();
  await arrival();
  const left = inject(FormManager).mayLeave();
  expect([shown(), asked.mock.calls.length]).toEqual([from, 0]);
  asked.mockResolvedValue(true);
  saving.resolve();
  await saved;
  await shows(to);
  await says(to);
  await left;
});

test('steps that edit one record ask only when it is left; a side trip returns to its step', async () => {
  const { steps, asked } = await wizard({ isDirty: () => true });
  await note.fill('x');
  await steps.show('questions');
  expect([shown(), steps.statusOf('details'), steps.statusOf('people')]).toEqual(['questions', 'complete', 'active']);
  await steps.next();
  await shows('people');
  expect(asked).not.toHaveBeenCalled();
  await steps.open('another');
  expect([shown(), steps.place.of, asked.mock.calls.length]).toEqual(['people', undefined, 1]);
});

test('an address in which something around it has changed is not followed, and one that names no step of it opens the first', async () => {
  const { steps, asked } = await wizard();
  await steps.next();
  await note.fill('x');
  location.hash = '#?app=REVIEWS&route=stage:list';
  await arrival();
  location.hash = '#?app=TASKS';
  await arrival();
  expect([shown(), asked.mock.calls.length]).toEqual(['people', 0]);
  asked.mockResolvedValue(true);
  location.hash = '#?app=REVIEWS&route=review:constructor';
  await shows('details');
});

test('a step that fails to open says so, and opens at the next try', async () => {
  const enter = vi.fn<StepsOptions<Id>['enter']>((wished = 'details') => wished);
  const { steps } = await wizard({ enter });
  enter.mockRejectedValueOnce(new Error('Offline'));
  await steps.next();
  await page.getByRole('button', { name: 'Try again' }).click();
  await shows('people');
});
