import '../templates/process-editor.css';
import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelField } from '@vandrel/framework/kit/field';
import { QelFlyout, QelFlyoutRow } from '@vandrel/framework/kit/flyout';
import { IconButton } from '@vandrel/framework/kit/icon-button';
import { codeText, useText } from '@vandrel/framework/locale';
import { compact } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { actionTypes } from '../../codes';
import { useFocusWhenAdded } from '../focus-when-added';
import type { Key } from '../texts/en';
import { ActionsEditor } from './actions-editor';
import type { ActionEntry } from './actions-form';
import { PeopleField } from './people-field';

/** Edits the automatic actions that start when an applicant reaches a stage. */
export const ActionsDrawer = observer(function ActionsDrawer() {
  const text = useText<Key>();
  const editor = useController(() => new ActionsEditor());
  return (
    <EditDrawerFrame edit={editor.edit} title="process.actions" save="process.actions.update">
      {({ actions }) => (
        <div className="process">
          <p>{text(actions.length > 0 ? 'process.actions.text' : 'process.actions.noneText')}</p>
          {actions.map((action) => (
            <ActionCard key={action.key} action={action} editor={editor} />
          ))}
          <div className="process-add">
            <QelFlyout
              launcher={<QelButton icon="cross-plus" text="process.actions.add" />}
              header="process.actions.add"
              alignment="flush"
              onOpen={editor.reportTypesOpened}
            >
              {Object.values(actionTypes).map((type) => (
                <QelFlyoutRow
                  key={type}
                  text={codeText('process.action.', type)}
                  onClick={() => editor.add(type)}
                />
              ))}
            </QelFlyout>
          </div>
        </div>
      )}
    </EditDrawerFrame>
  );
});

interface ActionCardProps {
  action: ActionEntry;
  editor: ActionsEditor;
}

const ActionCard = observer(function ActionCard({ action, editor }: ActionCardProps) {
  const text = useText<Key>();
  const { key, stageId, type, text: message } = action;
  const typeText = codeText('process.action.', type);
  const stages = editor.stages.map(({ id, name }, index) => ({
    id,
    name: name || text('process.stage', index + 1),
  }));
  const stage = stages.find(({ id }) => id === stageId);
  const people = editor.peopleOf(action).map(({ displayText }) => displayText);
  const isOpen = editor.isOpen(action);
  const element = useFocusWhenAdded<HTMLDivElement>(key === editor.addedKey);
  const summary = compact([stage && text('process.action.reached', stage.name), people.join(', ')]);
  return (
    <QelCard
      header={typeText}
      description={!isOpen && summary.join(' · ')}
      headerActions={
        <IconButton
          icon="cross-close"
          label={text('process.action.remove', typeText)}
          onClick={() => editor.remove(action)}
        />
      }
      collapsible
      open={isOpen}
      onToggle={(opens) => editor.toggle(action, opens)}
    >
      <div ref={element} className="process-action">
        <QelField
          name={`stage.${key}`}
          label="process.action.stage"
          required
          error="process.action.stage.missing"
          empty="process.action.choose"
          options={stages.map(({ id, name }) => [id, name])}
          value={stageId}
          onChange={(id) => editor.chooseStage(action, id)}
        />
        {type === actionTypes.thank && (
          <QelField
            name={`text.${key}`}
            label="process.action.text"
            required
            error="process.action.text.missing"
            rows={5}
            value={message}
            onChange={(value) => editor.set(action, { text: value })}
          />
        )}
        {type === actionTypes.askFeedback && <PeopleField action={action} editor={editor} />}
      </div>
    </QelCard>
  );
});
