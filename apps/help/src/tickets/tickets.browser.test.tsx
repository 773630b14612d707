import { tellChange } from '@vandrel/framework/eventing';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { asChange } from '@vandrel/framework/hosted-component';
import { inject } from '@vandrel/framework/injector';
import { type ComponentLifecycle, lazyScreen as pageOf } from '@vandrel/framework/manifests';
import { useSubappRegistration } from '@vandrel/framework/subapps';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { useEffect, useState } from 'react';
import { createRoot } from 'react-dom/client';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { manifest } from '../manifest';
import { TicketErrorBoundary } from './errors';
import { TicketManagementApp } from './ticket-app';
import { TICKETS_CHANGED } from './ticket-service';

/** Renders the application inside the same host as the portal does. */
function Hosted() {
  useSubappRegistration();
  const [lifecycle] = useState<ComponentLifecycle>({});
  useEffect(
    () => void lifecycle.load?.(asChange(inject(GlobalStateService).getState())),
    [lifecycle],
  );
  return <TicketManagementApp lifecycle={lifecycle} />;
}
const hosted = { ...manifest, applications: { TicketManagementApp: pageOf(async () => Hosted) } };

const field = (name: string) => page.getByLabelText(name, { exact: true });
const dialog = page.getByRole('dialog');
const created = page.getByText('Your ticket has been created.');
const createAddress = 'ticket/create';

/** Opens the dialog for a new ticket of this category. */
async function startTicket(category: string) {
  const visitor = await openApplication(hosted, 'TicketManagementApp');
  await button('Create ticket').click();
  await field('Category').selectOptions(category);
  return visitor;
}

test('A lost response doesn’t create a second ticket, and the user doesn’t have to resend it', async () => {
  const { bodiesSentTo, loseNextAnswer } = await startTicket('Payroll and taxes');
  await field('What is it about?').fill('A notice from the city');
  loseNextAnswer(createAddress);
  await button('Send').click();
  await expect.element(created).toBeVisible();
  await expect.element(dialog).not.toBeInTheDocument();
  await expect.element(page.getByRole('row', { name: /A notice from the city/ })).toBeVisible();
  expect(bodiesSentTo(createAddress)).toHaveLength(1);
});

test('A user who edits a ticket after a lost response learns that the first version was already created', async () => {
  const { bodiesSentTo, loseConnection } = await startTicket('Payroll and taxes');
  await field('What is it about?').fill('A notice');
  const reconnect = loseConnection(createAddress);
  await button('Send').click();
  await expect
    .element(page.getByText('We’re not sure whether your ticket was created'))
    .toBeVisible();
  reconnect();
  await field('What is it about?').fill('A notice from the city');
  await button('Send').click();
  await expect.element(page.getByText(/“A notice” was already created/)).toBeVisible();
  expect(bodiesSentTo(createAddress)).toHaveLength(1);
});

test('A ticket isn’t sent while the earlier ones can’t be loaded, but the next attempt works', async () => {
  const { bodiesSentTo, conditions } = await startTicket('Payroll and taxes');
  await field('What is it about?').fill('A notice');
  conditions.add({ address: '/tickets', status: 500 });
  await button('Send').click();
  await expect.element(page.getByText('Your ticket hasn’t been created')).toBeVisible();
  expect(bodiesSentTo(createAddress)).toEqual([]);
  conditions.clear();
  await button('Send').click();
  await expect.element(created).toBeVisible();
});

test('A refused file shows the reason, and the rest of the ticket is kept', async () => {
  const { conditions, holdNextAnswer, bodiesSentTo } = await startTicket('Payroll and taxes');
  await field('Additional details').fill('It has come today.');
  await field('Category').selectOptions('Access to the portal');
  await field('What is it about?').fill('Who may see this?');
  await userEvent.upload(page.getByLabelText('Files'), new File(['1'], 'infected.pdf'));
  await button('Send').click();
  await expect.element(page.getByText(/virus/)).toBeVisible();
  await button('Remove infected.pdf').click();

  conditions.add({ address: createAddress, body: {}, times: 1 });
  await button('Send').click();
  await expect
    .element(page.getByText('We’re not sure whether your ticket was created'))
    .toBeVisible();

  const releaseAnswer = holdNextAnswer(createAddress);
  await button('Send').click();
  await userEvent.keyboard('{Escape}');
  await expect.element(dialog).toBeVisible();
  releaseAnswer();
  await expect.element(created).toBeVisible();
  expect(bodiesSentTo(createAddress).at(-1)).toMatchObject({
    type: 'ACCESS',
    title: 'Who may see this?',
    additionalDetails: 'It has come today.',
  });
  expect(bodiesSentTo(createAddress).at(-1).files).toBeUndefined();
});

test('A user who comes from the reports can close the dialog while the ticket is still being sent', async () => {
  location.hash = 'app=TicketManagementApp&ReprintW2=true';
  onTestFinished(() => {
    location.hash = '';
  });
  const { holdNextAnswer } = await openApplication(hosted, 'TicketManagementApp');
  await field('Category').selectOptions('Payroll and taxes');
  await field('What is it about?').fill('A notice from the city');
  const releaseAnswer = holdNextAnswer(createAddress);
  await button('Send').click();
  await userEvent.keyboard('{Escape}');
  await expect.element(dialog).not.toBeInTheDocument();
  releaseAnswer();
  await expect.element(created).toBeVisible();
});

test('A W-2 reprint requires employees, a year and, if mailed, an address', async () => {
  const { bodiesSentTo } = await startTicket('W-2 reprint');
  await button('Send').click();
  await expect.element(page.getByText('Choose at least one employee.')).toBeVisible();
  await expect.element(page.getByText('Choose a year.')).toBeVisible();

  const search = page.getByRole('searchbox', { name: /^Employees/ });
  for (let count = 0; count < 7; count += 1) {
    await search.fill('a');
    await userEvent.keyboard('{Enter}');
  }
  const pills = button(/^Remove /);
  expect(pills.elements()).toHaveLength(5);
  await button('show 2 more').click();
  expect(pills.elements()).toHaveLength(7);
  await button('Clear Selections').click();

  for (const name of ['Luca Haas', 'Cole Bennett']) {
    await search.fill(name.toLowerCase());
    await page.getByRole('option', { name }).click();
  }
  await button('Remove Cole Bennett').click();
  const lastYear = `${new Date().getFullYear() - 1}`;
  await field('Year').selectOptions(lastYear);
  // Enter chooses the suggestion and doesn't submit the form.
  await search.fill('adaeze');
  await userEvent.keyboard('{ArrowDown}{Enter}');
  await button('Remove Adaeze Nwosu').click();

  await field('Delivery').selectOptions('By mail');
  await field('Address').click();
  await page.getByRole('option', { name: /^27 Bank Street/ }).click();
  await button('Send').click();
  await expect.element(created).toBeVisible();
  expect(bodiesSentTo(createAddress)).toEqual([
    expect.objectContaining({
      employees: [{ id: expect.any(String), name: 'Luca Haas' }],
      year: Number(lastYear),
      deliveryMethod: 'MAIL',
      address: '27 Bank Street, Columbus, OH 43215',
    }),
  ]);
});

test('Support replies that failed to load can be retried, and going back restores the ticket list', async () => {
  const { conditions } = await openApplication(hosted, 'TicketManagementApp');
  const search = page.getByRole('searchbox');
  await search.fill('accountant');
  conditions.add({ address: '/company/', status: 500 });
  await button(/accountant/).click();
  await button('Retry').click();
  await expect.element(page.getByText(/Try again later/)).toBeVisible();
  await expect.element(page.getByText('Our accountant can’t open reports')).toBeVisible();
  conditions.clear();
  await page.getByRole('link', { name: 'Support tickets' }).click();
  await expect.element(search).toHaveValue('accountant');
  await button(/accountant/).click();
  await expect.element(page.getByText(/Please have her sign in again/)).toBeVisible();
});

test('A ticket with an invalid date is still listed and can be opened', async () => {
  const { alter } = await openApplication(hosted, 'TicketManagementApp');
  alter('/tickets', (answer) => {
    for (const ticket of answer.tickets ?? [answer])
      if (/accountant/.test(ticket.title)) ticket.createdDate = 'soon';
  });
  await expect.element(page.getByRole('row', { name: /accountant/ })).toHaveTextContent('—');
  await button(/accountant/).click();
  await expect.element(page.getByText(/Please have her sign in again/)).toBeVisible();
});

test('“No replies yet” isn’t shown if the service sends no reply history', async () => {
  const { alter } = await openApplication(hosted, 'TicketManagementApp');
  let isRead = false;
  alter('/company/', (answer) => {
    delete (answer.content ?? answer).supportHistory;
    isRead = true;
  });
  await button(/accountant/).click();
  await expect.poll(() => isRead).toBe(true);
  await expect.element(page.getByText('Created by')).toBeVisible();
  await expect
    .element(page.getByText(/Please have her sign in again|No replies yet/))
    .not.toBeInTheDocument();
});

test('A ticket opens even if the service sends only the name of its company', async () => {
  const { alter } = await openApplication(hosted, 'TicketManagementApp');
  alter('/tickets', (answer) => {
    for (const ticket of [answer.content ?? answer].flat().flatMap((one) => one.tickets ?? one))
      ticket.associatedClient = ticket.associatedClient.name;
  });
  tellChange(TICKETS_CHANGED);
  await button(/accountant/).click();
  await expect.element(page.getByText('Juniper & Finch Bakery')).toBeVisible();
  await expect.element(page.getByText(/Please have her sign in again/)).toBeVisible();
});

test('A ticket that can’t be displayed can be retried three times', async () => {
  const draw = vi.fn(() => {
    throw new Error('An odd record');
  });
  const Broken = () => draw();
  const root = createRoot(document.body.appendChild(document.createElement('main')), {
    onCaughtError: () => undefined,
  });
  onTestFinished(() => root.unmount());
  root.render(
    <TicketErrorBoundary>
      <Broken />
    </TicketErrorBoundary>,
  );
  for (let times = 0; times < 3; times += 1) {
    draw.mockClear();
    await button('Retry').click();
    expect(draw).toHaveBeenCalled();
  }
  await expect.element(page.getByText(/Try again later/)).toBeVisible();
  await expect.element(button('Retry')).not.toBeInTheDocument();
});
