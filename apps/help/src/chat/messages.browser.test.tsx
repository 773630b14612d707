import { draw } from '@vandrel/framework/fixtures';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { Conversation } from '../conversation/conversation';
import type { Activity } from '../records/chat';
import { Composer } from './composer';
import { ChatMessageList } from './messages';

test('A chat message that can’t be displayed doesn’t hide the others', async () => {
  const message = (at: number, text: string, more: object = {}) =>
    ({
      id: `${at}`,
      at,
      type: 'message',
      from: 'assistant',
      text,
      originationTimestamp: at,
      ...more,
    }) as Activity;
  const activities = [
    message(1, 'Hello'),
    message(2, 'Your file', { attachments: [{ name: 'stub.pdf' }] }),
    message(3, 'Anything else?'),
  ];
  const conversation = {
    activities,
    outgoing: [],
    agentName: '',
    conversationId: 'c',
  } as unknown as Conversation;
  draw(<ChatMessageList conversation={conversation} firstMissedId="" testId="chat" />);
  for (const { text } of activities)
    await expect.element(page.getByText(text!, { exact: true })).toBeVisible();
});

const field = page.getByRole('textbox');

/** Draws the field for a message. Returns the names of the files that the user has sent. */
async function drawComposer() {
  const say = vi.fn();
  draw(
    <Composer
      conversation={{ outgoing: [], say } as never}
      field={null}
      isDisabled={false}
      testId="chat"
    />,
  );
  await field.click();
  return { sentFileNames: () => say.mock.calls.map(([{ file }]) => file.name) };
}

function userPastes(files: readonly File[], text = '') {
  const clipboardData = new DataTransfer();
  for (const file of files) clipboardData.items.add(file);
  if (text) clipboardData.setData('text/plain', text);
  field.element().dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true }));
}

test('A pasted picture is sent as a file, but the picture that comes with spreadsheet cells isn’t', async () => {
  const { sentFileNames } = await drawComposer();
  userPastes([new File(['1'], 'cells.png')], '40');
  userPastes([new File(['1'], 'screen.png')]);
  await expect.element(page.getByText('screen.png')).toBeVisible();
  await userEvent.keyboard('{Enter}');
  expect(sentFileNames()).toEqual(['screen.png']);
});

test('Empty files are left out and stay listed by name after the others are sent', async () => {
  const { sentFileNames } = await drawComposer();
  userPastes([new File(['1'], 'scan.pdf'), new File([], 'empty.pdf'), new File([], 'nothing.jpg')]);
  await expect.element(page.getByText('scan.pdf')).toBeVisible();
  await userEvent.keyboard('{Enter}');
  expect(sentFileNames()).toEqual(['scan.pdf']);
  for (const name of ['empty.pdf', 'nothing.jpg'])
    await expect.element(page.getByText(name)).toBeVisible();
});
