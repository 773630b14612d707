import { lazyScreen as screen } from '@vandrel/framework/manifests';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { jobCostingLevel, punchSources, punchTypes, statusTypes } from '@vandrel/time/codes';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { manifest } from '../manifest';
import { PunchClock } from './punch-clock';

const { CLOCK_IN, BEGIN_MEAL } = punchTypes;
const { ABSENT, OUT } = statusTypes;

/** Waits until this button can be clicked. */
async function waitUntilClickable(name: string) {
  await expect.element(button(name)).toBeVisible();
  await expect.element(button(name)).not.toHaveAttribute('aria-busy');
  await expect.element(button(name)).not.toHaveAttribute('disabled');
  await expect.element(button(name)).not.toHaveAttribute('aria-disabled');
}
const savedMessage = page.getByText('Your punch is saved.').first();
const unknownYetMessage = page.getByText('We don’t know yet whether your punch was saved.');
const notSavedMessage = page.getByText('Your punch wasn’t saved. Please try again.');

async function openClock(username = 'employee') {
  const alone = { ...manifest, applications: { TAHTML_EMP: screen(async () => PunchClock) } };
  const visitor = await openApplication(alone, 'TAHTML_EMP', username);
  return {
    ...visitor,
    punches: () => visitor.bodiesSentTo('ADD_PUNCH').map((punch) => punch.TransactionType),
    /** The employee clocks in at a wall clock at work. */
    clockInAtWork() {
      const { world } = visitor;
      const book = world.book('time', 'A10071');
      const { weid } = world.users.find((one) => one.username === username)!;
      const person = book.people.find((one) => one.weid === weid)!;
      book.punch(person, {
        type: CLOCK_IN,
        source: punchSources.TIME_CLOCK,
        LaborLevelDetailID: 111,
        JobCostingDetailID: -1,
        LaborDistributionDetailID: -1,
      });
    },
  };
}

test('A double tap sends only one punch, even if the second tap is on the next button', async () => {
  const { punches } = await openClock();
  await userEvent.dblClick(button('Clock in'));
  await waitUntilClickable('Start meal');
  // For keyboard users, the next punch is in the same place as the last one.
  await expect.element(button('Start meal')).toHaveFocus();
  expect(punches()).toEqual([CLOCK_IN]);
});

test('A punch with a lost response isn’t sent again if it was saved, and can be retried if it wasn’t', async () => {
  const { punches, loseNextAnswer, conditions } = await openClock();
  loseNextAnswer('ADD_PUNCH');
  await button('Clock in').click();
  await expect.element(savedMessage).toBeVisible();
  await waitUntilClickable('Start meal');

  // A proxy sends its sign-in page instead of the service's response.
  conditions.add({ address: 'ADD_PUNCH', body: '<!DOCTYPE html><title>Sign in</title>', times: 1 });
  await button('Start meal').click();
  await expect.element(notSavedMessage).toBeVisible();
  await waitUntilClickable('Start meal');
  await button('Start meal').click();
  await expect.element(button('End meal')).toBeVisible();
  expect(punches()).toEqual([CLOCK_IN, BEGIN_MEAL, BEGIN_MEAL]);
});

test('No punch can be made while it is unknown whether the last one was saved', async () => {
  const { punches, loseConnection } = await openClock();
  await waitUntilClickable('Clock in');
  const reconnect = loseConnection('ADD_PUNCH');
  await button('Clock in').click();
  await expect.element(unknownYetMessage).toBeVisible();
  await expect.element(button('Clock in')).toHaveAttribute('aria-disabled');
  reconnect();
  await button('Try again').click();
  await expect.element(savedMessage).toBeVisible();
  await waitUntilClickable('Clock out');
  expect(punches()).toEqual([CLOCK_IN]);
});

test('A punch that is saved after a timeout is never reported as lost', async () => {
  const { conditions, clockInAtWork } = await openClock();
  conditions.add({ address: 'ADD_PUNCH', status: 504, times: 1 });
  await button('Clock in').click();
  await expect.element(unknownYetMessage).toBeVisible();
  await expect.element(notSavedMessage).not.toBeInTheDocument();
  await expect.element(button('Clock in')).toHaveAttribute('aria-disabled');
  clockInAtWork();
  window.dispatchEvent(new Event('online'));
  await expect.element(savedMessage).toBeVisible();
  await expect.element(unknownYetMessage).not.toBeInTheDocument();
  await waitUntilClickable('Clock out');
});

test('On a phone whose clock is an hour fast, the hours worked start at zero', async () => {
  const { fetch, world } = await openClock();
  const now = new Date();
  vi.useFakeTimers({ toFake: ['Date'], now: now.getTime() + 3_600_000 });
  world.setClock(now);
  const answer = fetch.getMockImplementation()!;
  fetch.mockImplementation(async (...request) => {
    const response = await answer(...request);
    response.headers.set('date', world.now().toUTCString());
    return response;
  });
  await button('Clock in').click();
  await waitUntilClickable('Clock out');
  await expect.element(page.getByRole('definition').first()).toHaveTextContent('0.00 h');
});

test('The punch clock can be used again after any way of leaving a question', async () => {
  const { punches, conditions } = await openClock('colleague');
  const question = page.getByRole('dialog', { name: 'Where are you working?' });
  const waysToLeave = [
    () => userEvent.keyboard('{Escape}'),
    () => button('Cancel').click(),
    () => button('Close').click(),
  ];
  for (const leave of waysToLeave) {
    await button('Clock in').click();
    await expect.element(question).toBeVisible();
    await leave();
    await expect.element(question).not.toBeInTheDocument();
    await waitUntilClickable('Clock in');
  }
  await button('Clock in').click();
  await question.getByRole('button', { name: 'Clock in' }).click();
  await waitUntilClickable('Clock out');
  conditions.add({ address: 'GET_PUNCH_PROMPTS', status: 503, times: 1 });
  await button('Clock out').click();
  await expect.element(notSavedMessage).toBeVisible();
  await waitUntilClickable('Clock out');
  expect(punches()).toEqual([CLOCK_IN]);
});

test('The punch clock shows the department only if the service reports it', async () => {
  const { conditions } = await openClock('colleague');
  const department = page.getByText('Department', { exact: true });
  await expect.element(department).toBeVisible();
  conditions.add({ address: 'GET_EMPLOYEE_STATUS', withoutSandboxOnly: true });
  await button('Clock in').click();
  await page.getByRole('dialog').getByRole('button', { name: 'Clock in' }).click();
  await waitUntilClickable('Transfer');
  await expect.element(department).not.toBeInTheDocument();
});

test('The last punch of the day before is labeled as yesterday’s', async () => {
  const { alter } = await openClock();
  const dayBefore = (time: string) =>
    new Date(Date.parse(`${time.slice(0, 19)}Z`) - 86_400_000).toISOString();
  alter('GET_EMPLOYEE_STATUS', (answer) => {
    for (const name of ['TransactionDateTime', 'TransactionUTCDateTime'])
      answer[name] = dayBefore(answer[name]);
  });
  await button('Clock in').click();
  await expect.element(page.getByText(/^Last punch yesterday, \d/)).toBeVisible();
});

test('On a page left open overnight, the first punch uses the employee’s current job', async () => {
  const { world, alter, bodiesSentTo } = await openClock();
  await expect.element(page.getByText('Department', { exact: true })).toBeVisible();
  const job = {
    DetailID: 14_000_001,
    DetailName: 'Night shift',
    OrdinalPosition: jobCostingLevel,
    IsHomeLaborLevel: true,
  };
  alter('GET_LABORLEVEL_ASSIGNMENTS_FOR_DATE', ({ value }) => value.push(job));
  const tomorrow = new Date(Date.now() + 86_400_000);
  vi.useFakeTimers({ toFake: ['Date'], now: tomorrow });
  world.setClock(tomorrow);
  await button('Clock in').click();
  await expect
    .poll(() => bodiesSentTo('ADD_PUNCH'))
    .toMatchObject([{ JobCostingDetailID: job.DetailID }]);
});

test('A refused punch shows the service’s message', async () => {
  const { conditions } = await openClock();
  conditions.add({ address: 'ADD_PUNCH', refusal: 'The bakery is closed.', times: 1 });
  await button('Clock in').click();
  await expect.element(page.getByText('The bakery is closed.')).toBeVisible();
  await button('OK').click();
  await waitUntilClickable('Clock in');
});

test('An employee who has clocked in at the time clock isn’t clocked in again by an open page', async () => {
  const { clockInAtWork, punches } = await openClock();
  await waitUntilClickable('Clock in');
  clockInAtWork();
  await button('Clock in').click();
  await waitUntilClickable('Clock out');
  expect(punches()).toEqual([]);
});

test('An employee who clocks in at the time clock while a question is open isn’t clocked in again', async () => {
  const { clockInAtWork, punches } = await openClock('colleague');
  await button('Clock in').click();
  const question = page.getByRole('dialog', { name: 'Where are you working?' });
  await expect.element(question).toBeVisible();
  clockInAtWork();
  await question.getByRole('button', { name: 'Clock in' }).click();
  await waitUntilClickable('Clock out');
  expect(punches()).toEqual([]);
});

test('No punch is sent if the employee’s status can’t be loaded, and the next tap works', async () => {
  const { conditions, punches } = await openClock();
  await waitUntilClickable('Clock in');
  conditions.add({ address: 'GET_EMPLOYEE_STATUS', status: 503, times: 1 });
  await button('Clock in').click();
  await expect.element(notSavedMessage).toBeVisible();
  expect(punches()).toEqual([]);
  await waitUntilClickable('Clock in');
  await button('Clock in').click();
  await waitUntilClickable('Clock out');
  expect(punches()).toEqual([CLOCK_IN]);
});

test('Clocking in doesn’t wait for a slow status check', async () => {
  const { conditions, punches } = await openClock();
  await waitUntilClickable('Clock in');
  conditions.add({ address: 'GET_EMPLOYEE_STATUS', delay: 20_000, times: 1 });
  await button('Clock in').click();
  await expect.poll(punches, { timeout: 5000 }).toEqual([CLOCK_IN]);
});

test('An outdated status from the service doesn’t block the next punch', async () => {
  const { alter, punches } = await openClock();
  await button('Clock in').click();
  await waitUntilClickable('Start meal');
  alter('GET_EMPLOYEE_STATUS', (status) =>
    Object.assign(status, { StatusType: ABSENT, TransactionUTCDateTime: '2026-01-02T17:00:00Z' }),
  );
  await button('Start meal').click();
  await expect.poll(punches).toEqual([CLOCK_IN, BEGIN_MEAL]);
});

test('The same punch isn’t offered again while the service returns an outdated status', async () => {
  const { alter, punches } = await openClock();
  await waitUntilClickable('Clock in');
  let late = 3;
  alter('GET_EMPLOYEE_STATUS', (status) => {
    if (late-- > 0)
      Object.assign(status, { StatusType: ABSENT, TransactionUTCDateTime: '2026-01-02T17:00:00Z' });
  });
  await button('Clock in').click();
  await expect.poll(punches).toEqual([CLOCK_IN]);
  await expect.element(button('Clock in')).not.toBeInTheDocument();
  await waitUntilClickable('Clock out');
});

test('An employee who became late while the page was open is clocked in at the first tap', async () => {
  const { alter, punches } = await openClock();
  await waitUntilClickable('Clock in');
  alter('GET_EMPLOYEE_STATUS', (status) =>
    Object.assign(status, { StatusType: status.StatusType === OUT ? ABSENT : OUT }),
  );
  await button('Clock in').click();
  await expect.poll(punches).toEqual([CLOCK_IN]);
});

test('A phone that wakes up offline shows the employee’s current status once it is online', async () => {
  const { clockInAtWork } = await openClock();
  await waitUntilClickable('Clock in');
  clockInAtWork();
  vi.setSystemTime(Date.now() + 120_000);
  window.dispatchEvent(new Event('online'));
  await waitUntilClickable('Clock out');
});

test('An employee must answer the company’s question before a punch is sent, and then sees any warning', async () => {
  const { world, bodiesSentTo } = await openClock();
  await button('Clock in').click();
  await waitUntilClickable('Clock out');
  world.setClock(new Date(Date.now() + 6 * 3_600_000));
  await button('Clock out').click();
  const question = page.getByRole('dialog', { name: 'Before you continue' });
  await question.getByRole('button', { name: 'Clock out' }).click();
  await expect.element(page.getByText('Please answer this question.')).toBeVisible();
  await question.getByText('No', { exact: true }).click();
  await question.getByRole('button', { name: 'Clock out' }).click();
  await expect.element(page.getByText('more than five hours without a meal')).toBeVisible();
  const answer = {
    QuestionText: 'Did you get your full meal break today?',
    AnswerData: 'No',
    AnswerFieldType: 1,
  };
  expect(bodiesSentTo('ADD_PUNCH').at(-1).PunchPromptAnswers).toEqual([answer]);
});

test('A note is sent with its punch, and text typed while that is saved stays for the next one', async () => {
  const { bodiesSentTo, holdNextAnswer } = await openClock();
  await button('Add note').click();
  await userEvent.keyboard('Oven 2 is cold');
  const releaseAnswer = holdNextAnswer('ADD_PUNCH');
  await button('Clock in').click();
  const note = page.getByRole('textbox', { name: 'Note for your next punch' });
  await note.fill('Oven 2 works');
  releaseAnswer();
  await waitUntilClickable('Start meal');
  await expect.element(note).toHaveValue('Oven 2 works');
  expect(bodiesSentTo('ADD_PUNCH')[0].EmployeeNote).toBe('Oven 2 is cold');
});
