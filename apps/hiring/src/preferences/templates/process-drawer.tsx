import './process-editor.css';
import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelField } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { ExplanationTooltip } from '../../posting/explanation-tooltip';
import { stageActionAnalytics } from '../actions/stage-action-analytics';
import type { Key } from '../texts/en';
import { ProcessEditor } from './process-editor';
import { actionCountOf } from './process-form';
import { actionsText, StageRows } from './stage-rows';

/** Edits a hiring process, which belongs to a template or to a single job. */
export const ProcessDrawer = observer(function ProcessDrawer() {
  const text = useText<Key>();
  const process = useController(() => new ProcessEditor());
  const { edit, isEdit, canReset } = process;
  const job = edit.context?.job;
  const templateTitle = isEdit ? 'process.edit' : 'process.add';
  return (
    <EditDrawerFrame
      edit={edit}
      title={job ? 'process.ofJob' : templateTitle}
      subtitle={job?.title}
      actions={
        <QelButton
          kind="tertiary"
          text="process.reset"
          disabled={!canReset}
          onClick={() => void process.reset()}
        />
      }
    >
      {({ name }) => (
        <div className="process">
          {job ? (
            <p>{name ? text('process.ofJob.text', name) : text('process.ofJob.ownText')}</p>
          ) : (
            <QelField
              {...edit.field('name')}
              label="process.name"
              required
              error="process.name.missing"
            />
          )}
          <section className="process-part">
            <h3>{text('process.stages')}</h3>
            <p>{text('process.stages.text')}</p>
            <StageRows process={process} />
          </section>
          <Actions process={process} />
        </div>
      )}
    </EditDrawerFrame>
  );
});

/** Shows how many automatic actions there are, with a button to edit them. */
const Actions = observer(function Actions({ process }: { process: ProcessEditor }) {
  const text = useText<Key>();
  const { stages, origin, openActions } = process;
  const count = actionCountOf(stages);
  return (
    <section className="process-part">
      <h3>
        {text('process.actions')}{' '}
        <ExplanationTooltip
          lines={[text('process.actions.text')]}
          onOpen={(shownText) =>
            stageActionAnalytics.explain(origin, text('process.actions'), shownText)
          }
        />
      </h3>
      <p>{count > 0 ? actionsText(text, count) : text('process.actions.none')}</p>
      <QelButton
        text={count > 0 ? 'process.actions.change' : 'process.actions.choose'}
        onClick={openActions}
      />
    </section>
  );
});
