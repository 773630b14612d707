import '../templates/process-editor.css';
import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelField } from '@vandrel/framework/kit/field';
import { QelFlyout, QelFlyoutRow } from '@vandrel/framework/kit/flyout';
import { IconButton } from '@vandrel/framework/kit/icon-button';
import { codeText, useText } from '@vandrel/framework/locale';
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
  const actions = useController(() => new ActionsEditor());
  return (
    <EditDrawerFrame edit={actions.edit} title="process.actions" save="process.actions.update">
      {({ actions: all }) => (
        <div className="process">
          <p>{text(all.length > 0 ? 'process.actions.text' : 'process.actions.noneText')}</p>
          {all.map((action) => (
            <ActionCard key={action.key} action={action} actions={actions} />
          ))}
          <div className="process-add">
            <QelFlyout
              launcher={<QelButton icon="cross-plus" text="process.actions.add" />}
              header="process.actions.add"
              alignment="flush"
              onOpen={actions.reportKinds}
            >
              {Object.values(actionTypes).map((type) => (
                <QelFlyoutRow
                  key={type}
                  text={codeText('process.action.', type)}
                  onClick={() => actions.add(type)}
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
  actions: ActionsEditor;
}

const ActionCard = observer(function ActionCard({ action, actions }: ActionCardProps) {
  const text = useText<Key>();
  const { key, stageId, type, text: message } = action;
  const kind = codeText('process.action.', type);
  const options = actions.stages.map(
    ({ id, name }, index) => [id, name || text('process.stage', index + 1)] as const,
  );
  const stage = options.find(([id]) => id === stageId)?.[1];
  const people = actions.peopleOf(action).map(({ displayText }) => displayText);
  const isShown = actions.isShown(action);
  const place = useFocusWhenAdded<HTMLDivElement>(key === actions.addedKey);
  const said = [stage && text('process.action.reached', stage), people.join(', ')].filter(Boolean);
  return (
    <QelCard
      header={kind}
      description={!isShown && said.join(' · ')}
      headerActions={
        <IconButton
          icon="cross-close"
          label={text('process.action.remove', kind)}
          onClick={() => actions.remove(action)}
        />
      }
      collapsible
      open={isShown}
      onToggle={(isOpen) => actions.show(action, isOpen)}
    >
      <div ref={place} className="process-action">
        <QelField
          name={`stage.${key}`}
          label="process.action.stage"
          required
          error="process.action.stage.missing"
          empty="process.action.choose"
          options={options}
          value={stageId}
          onChange={(id) => actions.chooseStage(action, id)}
        />
        {type === actionTypes.thank && (
          <QelField
            name={`text.${key}`}
            label="process.action.text"
            required
            error="process.action.text.missing"
            rows={5}
            value={message}
            onChange={(value) => actions.set(action, { text: value })}
          />
        )}
        {type === actionTypes.askFeedback && <PeopleField action={action} actions={actions} />}
      </div>
    </QelCard>
  );
});
