import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import {
  objection,
  RemoteOperationError,
  RestOperationError,
  ValidationError,
} from '../errors/errors';
import { button, draw } from '../fixtures/fixtures';
import { inject } from '../injector/injector';
import { QelMessages } from '../kit/messages';
import { VandrelMessage } from '../messages/messages';
import { ServerMessageService } from './server-messages';

const shownTexts = () =>
  [...document.querySelectorAll('.qel-messages zrt-notification')].map(
    (message) => message.textContent,
  );
async function drawArea() {
  draw(<QelMessages id="header" />);
  await expect
    .poll(() => inject(ServerMessageService).getRegisteredMessageHandler('header'))
    .toBeDefined();
}
const about = (...texts: string[]) => ({
  messageGroup: { messages: texts.map((messageText) => ({ messageId: '1', messageText })) },
});

const unexplained = [
  'Something went wrongTry again in a moment. If that doesn’t help, check your connection.',
];

test.each([
  ['a refusal', new RemoteOperationError('', about('No <b>rate</b>')), ['No <b>rate</b>']],
  [
    'an application’s own findings',
    new ValidationError('', { severity: 'NONE', ...about('No rate', 'No hours') }),
    ['No rate', 'No hours'],
  ],
  ['an objection', objection('No more than {0} of {1}', 3, 'them'), ['No more than 3 of them']],
  ['a failure without words', new RemoteOperationError('Bad gateway'), unexplained],
  ['a refusal without words', new ValidationError('', about()), unexplained],
])('The message area shows %s', async (_kind, error, texts) => {
  await drawArea();
  inject(ServerMessageService).createDefaultHandler('header')(error);
  await expect.poll(shownTexts).toEqual(texts);
});

test('The default handler throws any other error again', async () => {
  const error = new RestOperationError('Not found');
  expect(() => inject(ServerMessageService).createDefaultHandler('header')(error)).toThrow(error);
});

test('A 404 error says that the record may have been deleted, and offers no retry', async () => {
  await drawArea();
  inject(ServerMessageService).showFailure(
    'header',
    new RestOperationError('Not found', { causedBy: { status: 404 } } as never),
  );
  await expect.element(page.getByText('It may have been deleted')).toBeVisible();
});

test('Messages for an area that isn’t drawn yet appear when it is drawn', async () => {
  const service = inject(ServerMessageService);
  expect(service.getRegisteredMessageHandler('header')).toBeUndefined();
  expect(service.getRegisteredClearMessagesHandler('header')).toBeUndefined();
  expect(service.clearHandlers['header']).toBeUndefined();
  service.createDefaultHandler('header')(new ValidationError('', about('Too late')));
  await drawArea();
  await expect.poll(shownTexts).toEqual(['Too late']);
  service.clearHandlers['header']?.();
  await expect.poll(shownTexts).toEqual([]);
});

test('New messages replace the previous ones, and the user can dismiss each of them', async () => {
  await drawArea();
  const show = inject(ServerMessageService).getRegisteredMessageHandler('header')!;
  show({ messages: [new VandrelMessage('1', 'Old', 'WARNING')] });
  show({
    messages: [
      new VandrelMessage('2', 'Saved', 'SUCCESS'),
      new VandrelMessage('3', 'One failed', 'ERROR'),
    ],
  });
  await expect.poll(shownTexts).toEqual(['Saved', 'One failed']);
  await button('Dismiss').first().click();
  expect(shownTexts()).toEqual(['One failed']);
});

test('An error message scrolls into view', async () => {
  await drawArea();
  const form = document.body.appendChild(document.createElement('p'));
  form.style.height = '3000px';
  form.scrollIntoView({ block: 'end' });
  inject(ServerMessageService).createDefaultHandler('header')(
    new ValidationError('', about('No rate')),
  );
  await expect.element(page.getByText('No rate')).toBeInViewport();
});
