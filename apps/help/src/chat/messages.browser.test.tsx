import { createRoot } from 'react-dom/client';
import { expect, onTestFinished, test } from 'vitest';
import { page } from 'vitest/browser';
import type { Conversation } from '../conversation/conversation';
import type { Activity } from '../records/chat';
import { ChatMessageList } from './messages';

test('a message that makes no sense takes none of the others away', async () => {
  const said = (at: number, text: string, more: object = {}) =>
    ({ id: `${at}`, at, type: 'message', from: 'assistant', text, originationTimestamp: at, ...more }) as Activity;
  const activities = [said(1, 'Hello'), said(2, 'Your file', { attachments: [{ name: 'stub.pdf' }] }), said(3, 'Anything else?')];
  const conversation = { activities, outgoing: [], agentName: '', conversationId: 'c' } as unknown as Conversation;
  const root = createRoot(document.body.appendChild(document.createElement('main')));
  onTestFinished(() => root.unmount());
  root.render(<ChatMessageList conversation={conversation} firstMissedId="" testId="chat" />);
  for (const { text } of activities) await expect.element(page.getByText(text!, { exact: true })).toBeVisible();
});
