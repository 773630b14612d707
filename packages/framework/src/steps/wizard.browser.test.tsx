import { promiseWithResolvers } from '@vandrel/core/promise-with-resolvers';
import { delay } from 'es-toolkit';
import { type ReactNode, useState } from 'react';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { useController } from '../controller/controller';
import { drawTestDrawers } from '../drawers/fixture';
import { EditForm, type EditFormOptions } from '../edit-form/edit-form';
import { RestOperationError, ValidationError } from '../errors/errors';
import { button, draw } from '../fixtures/fixtures';
import { FormManager } from '../forms/forms';
import { provide } from '../injector/injector';
import { QelField } from '../kit/field';
import { QelForm } from '../kit/form';
import { EditStep, QelSteps, StepFoot, type StepFootProps } from '../kit/steps';
import { lazyScreen } from '../manifests/manifests';
import { PlaceContext } from '../place/place';
import { Steps } from './steps';

type Id = 'name' | 'bank' | 'review';
type Options = ConstructorParameters<typeof Steps<Id>>[0];
type Rows = { [I in Id]?: Partial<Options['views'][I]> };

const proceed = button('Continue');
const phone = page.getByLabelText('Phone');
const currentStep = () => document.querySelector('h2')?.textContent;
const shows = (name: string) => expect.poll(currentStep).toBe(name);

const Plain = ({ name, ...foot }: { name: string } & StepFootProps<any>) => (
  <>
    <h2>{name}</h2>
    <StepFoot {...foot} />
  </>
);
const wizard = (rows: Rows = {}, options: Partial<Options> = {}) => {
  const row = (id: Id) => ({
    text: `The ${id}`,
    load: async () => () => <Plain name={id} />,
    ...rows[id],
  });
  return new Steps<Id>({
    views: { name: row('name'), bank: row('bank'), review: row('review') },
    ...options,
  });
};

function drawInPlace(view: ReactNode) {
  const leaveQuestion = vi.fn(async () => false);
  provide(FormManager, new FormManager(leaveQuestion));
  const root = draw(
    <PlaceContext value={{ id: 'SETUP', company: undefined }}>{view}</PlaceContext>,
  );
  return { leaveQuestion, root };
}
function Wizard({ create, children }: { create(): Steps<any>; children?: ReactNode }) {
  const steps = useController(create);
  return <QelSteps steps={steps}>{children}</QelSteps>;
}

test('The user can’t continue past an incomplete step, and a later step leads back to it', async () => {
  const lacks = { name: false as boolean | string, bank: 'Enter the account.' as boolean | string };
  const rows: Rows = { name: { faults: () => lacks.name }, bank: { faults: () => lacks.bank } };
  const steps = wizard(rows, { enter: (wished = 'review') => wished });
  drawInPlace(<Wizard create={() => steps} />);
  // This is the same as after a reload.
  await shows('bank');
  const work = vi.fn(async () => undefined);
  await steps.next(work);
  await expect.element(page.getByText('Enter the account.')).toBeVisible();
  expect(currentStep()).toBe('bank');
  expect(work.mock.calls).toHaveLength(0);

  // The work itself may add what is still missing.
  lacks.bank = true;
  await steps.next(work);
  await expect.element(page.getByText('Something is still missing in “The bank”.')).toBeVisible();
  expect(currentStep()).toBe('bank');
  expect(work.mock.calls).toHaveLength(1);
  await steps.next(async () => {
    lacks.bank = false;
  });
  await shows('review');
  expect(document.querySelector('.qel-messages')?.textContent).toBe('');
  steps.check();

  lacks.name = 'Enter a name.';
  expect(() => steps.check()).toThrow(ValidationError);
  await steps.back();
  await shows('name');
  await expect.element(page.getByText('Enter a name.')).toBeVisible();
});

test('The wizard shows only the steps that currently apply', async () => {
  let isPaidByBank = true;
  const steps = wizard({ bank: { isPart: () => isPaidByBank } });
  drawInPlace(<Wizard create={() => steps} />);
  await shows('name');
  expect(steps.way).toEqual(['name', 'bank', 'review']);
  isPaidByBank = false;
  await steps.next();
  await shows('review');
  // An old link can lead to a step that isn't needed any more.
  await steps.show('bank');
  expect(currentStep()).toBe('review');
  expect(steps.way).toEqual(['name', 'review']);
});

interface Contact {
  phone: string;
}
function contact(options: Partial<EditFormOptions<Contact, unknown>>) {
  const save = vi.fn<(value: Contact) => unknown>();
  const Step = () => {
    const edit = useController(
      () => new EditForm<Contact>({ start: { phone: '' }, save, ...options }),
    );
    return (
      <>
        <h2>contact</h2>
        <EditStep edit={edit}>{() => <QelField {...edit.field('phone')} label="Phone" />}</EditStep>
      </>
    );
  };
  const steps = wizard({ name: { load: async () => Step } });
  return { save, steps, ...drawInPlace(<Wizard create={() => steps} />) };
}

test('A form opens the next step only after it is saved, and stays open if the save fails', async () => {
  const { save, steps, leaveQuestion } = contact({});
  save.mockRejectedValueOnce(new RestOperationError('No connection'));
  await phone.fill('555');
  await proceed.click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  await expect.poll(() => steps.isBusy).toBe(false);
  expect(currentStep()).toBe('contact');

  const answer = promiseWithResolvers();
  save.mockReturnValueOnce(answer.promise);
  await proceed.dblClick({ delay: 60 });
  expect(currentStep()).toBe('contact');
  expect(save.mock.calls).toHaveLength(2);
  answer.resolve();
  await shows('bank');
  expect(save.mock.lastCall).toEqual([{ phone: '555' }]);
  expect(leaveQuestion.mock.calls).toEqual([]);
});

test('A colleague’s change is shown next to the field until the user saves again', async () => {
  const { save } = contact({ loadCurrent: async () => ({ phone: '777' }) });
  await phone.fill('555');
  await proceed.click();
  await expect.element(page.getByText('Someone else changed this to: 777')).toBeVisible();
  expect(save).not.toHaveBeenCalled();
  await proceed.click();
  await shows('bank');
});

test.each([
  { isStored: true, typed: '', times: 0 },
  { isStored: true, typed: '555', times: 1 },
  { isStored: false, typed: '', times: 1 },
])(
  'A form (already stored: $isStored) with "$typed" entered is sent $times times',
  async ({ isStored, typed, times }) => {
    const { save } = contact({ isStored });
    await phone.fill(typed);
    await proceed.click();
    await shows('bank');
    expect(save).toHaveBeenCalledTimes(times);
  },
);

test('A response that arrives after the user has left doesn’t open another step', async () => {
  const answer = promiseWithResolvers();
  const { save, steps, root } = contact({});
  save.mockReturnValue(answer.promise);
  await proceed.click();
  await expect.poll(() => save).toHaveBeenCalled();
  root.render(
    <PlaceContext value={{ id: 'OTHER', company: undefined }}>
      <Wizard create={() => steps} />
    </PlaceContext>,
  );
  await expect.poll(() => steps.isBusy).toBe(false);
  answer.resolve();
  // Gives the response time to open another step, which must not happen.
  await delay(50);
  expect(currentStep()).toBe('contact');
});

test('Input in a custom form counts as saved after the step’s work, unless it was typed meanwhile', async () => {
  const answers = [promiseWithResolvers(), promiseWithResolvers()];
  const work = vi.fn(() => answers[1]!.promise).mockReturnValueOnce(answers[0]!.promise);
  const Step = () => {
    const [value, change] = useState('');
    return (
      <QelForm id="own-form">
        <h2>own</h2>
        <QelField name="phone" label="Phone" value={value} onChange={change} />
        <StepFoot work={work} />
      </QelForm>
    );
  };
  const { leaveQuestion } = drawInPlace(
    <Wizard create={() => wizard({ name: { load: async () => Step } })} />,
  );
  await phone.fill('555');
  await userEvent.keyboard('{Enter}');
  await phone.fill('5551');
  answers[0]!.resolve();
  await expect.poll(() => leaveQuestion).toHaveBeenCalledOnce();
  expect(currentStep()).toBe('own');
  await userEvent.keyboard('{Enter}');
  answers[1]!.resolve();
  await shows('bank');
  expect(leaveQuestion).toHaveBeenCalledOnce();
});

test('After its work, a step can open another step or return to the surrounding wizard', async () => {
  const outer = new Steps<'list' | 'task'>({
    views: {
      list: { load: async () => () => <h2>list</h2> },
      task: { load: async () => () => <Wizard create={() => task} /> },
    },
    way: () => [],
    enter: (wished = 'task') => wished,
  });
  const work = async () => undefined;
  const task: Steps<Id> = wizard({
    name: {
      load: async () => () => (
        <Plain name="name" work={work} onDone={() => task.open(undefined, 'review')} />
      ),
    },
    review: {
      load: async () => () => <Plain name="review" work={work} onDone={() => outer.show('list')} />,
    },
  });
  drawInPlace(<Wizard create={() => outer} />);
  await shows('name');
  await proceed.click();
  await shows('review');
  await proceed.click();
  await shows('list');
  await expect.poll(() => outer.isBusy).toBe(false);
  await outer.show('task');
  await shows('name');
});

test('In a drawer, the next step closes only the drawers above it, and doesn’t ask about those below', async () => {
  const steps = wizard();
  const { drawers, open, ask, forms, log } = await drawTestDrawers({
    screens: { wizard: lazyScreen(async () => () => <Wizard create={() => steps} />) },
  });
  await drawers.pushDrawer('a', 'appDrawer');
  await drawers.pushDrawer('wizard', 'appDrawer');
  await drawers.pushDrawer('b', 'appDrawer');
  forms.setDirty('form of a');
  await expect.poll(() => steps.currentStep?.id).toBe('name');
  await steps.next();
  await expect.poll(() => steps.currentStep?.id).toBe('bank');
  expect(open().replace('wizard', '*')).toBe('a*');
  expect(log).toEqual(['b unloaded']);
  expect(ask.mock.calls).toEqual([]);
  expect(forms.isDirty('form of a')).toBe(true);
});
