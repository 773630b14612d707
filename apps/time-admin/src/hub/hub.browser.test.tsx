import { findScreen, lazyScreen as screen } from '@vandrel/framework/manifests';
import { answerLazyload } from '@vandrel/quon/answer-lazyload';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { sendNotice } from '@vandrel/time/notices';
import { expect, onTestFinished, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';
import { Hub } from './hub';

const openHub = () =>
  openApplication(
    {
      ...manifest,
      applications: { HUB: screen(async () => () => <Hub setActiveTab={() => {}} />) },
    },
    'HUB',
  );

const card = (name: string) => page.getByRole('region', { name });
const drawer = page.getByRole('dialog').last();
const row = (name: string) => card('Compare hours').getByRole('row', { name });

test('The hub chart shows up to five kinds of hours and keeps the selection', async () => {
  const { conditions, loseNextAnswer, bodiesSentTo } = await openHub();
  await expect.element(row('Overtime')).toBeInTheDocument();
  await button('Edit').click();
  const overtime = drawer.getByLabelText('Overtime');
  const timeOff = drawer.getByLabelText('Time off');
  const save = button('Save');
  // Five other kinds are already selected.
  await expect.element(timeOff).toBeDisabled();
  await overtime.click();
  await timeOff.click();
  await expect.element(save).toBeEnabled();
  // The form is as it was before, so there is nothing to save and no question about unsaved
  // changes.
  await timeOff.click();
  await overtime.click();
  await expect.element(save).toBeDisabled();
  await button('Cancel').click();
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();

  await button('Edit').click();
  await overtime.click();
  await drawer.getByLabelText('Compare with').selectOptions('lastMonth');
  // The response is empty twice. The first time nothing was saved, the second time it was.
  conditions.add({ address: 'UPDATE_USER_PREFERENCE', body: '', times: 1 });
  await save.click();
  await expect.element(drawer.getByText('Something went wrong')).toBeVisible();
  conditions.add({ address: 'UPDATE_USER_PREFERENCE', body: '', isDone: true, times: 1 });
  await save.click();
  await expect.element(page.getByText('The chart is saved.')).toBeVisible();
  await expect.element(row('Overtime')).not.toBeInTheDocument();
  await expect
    .element(card('Compare hours').getByRole('columnheader', { name: /^Last month/ }))
    .toBeInTheDocument();

  await button('Edit').click();
  await overtime.click();
  loseNextAnswer('UPDATE_USER_PREFERENCE', 504);
  await save.click();
  await expect.element(row('Overtime')).toBeInTheDocument();
  expect(bodiesSentTo('UPDATE_USER_PREFERENCE')).toHaveLength(3);
});

test('The hub chart fits its card even after the window gets narrower', async () => {
  await page.viewport(1300, 800);
  await openHub();
  const widthOf = (part: string) =>
    document.querySelector(part)?.getBoundingClientRect().width ?? 0;
  await expect.poll(() => widthOf('.qel-chart-drawing svg')).toBeGreaterThan(400);
  await page.viewport(390, 800);
  await expect
    .poll(() => widthOf('.qel-chart-drawing svg'))
    .toBeLessThanOrEqual(widthOf('.qel-chart'));
});

test('The time summary shows daily totals that the service returns under its own names', async () => {
  const { alter } = await openHub();
  const figures = () =>
    card('Time summary')
      .getByRole('listitem')
      .elements()
      .map(({ textContent }) => textContent);
  await expect.poll(figures).toHaveLength(6);
  const figuresBefore = figures();
  alter('GET_TIME_TOTALS_BY_DAY', (answer) => {
    for (const [name, days] of Object.entries(answer)) {
      if (name === 'totalEarnings') continue;
      delete answer[name];
      answer[`own${name}`] = days;
    }
  });
  sendNotice('REFRESH_ADMIN_HUB', undefined);
  await expect.element(card('Time summary')).not.toHaveTextContent('couldn’t be loaded');
  expect(figures()).toEqual(figuresBefore);
});

test('A hub card that fails to load shows its own error and can be retried', async () => {
  const { conditions } = await openHub();
  const clocks = card('Time clocks');
  await expect.element(clocks.getByText('3 of 6 online')).toBeVisible();
  await expect.element(card('Time summary').getByText('Estimated earnings')).toBeVisible();
  conditions.add({ address: 'GET_TIME_CLOCK_DETAILS', status: 500, times: 1 });
  sendNotice('REFRESH_ADMIN_HUB', undefined);
  const failure = clocks.getByText('This may be out of date');
  await expect.element(failure).toBeVisible();
  await expect.element(clocks.getByText('3 of 6 online')).toBeVisible();
  await expect.element(card('Time summary').getByText('Estimated earnings')).toBeVisible();
  await clocks.getByRole('button', { name: 'Try again' }).click();
  await expect.element(failure).not.toBeInTheDocument();
});

test('A hub card disappears if the company’s service doesn’t support it', async () => {
  const { conditions } = await openHub();
  await expect.element(card('At work now')).toBeVisible();
  conditions.add({ address: 'GET_EMPLOYEE_STATUS_TOTALS', status: 404 });
  sendNotice('REFRESH_ADMIN_HUB', undefined);
  await expect.element(card('At work now')).not.toBeInTheDocument();
  await expect.element(card('Time clocks')).toBeVisible();
});

test('A time clock that never connected is listed as never seen, and an empty response lists no clocks', async () => {
  const { alter, fetch } = await openHub();
  alter('GET_TIME_CLOCK_DETAILS', ([first]) =>
    Object.assign(first, { lastCommunicationDateTime: '' }),
  );
  await card('Time clocks').getByRole('button', { name: 'View details' }).click();
  await expect.element(drawer.getByText('Never seen')).toBeVisible();
  const answer = fetch.getMockImplementation()!;
  fetch.mockImplementation(async (address, init) =>
    `${address}`.includes('TIME_CLOCK') ? new Response('') : answer(address, init),
  );
  await button('Refresh').click();
  await expect.element(drawer.getByText('This company has no time clocks')).toBeVisible();
});

test('The time summary card takes over the dates and kinds of time chosen in its drawer', async () => {
  await openHub();
  await card('Time summary').getByRole('button', { name: 'View details' }).click();
  await drawer.getByLabelText('Custom dates').click();
  await drawer.getByLabelText('First day').fill('2026-03-05');
  await drawer.getByLabelText('Last day').fill('2026-03-02');
  await expect.element(drawer.getByText('Choose the first day or a later one.')).toBeVisible();
  await expect.element(button('Apply')).toBeDisabled();
  await drawer.getByLabelText('First day').fill('2026-03-02');
  // The chosen dates can be saved only after they are applied.
  await expect.element(button('Save')).toBeDisabled();
  await button('Apply').click();
  await expect.element(button('Save')).toBeEnabled();
  await button('Cancel').click();
  await button('Stay').click();

  await button('Customize').click();
  await drawer.getByLabelText('Regular').click();
  await drawer.getByRole('button', { name: 'Apply' }).click();
  await expect.element(drawer.getByText('Regular')).not.toBeInTheDocument();
  await button('Save').click();
  await expect.element(page.getByText('The time summary is saved.')).toBeVisible();
  await expect.element(card('Time summary').getByText('Custom dates in hours')).toBeVisible();
  await expect.element(card('Time summary').getByText('Regular')).not.toBeInTheDocument();
});

test('A company can set after how many minutes a silent time clock counts as offline', async () => {
  onTestFinished(answerLazyload(document, (id) => findScreen('components', id)));
  const { bodiesSentTo } = await openHub();
  await card('Time clocks').getByRole('button', { name: 'View details' }).click();
  await expect.element(drawer.getByText('Several time clocks are offline')).toBeVisible();
  await button('Settings').click();
  await page.getByLabelText(/before a clock is idle$/).fill('10');
  const offline = page.getByLabelText(/before a clock is offline$/);
  await offline.fill('10');
  await button('Save').click();
  await expect.element(page.getByText('Enter whole minutes, more than for idle.')).toBeVisible();
  await offline.fill('2000');
  await button('Save').click();
  await expect.element(page.getByText('Several time clocks are offline')).not.toBeInTheDocument();
  await expect.element(card('Time clocks').getByText('No clock is offline.')).toBeVisible();
  expect(bodiesSentTo('UPDATEHUBTERMINALSTATUSSETTING')).toEqual([
    { idleSeconds: 600, offlineSeconds: 120_000 },
  ]);
});
