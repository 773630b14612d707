import './process-editor.css';
import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelList } from '@vandrel/framework/kit/list';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import type { Key } from '../texts/en';
import { TemplatesContext } from './template-cells';
import { Templates } from './templates';

/** Lists the templates from which jobs copy their hiring process. */
export const TemplatesDrawer = observer(function TemplatesDrawer() {
  const text = useText<Key>();
  const templates = useController(() => new Templates());
  const { list, messages, add, edit } = templates;
  return (
    <TemplatesContext value={templates}>
      <DrawerFrame
        title="process.templates"
        actions={<QelButton kind="primary" text="process.add" onClick={add} />}
      >
        <div className="process">
          <p>{text('process.templates.hint')}</p>
          <QelMessages id={messages} />
          <QelList
            list={list}
            label="process.templates"
            onOpen={edit}
            empty={
              <QelEmptyStateMessage
                icon="quon-g-app-glyph-hiring"
                title="process.templates.none"
                description="process.templates.noneText"
              />
            }
          />
        </div>
      </DrawerFrame>
    </TemplatesContext>
  );
});
