import { draw } from '@vandrel/framework/fixtures';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { Conversation } from '../conversation/conversation';
import type { Activity } from '../records/chat';
import { Composer } from './composer';
import { ChatMessageList } from './messages';

test('A chat message that can’t be displayed doesn’t hide the others', async () => {
  const said = (at: number, text: string, more: object = {}) =>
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
    said(1, 'Hello'),
    said(2, 'Your file', { attachments: [{ name: 'stub.pdf' }] }),
    said(3, 'Anything else?'),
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

test('A pasted picture is sent as a file, but the picture that comes with spreadsheet cells isn’t', async () => {
  const say = vi.fn();
  draw(
    <Composer
      conversation={{ outgoing: [], say } as never}
      field={null}
      isDisabled={false}
      testId="chat"
    />,
  );
  const field = page.getByRole('textbox');
  await field.click();
  for (const [name, text] of [['cells.png', '40'], ['screen.png']] as const) {
    const clipboardData = new DataTransfer();
    clipboardData.items.add(new File(['1'], name));
    if (text) clipboardData.setData('text/plain', text);
    field.element().dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true }));
  }
  await expect.element(page.getByText('screen.png')).toBeVisible();
  await userEvent.keyboard('{Enter}');
  expect(say.mock.calls.map(([{ file }]) => file.name)).toEqual(['screen.png']);
});

test('Empty files are left out and stay listed by name after the others are sent', async () => {
  const say = vi.fn();
  draw(
    <Composer
      conversation={{ outgoing: [], say } as never}
      field={null}
      isDisabled={false}
      testId="chat"
    />,
  );
  await expect.element(page.getByRole('textbox')).toBeVisible();
  const clipboardData = new DataTransfer();
  for (const name of ['scan.pdf', 'empty.pdf', 'nothing.jpg'])
    clipboardData.items.add(new File(name === 'scan.pdf' ? ['1'] : [], name));
  page
    .getByRole('textbox')
    .element()
    .dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true }));
  await expect.element(page.getByText('scan.pdf')).toBeVisible();
  await page.getByRole('textbox').click();
  await userEvent.keyboard('{Enter}');
  expect(say.mock.calls.map(([{ file }]) => file.name)).toEqual(['scan.pdf']);
  for (const name of ['empty.pdf', 'nothing.jpg'])
    await expect.element(page.getByText(name)).toBeVisible();
});
