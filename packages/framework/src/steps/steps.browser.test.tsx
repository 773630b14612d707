import { promiseWithResolvers } from '@vandrel/core/promise-with-resolvers';
import { delay } from 'es-toolkit';
import { useState } from 'react';
import { flushSync } from 'react-dom';
import { createRoot, type Root } from 'react-dom/client';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page as screen, userEvent } from 'vitest/browser';
import { useController } from '../controller/controller';
import { IVandrelDialogService } from '../dialogs/dialogs';
import { ValidationError } from '../errors/errors';
import { EventingService } from '../eventing/eventing';
import { keepAppInAddress } from '../fixtures/applications';
import { button } from '../fixtures/fixtures';
import { FormManager } from '../forms/forms';
import { GlobalStateService, type StateChangeHandler } from '../global-state/global-state';
import { inject, provide } from '../injector/injector';
import { QelField } from '../kit/field';
import { QelForm } from '../kit/form';
import { QelSteps, StepFoot, type StepFootProps } from '../kit/steps';
import { QelBackLink } from '../kit/trail';
import { addManifests, findScreen, type LazyScreen, lazyScreen } from '../manifests/manifests';
import { PlaceContext, placeOf } from '../place/place';
import { RuntimeConfigService } from '../runtime-config/runtime-config';
import { SubappManager } from '../subapps/subapps';
import { openAppWithTrail } from '../way-back/way-back';
import { Steps, type StepsOptions } from './steps';

type Id = 'details' | 'people' | 'questions' | 'result' | 'archive';

interface Stage extends Partial<StepsOptions<Id>> {
  foot?: StepFootProps<any>;
  isStaff?: boolean;
  kind?: LazyScreen['kind'];
}

/**
 * Creates the application REVIEWS with a wizard, and the application PERSON, which only has a link
 * back. A dialog asks before changed fields in a step are lost.
 */
function applications({ foot = {}, isStaff = false, kind = 'page', ...options }: Stage = {}) {
  const leaveQuestion = vi.fn(async () => false);
  provide(FormManager, new FormManager(leaveQuestion));
  provide(RuntimeConfigService, { isInternalUser: () => isStaff });
  keepAppInAddress(isStaff);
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
        people: { text: 'Employees', load: step('people') },
        questions: { sideTripOf: 'people', load: step('questions') },
        result: { text: 'Result', load: step('result') },
        archive: { text: 'Archive' },
      },
      enter: (wished = 'details') => wished,
      ...options,
    });
  let steps!: Steps<Id>;
  const Wizard = () => {
    steps = useController(create);
    return <QelSteps steps={steps} header={<QelBackLink />} />;
  };
  addManifests({
    applications: {
      REVIEWS: { kind, load: async () => Wizard },
      PERSON: lazyScreen(async () => QelBackLink),
    },
  });
  const host = document.body.appendChild(document.createElement('div'));
  let root: Root | undefined;
  onTestFinished(() => root?.unmount());
  const execute: StateChangeHandler['execute'] = async (change, context) => {
    const { id } = change.proposed.app!;
    root?.unmount();
    root = createRoot(host);
    const View = await findScreen('applications', id)!.load();
    const content = (
      <PlaceContext value={placeOf(id)}>
        <View />
      </PlaceContext>
    );
    flushSync(() => root!.render(content));
    await inject(SubappManager).find(id)?.load(change, context);
  };
  inject(GlobalStateService).registerStateChangeHandler('app', { execute }, 50);
  const open = (app: string, context?: object) =>
    inject(GlobalStateService).setState({ app }, context);
  return { open, leaveQuestion, wizard: () => steps };
}

async function wizard(options?: Stage) {
  const { open, leaveQuestion, wizard } = applications(options);
  await open('REVIEWS');
  await shows('details');
  await expect.poll(() => location.hash).toContain('review');
  return { steps: wizard(), leaveQuestion };
}

const currentStep = () => document.querySelector('h2')?.textContent;
const shows = (name: string) => expect.poll(currentStep).toBe(name);
const urlShows = (step: string) =>
  expect.poll(() => new URLSearchParams(location.hash.slice(2)).get('route')).toContain(`:${step}`);
const proceed = button('Continue');
const note = screen.getByLabelText('Note');
const urlChanged = () =>
  new Promise((resolve) => addEventListener('hashchange', resolve, { once: true }));

test('Double-clicking Next does the work only once, and an error keeps the user on the step', async () => {
  const work = vi.fn(async () => 'saved');
  const receive = vi.fn();
  const { steps } = await wizard({ foot: { work, onDone: receive } });
  work.mockRejectedValueOnce(new Error('Offline'));
  await proceed.click();
  await expect.poll(() => document.querySelector('.qel-messages')?.textContent).toBeTruthy();
  const messageGroup = { messages: [{ messageId: '1', messageText: 'Choose a day.' }] };
  work.mockRejectedValueOnce(new ValidationError('', { severity: 'NONE', messageGroup }));
  await proceed.click();
  await expect.element(screen.getByText('Choose a day.')).toBeVisible();
  expect(currentStep()).toBe('details');
  expect(receive.mock.calls).toEqual([]);

  await proceed.dblClick({ delay: 60 });
  await shows('people');
  await expect.poll(() => steps.isBusy).toBe(false);
  expect(currentStep()).toBe('people');
  expect(work.mock.calls).toHaveLength(3);
  expect(receive.mock.calls).toEqual([['saved']]);
});

test('Pressing Enter in a field opens the next step', async () => {
  const work = vi.fn(async () => undefined);
  await wizard({ isDirty: () => true, foot: { work } });
  await note.click();
  await userEvent.keyboard('x{Enter}');
  await shows('people');
  expect(work).toHaveBeenCalledOnce();
});

test('The browser history is unchanged if the user goes back but then stays', async () => {
  const { steps, leaveQuestion } = await wizard();
  await steps.next();
  await steps.next();
  await shows('result');
  await note.fill('x');
  history.back();
  await expect.poll(() => leaveQuestion).toHaveBeenCalledOnce();
  await urlShows('result');
  expect(currentStep()).toBe('result');
  leaveQuestion.mockResolvedValue(true);
  history.back();
  await shows('people');
  const { closePromise } = inject(IVandrelDialogService).open({ view: () => 'About people' });
  history.back();
  await shows('details');
  await closePromise;
  expect(leaveQuestion).toHaveBeenCalledTimes(2);
});

test('The browser’s Back button skips a step that can’t be opened any more', async () => {
  let isMissing = false;
  const row = (id: string) => ({ load: async () => () => <h2>{id}</h2> });
  const people = { ...row('people'), faults: () => isMissing };
  const { steps } = await wizard({
    views: {
      details: row('details'),
      people,
      questions: { sideTripOf: 'people', ...row('questions') },
      result: row('result'),
      archive: {},
    },
  });
  await steps.next();
  await steps.next();
  await shows('result');
  await steps.back();
  await shows('people');
  isMissing = true;
  const back = async () => {
    // Two entries in the browser's history can have the same URL, so the test waits for the event.
    const gone = new Promise((resolve) => addEventListener('popstate', resolve, { once: true }));
    history.back();
    await gone;
    await urlShows('people');
  };
  await back();
  await back();
  history.back();
  await shows('details');
});

test.each([
  ['people', 'details'],
  ['result', 'result'],
] as const)(
  'A user who clicks Back while the step "%s" is saved isn’t asked anything, and sees "%s" afterwards',
  async (from, to) => {
    const saving = promiseWithResolvers();
    const { steps, leaveQuestion } = await wizard({ isDirty: () => true });
    await steps.next();
    if (from === 'result') await steps.next();
    await note.fill('x');
    const savingStep = steps.next(() => saving.promise);
    history.back();
    await urlChanged();
    const leaving = inject(FormManager).mayLeave();
    expect(currentStep()).toEqual(from);
    expect(leaveQuestion.mock.calls).toHaveLength(0);
    leaveQuestion.mockResolvedValue(true);
    saving.resolve();
    await savingStep;
    await shows(to);
    await urlShows(to);
    await leaving;
  },
);

test('A user who tries to leave during a save stays if it fails, and sees the error', async () => {
  const saving = promiseWithResolvers();
  const { steps } = await wizard();
  const savingStep = steps.next(() => saving.promise);
  const left = inject(FormManager).mayLeave();
  saving.reject(
    new ValidationError('', {
      messageGroup: { messages: [{ messageId: '1', messageText: 'Not today' }] },
    }),
  );
  await expect(left).rejects.toThrow();
  await savingStep;
  await expect.element(screen.getByText('Not today')).toBeVisible();
  await inject(FormManager).mayLeave();
});

test('Clicking the open application in the navigation returns to its first step, unless the user stays', async () => {
  const { steps, leaveQuestion } = await wizard();
  const press = (id: string) =>
    inject(EventingService).announce('test', 'VANDREL_GLOBAL_LEFT_NAV_APP_CLICK', { app: { id } });
  await steps.next();
  await shows('people');
  await note.fill('x');
  await press('PERSON');
  expect(leaveQuestion).not.toHaveBeenCalled();
  await press('REVIEWS');
  await expect.poll(() => leaveQuestion).toHaveBeenCalledOnce();
  expect(currentStep()).toBe('people');
  leaveQuestion.mockResolvedValue(true);
  await press('REVIEWS');
  await shows('details');
  await urlShows('details');
});

test('Steps that edit one record ask about unsaved changes only when the user leaves the record', async () => {
  const { steps, leaveQuestion } = await wizard({ isDirty: () => true });
  await note.fill('x');
  await steps.show('questions');
  expect(currentStep()).toBe('questions');
  expect(steps.statusOf('details')).toBe('complete');
  expect(steps.statusOf('people')).toBe('active');
  await steps.next();
  await shows('people');
  expect(leaveQuestion).not.toHaveBeenCalled();
  await steps.open('another');
  expect(currentStep()).toBe('people');
  expect(steps.place.subjectId).toBeUndefined();
  expect(leaveQuestion.mock.calls).toHaveLength(1);
  await steps.open();
  expect(currentStep()).toBe('people');
  expect(leaveQuestion.mock.calls).toHaveLength(2);
});

test('A URL with an unknown step opens the first step, and unrelated changes of the URL are ignored', async () => {
  const { steps, leaveQuestion } = await wizard();
  await steps.next();
  await note.fill('x');
  location.hash = '#?app=REVIEWS&route=stage:list';
  await urlChanged();
  location.hash = '#?app=TASKS';
  await urlChanged();
  expect(currentStep()).toBe('people');
  expect(leaveQuestion.mock.calls).toHaveLength(0);
  leaveQuestion.mockResolvedValue(true);
  location.hash = '#?app=REVIEWS&route=review:constructor';
  await shows('details');
});

test('A step that fails to open shows an error, and can be retried', async () => {
  const enter = vi.fn<NonNullable<StepsOptions<Id>['enter']>>((wished = 'details') => wished);
  const { steps } = await wizard({ enter });
  enter.mockRejectedValueOnce(new Error('Offline'));
  await steps.next();
  await button('Try again').click();
  await shows('people');
});

test.each<{ context: object | undefined; options: Partial<StepsOptions<Id>>; step: string }>([
  { context: undefined, options: {}, step: 'details' },
  { context: { step: 'people' }, options: { launch: ({ step }) => ({ step }) }, step: 'people' },
  { context: { step: 'gone' }, options: { launch: ({ step }) => ({ step }) }, step: 'details' },
  { context: { step: 'archive' }, options: { launch: ({ step }) => ({ step }) }, step: 'details' },
  {
    context: { isNew: true },
    options: { enter: (_, { context }) => (context.isNew ? 'questions' : 'details') },
    step: 'questions',
  },
])(
  'An application that is opened with $context starts at the right step',
  async ({ context, options, step }) => {
    const { open } = applications(options);
    await open('REVIEWS', context);
    await shows(step);
  },
);

test.each<Stage>([
  {},
  { kind: 'component' },
  { isStaff: true },
  { isStaff: true, kind: 'component' },
])(
  'The link back leads to the step that the user has left, and each step has the wizard’s own link back: %o',
  async (options) => {
    const { isStaff } = options;
    const { open, wizard } = applications(options);
    const trail = (name: string) => screen.getByRole('navigation').getByText(name);
    await open('PERSON');
    await openAppWithTrail('To Ana', { app: 'REVIEWS' });
    await shows('details');
    await wizard().next();
    await shows('people');
    if (!isStaff) await urlShows('people');
    await openAppWithTrail('To the review', { app: 'PERSON' });
    await trail('To the review').click();
    await shows('people');
    await expect.element(trail('To Ana')).toBeVisible();
    if (!isStaff) await urlShows('people');

    await open('PERSON');
    await open('REVIEWS');
    await shows('details');
  },
);

test.each([false, true])(
  'A wizard inside another wizard keeps its step when the user leaves and returns (staff: %s)',
  async (isStaff) => {
    let task!: Steps<'one' | 'two'>;
    const Task = () => {
      const view = (name: string) => ({ text: name, load: async () => () => <h3>{name}</h3> });
      task = useController(
        () =>
          new Steps({
            address: 'task',
            views: { one: view('one'), two: view('two') },
            enter: (wished = 'one') => wished,
          }),
      );
      return <QelSteps steps={task} />;
    };
    const { open, wizard } = applications({ isStaff, foot: { children: <Task /> } });
    const taskShows = (name: string) =>
      expect.element(screen.getByRole('heading', { level: 3 })).toHaveTextContent(name);
    /** Waits until both wizards have written their position to the URL. */
    const noted = () => delay(0);
    await open('REVIEWS');
    await taskShows('one');
    await noted();
    await task.next();
    await taskShows('two');
    // After it was saved, the record has an id. The open steps stay as they are.
    wizard().changeSubjectId('7');
    await taskShows('two');
    await openAppWithTrail('To the task', { app: 'PERSON' });
    await screen.getByText('To the task').click();
    await taskShows('two');
    expect(wizard().place.subjectId).toBe('7');
    await noted();
    await wizard().next();
    await shows('people');
    await taskShows('one');
  },
);
