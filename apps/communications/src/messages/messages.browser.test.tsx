import { COMMUNICATIONS_CHANGED } from '@vandrel/framework/application-constants';
import { tellChange } from '@vandrel/framework/eventing';
import { quon } from '@vandrel/quon/quon';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { manifest } from '../manifest';
import { followMessageLink } from './links';

const open = () =>
  openApplication(manifest, 'InAppCommMessagesAdmApp', 'admin', { caid: 'A10071' });
const rows = page.getByRole('main').getByRole('listitem');

test('Opening a message marks it as read, and scripts and images in its text are removed', async () => {
  const unreadListener = vi.fn();
  onTestFinished(quon.bus.on('vandrel.app.inappcomm.has_unread_messages.event', unreadListener));
  const { bodiesSentTo } = await open();
  await button(/^Unread: How did we do\?/).click();
  await expect.element(page.getByText('Answer three short questions.')).toBeVisible();
  const written = document.querySelector('.qel-rich-text')!;
  expect(written.querySelectorAll('script, img, [onclick], [onerror], a[href]')).toHaveLength(0);
  await userEvent.keyboard('{Escape}');
  await expect.element(button(/^How did we do\?/)).toBeVisible();
  expect(bodiesSentTo('/commId/')).toEqual([
    [{ op: 'replace', path: '/interactionState/readDate', value: expect.stringMatching(/^2.*Z$/) }],
  ]);
  expect(unreadListener).toHaveBeenLastCalledWith(true);
  for (const title of [/^Unread: Year end/, /^Unread: Free training/]) {
    await button(title).click();
    await userEvent.keyboard('{Escape}');
  }
  await expect.poll(() => unreadListener).toHaveBeenLastCalledWith(false);
});

test('Attachments download under their own names, and an unavailable one shows an error', async () => {
  const downloadedNames: string[] = [];
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (
    this: HTMLAnchorElement,
  ) {
    downloadedNames.push(this.download);
  });
  const { holdNextAnswer } = await open();
  await button(/^Unread: Year end/).click();
  const letGo = holdNextAnswer('/attachments/');
  await button('Download Year-end checklist.pdf').click();
  await button('Download Due dates.csv').click();
  await expect.poll(() => downloadedNames).toEqual(['due-dates.csv']);
  letGo();
  await expect.poll(() => downloadedNames).toEqual(['due-dates.csv', 'year-end-checklist.pdf']);
  await button('Download Rates for earlier years.pdf').click();
  await expect
    .element(page.getByRole('alert'))
    .toHaveTextContent('Rates for earlier years.pdf isn’t available right now.');
  expect(downloadedNames).toHaveLength(2);
});

test('A message can be deleted from the list or its dialog, and stays if the deletion fails', async () => {
  const { conditions, loseNextAnswer } = await open();
  conditions.add({ address: '/commId/', status: 500, times: 1 });
  await button('Delete Free training in January').click();
  await expect.element(page.getByText('Free training in January')).toBeVisible();
  await button('Delete Free training in January').click();
  await expect.element(page.getByText('Free training in January')).not.toBeInTheDocument();
  expect(document.activeElement).toBe(rows.nth(1).element());
  await button(/^Unread: Year end/).click();
  loseNextAnswer('/commId/', 503);
  await button('Delete').click();
  await expect.element(page.getByText('The message is deleted.')).toBeVisible();
  await expect.element(page.getByText('Year end: what to check now')).not.toBeInTheDocument();
});

test('"Delete all" keeps messages that arrive after it is pressed, even if the response is lost', async () => {
  const { conditions, world } = await open();
  await expect.element(rows.first()).toBeVisible();
  const deleteAll = async (
    answer: { status: number; isDone?: boolean },
    meanwhile?: () => Promise<unknown>,
  ) => {
    await button('Delete all').click();
    await expect.element(page.getByText('Delete all messages?')).toBeVisible();
    await meanwhile?.();
    conditions.add({ address: '/user/communications', method: 'PATCH', times: 1, ...answer });
    await button('Delete all').last().click();
  };
  const refusal = { status: 400 };
  const failure = { status: 503 };
  const lostResponse = { status: 503, isDone: true };

  await deleteAll(refusal);
  await expect.element(page.getByText('Try again in a moment.')).toBeVisible();

  const now = world.now().getTime();
  vi.spyOn(world, 'now').mockReturnValue(new Date(now + 120_000));
  const news = page.getByText('We’re here for you over the holidays');
  await deleteAll(lostResponse, () => {
    tellChange(COMMUNICATIONS_CHANGED);
    return expect.element(news).toBeInTheDocument();
  });
  await expect.poll(() => rows.elements()).toHaveLength(1);
  await expect.element(news).toBeVisible();

  await deleteAll(failure);
  await expect.element(page.getByText('Try again in a moment.')).toBeVisible();
  await deleteAll(failure);
  await expect.element(page.getByText(/Try again later/)).toBeVisible();
  await expect.element(button('Delete all')).toBeDisabled();
});

test('Scrolling loads more messages, and a page that failed can be retried', async () => {
  const { conditions } = await open();
  await expect.poll(() => rows.elements().length).toBeGreaterThanOrEqual(50);
  conditions.add({ address: '/search', status: 500, times: 1 });
  rows.last().element().scrollIntoView();
  await expect.element(page.getByText('Your messages haven’t loaded')).toBeVisible();
  await button('Try again').click();
  await vi.waitFor(() => {
    rows.last().element().scrollIntoView();
    expect(rows.elements()).toHaveLength(120);
  });
});

test.each([
  ['TASKS', '#?app=TASKS'],
  ['#?app=TASKS', '#?app=TASKS'],
  ['#?app=TASKS&drawer=x&clients=A1', '#?app=TASKS&drawer=x&clients=A1'],
  ['50%', '#?app=50%25'],
])('A message link to %s opens the right place in the portal', (link, hash) => {
  onTestFinished(() => history.replaceState(null, '', ' '));
  followMessageLink({ link, linkType: 'INTERNAL' });
  expect(location.hash).toBe(hash);
});

test('Links to other sites open over HTTPS in a new window', () => {
  const opened = vi.spyOn(window, 'open').mockReturnValue({} as Window);
  followMessageLink({ link: 'http://trainings.example.com/january', linkType: 'EXTERNAL' });
  expect(opened).toHaveBeenCalledWith('https://trainings.example.com/january', '_blank');
  expect(() =>
    followMessageLink({ link: 'https://trainings.example.com', linkType: 'INTERNAL' }),
  ).toThrow('not a valid internal link');
  expect(() => followMessageLink({ link: '', linkType: 'INTERNAL' })).toThrow('Link is empty');
});
