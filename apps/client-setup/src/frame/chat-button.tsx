import { logAndSwallow } from '@vandrel/framework/errors';
import { QelButton } from '@vandrel/framework/kit/button';
import { quon } from '@vandrel/quon/quon';

const chat = () =>
  void quon.api
    .loadChatDialog({ action: 'ConnectAgent', consumer: 'CSO' })
    .catch(logAndSwallow('Failed to load chat dialog:'));

export const ChatButton = ({ pageId = 'vandrel.cso' }: { pageId?: string }) => (
  <QelButton
    icon="chat-chatbot"
    text="setup.chat"
    onClick={chat}
    autoId={`${pageId}.csoAppLayout.chatBot`}
  />
);
