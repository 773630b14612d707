import { observer } from 'mobx-react-lite';
import { type ReactNode, useState } from 'react';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { UserCancellationError, ValidationError } from '../errors/errors';
import { button, draw } from '../fixtures/fixtures';
import { QelButton } from '../kit/button';
import { QelMessages } from '../kit/messages';
import { QelReusableError } from '../kit/reusable-error';
import { Action, useAction } from './action';

const refusal = (messageText: string) =>
  new ValidationError('', {
    severity: 'NONE',
    messageGroup: { messages: [{ messageId: '1', messageText }] },
  });

function drawDays(approving: Action<[day: string]>, place: ReactNode) {
  const Days = observer(() => (
    <>
      {place}
      {['Monday', 'Tuesday'].map((day) => (
        <QelButton
          key={day}
          text={day}
          loading={approving.isRunningFor(day)}
          onClick={() => void approving.run(day)}
        />
      ))}
    </>
  ));
  draw(<Days />);
  return { monday: button('Monday'), tuesday: button('Tuesday') };
}

test.each([
  ['QelMessages', <QelMessages key="" id="days" />],
  ['QelReusableError', <QelReusableError key="" id="days" />],
])(
  'Ignores clicks while an action runs, and shows its error in %s until the next click',
  async (_kind, place) => {
    let refuse!: (reason: Error) => void;
    const approve = vi.fn((_day: string) => new Promise((_resolve, reject) => (refuse = reject)));
    const { monday, tuesday } = drawDays(new Action(approve, 'days'), place);
    await monday.click();
    await expect.element(monday).toHaveAttribute('aria-busy', 'true');
    await expect.element(tuesday).not.toHaveAttribute('aria-busy');
    await tuesday.click();
    refuse(refusal('Monday is locked'));
    await expect.element(page.getByText('Monday is locked')).toBeVisible();

    await tuesday.click();
    await expect.element(page.getByText('Monday is locked')).not.toBeInTheDocument();
    refuse(new UserCancellationError('Not today'));
    await expect.element(tuesday).not.toHaveAttribute('aria-busy');
    expect(document.querySelector('zrt-notification')).toBeNull();
    expect(approve.mock.calls).toEqual([['Monday'], ['Tuesday']]);
  },
);

test('If the place for the error is gone, a dialog shows it with the name of the record', async () => {
  const approving = new Action(
    async (day: string) => Promise.reject(refusal(`${day} is locked`)),
    (day) => ({ id: `day ${day}`, about: day }),
  );
  const { monday } = drawDays(approving, null);
  await monday.click();
  await expect.element(page.getByRole('dialog', { name: /^Monday: / })).toBeVisible();
  await expect.element(page.getByText('Monday is locked')).toBeVisible();
  await button('Close').click();
});

test('A failed action without a label, such as a download, shows a general error dialog', async () => {
  const { monday } = drawDays(
    new Action(async (_day: string) => Promise.reject(new Error('No connection'))),
    null,
  );
  await monday.click();
  await expect.element(page.getByRole('dialog', { name: 'Something went wrong' })).toBeVisible();
  await button('Close').click();
});

test('An action uses the current state of its component', async () => {
  const approve = vi.fn();
  const Day = observer(function Day() {
    const [day, setDay] = useState('Monday');
    const approving = useAction(() => approve(day));
    return (
      <>
        <QelButton text="Next" onClick={() => setDay('Tuesday')} />
        <QelButton text="Approve" onClick={() => void approving.run()} />
      </>
    );
  });
  draw(<Day />);
  await button('Next').click();
  await button('Approve').click();
  expect(approve.mock.calls).toEqual([['Tuesday']]);
});
