import './questionnaires.css';
import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { QelButton } from '@vandrel/framework/kit/button';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelList } from '@vandrel/framework/kit/list';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { useText } from '@vandrel/framework/locale';
import { withLazyloadBoundary } from '@vandrel/quon/view/lazyload-boundary';
import type { ReactNode } from 'react';
import { QuestionnairesContext } from './questionnaire-menu';
import { Questionnaires } from './questionnaires';
import type { Key } from './texts/en';

export function QuestionnairesDrawer() {
  useController(() => new DrawerBase());
  const questionnaires = useController(() => new Questionnaires());
  return (
    <DrawerFrame title="questionnaires" actions={<AddButton questionnaires={questionnaires} />}>
      <List questionnaires={questionnaires} />
    </DrawerFrame>
  );
}

function HostedList() {
  const questionnaires = useController(() => new Questionnaires());
  return (
    <List questionnaires={questionnaires}>
      <AddButton questionnaires={questionnaires} />
    </List>
  );
}
/** The list as a component for other pages. */
export const HireQuestionnairesListView = withLazyloadBoundary(HostedList);

const AddButton = ({ questionnaires }: { questionnaires: Questionnaires }) => (
  <QelButton kind="primary" text="questionnaire.add" onClick={() => questionnaires.open()} />
);

function List({
  questionnaires,
  children,
}: {
  questionnaires: Questionnaires;
  children?: ReactNode;
}) {
  const text = useText<Key>();
  return (
    <QuestionnairesContext value={questionnaires}>
      <div className="questionnaires">
        <p>{text('questionnaires.hint')}</p>
        <QelMessages id={questionnaires.messages} />
        <QelList
          list={questionnaires.list}
          label="questionnaires"
          onOpen={questionnaires.open}
          empty={
            <QelEmptyStateMessage
              icon="quon-g-app-glyph-hiring"
              title="questionnaires.none"
              description="questionnaires.noneText"
            />
          }
        />
        {children && <div>{children}</div>}
      </div>
    </QuestionnairesContext>
  );
}
