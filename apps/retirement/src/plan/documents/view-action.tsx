import { QelButton } from '@vandrel/framework/kit/button';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import { agentChatAction } from '@vandrel/quon/agent';
import { testId } from '@vandrel/quon/test-ids';
import { ZrtBusyIndicator } from '@vandrel/zarnet/react/busy-indicator';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtMenu } from '@vandrel/zarnet/react/menu';
import { ZrtMenuitem } from '@vandrel/zarnet/react/menuitem';
import { ZrtPopup } from '@vandrel/zarnet/react/popup';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { Downloads } from '../../shared/downloads';
import type { PlanDocument } from '../../shared/plan-records';
import { ids } from '../ids';
import type { Key } from '../texts/en';
import type { DocumentTableName } from './document-table';
import { openDocument } from './open-document';

interface ViewActionProps {
  table: DocumentTableName;
  document: PlanDocument;
}

/**
 * The button or menu for a document. It opens the document, offers its files, or opens the chat if
 * the document only exists on paper.
 */
export const ViewAction = observer(function ViewAction({ table, document }: ViewActionProps) {
  const text = useText<Key>();
  const [downloads] = useState(() => new Downloads());
  const { key, name, rowType, content = [] } = document;
  const nameForScreenReaders = <span className="sr-only"> {name}</span>;
  if (rowType === 'MANUAL')
    return (
      <QelButton
        kind="tertiary"
        size="small"
        autoId={testId(ids.DOCS_AND_FORMS.VIEW, table, key)}
        text="retirement.docsAndForms.table.action.ask"
        onClick={() => void agentChatAction.run()}
      >
        {nameForScreenReaders}
      </QelButton>
    );
  if (content.length === 0) return '—';
  const idOf = (index: number) => (index === 0 ? key : `${key}-${index}`);
  const view = (index: number) =>
    downloads.save(idOf(index), () => openDocument(name, content[index]!));
  if (rowType !== 'MULTIPLE')
    return (
      <QelButton
        kind="tertiary"
        size="small"
        autoId={testId(ids.DOCS_AND_FORMS.VIEW, table, key)}
        text="retirement.docsAndForms.table.action.view"
        loading={downloads.isSaving(key)}
        onClick={() => void view(0)}
      >
        {nameForScreenReaders}
      </QelButton>
    );
  const viewAndCloseMenu = async (index: number, menuItem: Element) => {
    await view(index);
    menuItem.dispatchEvent(new Event('dismiss', { bubbles: true }));
  };
  return (
    <ZrtPopup placement="below" alignment="end" activation="menu">
      <ZrtButton
        slot="trigger"
        className="qel-button"
        data-variant="tertiary"
        data-size="small"
        data-testid={testId(ids.DOCS_AND_FORMS.VIEW_MENU, table, key)}
      >
        {text('retirement.docsAndForms.table.action.view')}
        {nameForScreenReaders}
        <QelIcon name="arrow-solid-down" />
      </ZrtButton>
      <ZrtMenu>
        {content.map(({ displayLabel }, index) => {
          const isLoading = downloads.isSaving(idOf(index));
          const label = displayLabel ?? `${name} ${index + 1}`;
          return (
            <ZrtMenuitem
              key={idOf(index)}
              data-testid={testId(ids.DOCS_AND_FORMS.VIEW_ITEM, table, idOf(index))}
              onClick={({ currentTarget }) => void viewAndCloseMenu(index, currentTarget)}
            >
              {isLoading ? text('retirement.docsAndForms.table.col.action.loading') : label}
              <ZrtBusyIndicator slot="end" busy={isLoading}>
                <span slot="busy">{text('retirement.docsAndForms.busy')}</span>
                <span slot="done">{text('retirement.docsAndForms.done')}</span>
              </ZrtBusyIndicator>
            </ZrtMenuitem>
          );
        })}
      </ZrtMenu>
    </ZrtPopup>
  );
});
