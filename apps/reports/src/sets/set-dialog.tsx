import './sets.css';
import { useController } from '@vandrel/framework/controller';
import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { QelButton } from '@vandrel/framework/kit/button';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { EditFields } from '@vandrel/framework/kit/edit-fields';
import { QelCheck, QelField } from '@vandrel/framework/kit/field';
import { QelLoad } from '@vandrel/framework/kit/load';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { stillHereCheck } from '@vandrel/framework/place';
import { observer } from 'mobx-react-lite';
import type { ReportArtifact } from '../data/records';
import { dialogTestIds } from '../parts/ids';
import { chooseOptions } from '../parts/run-report';
import type { ReportsStage } from '../stage/stage';
import type { Key } from '../texts/en';
import {
  AddToSetController,
  loadSetChoices,
  type SetChoices,
  type SetDialogData,
} from './add-to-set-controller';
import { NameField } from './name-field';

const openSetDialog = (data: SetDialogData) => void openDialog(SetDialog, data, { width: 560 });

export const createSet = (stage: ReportsStage): void => openSetDialog({ stage });
export const addToSet = (stage: ReportsStage, report: ReportArtifact): void =>
  openSetDialog({ stage, report });
export async function addWithOptions(stage: ReportsStage, report: ReportArtifact): Promise<void> {
  const isHere = stillHereCheck();
  const presetId = await chooseOptions(report, stage.caids);
  if (presetId && isHere()) openSetDialog({ stage, report, presetId });
}

const autoIdOf = ({ report }: SetDialogData) =>
  report ? dialogTestIds.addToSet : dialogTestIds.createSet;
const titleOf = ({ report }: SetDialogData): Key =>
  report ? 'reports.sets.addTitle' : 'reports.sets.create';

const SetDialog = observer(function SetDialog(props: DialogProps<SetDialogData>) {
  const text = useText<Key>();
  const { load } = useController(() => loadOnce(() => loadSetChoices(props.data)));
  if (load.value) return <SetFields choices={load.value} {...props} />;
  return (
    <DialogFrame
      title={text(titleOf(props.data), props.data.report?.name)}
      autoId={autoIdOf(props.data)}
      actions={
        <QelButton kind="tertiary" text="qel.core.label.cancel" onClick={() => props.cancel()} />
      }
    >
      <QelLoad load={load}>{() => null}</QelLoad>
    </DialogFrame>
  );
});

const SetFields = observer(function SetFields({
  choices,
  ...props
}: DialogProps<SetDialogData> & { choices: SetChoices }) {
  const text = useText<Key>();
  const controller = useController(() => new AddToSetController(choices, props));
  const { edit } = controller;
  const { sets, views } = choices;
  const { data, leave } = props;
  const { value } = edit;
  const submit = {
    type: 'submit',
    form: edit.formId,
    disabled: views.length > 0 && value.views.length === 0,
  } as const;
  const title = text(titleOf(data), data.report?.name);
  const autoId = autoIdOf(data);
  const verb = data.report ? 'add' : 'save';
  const closeAfterwards = () => {
    controller.opensSetAfterwards = false;
  };
  const openSetAfterwards = () => {
    controller.opensSetAfterwards = true;
  };
  return (
    <DialogFrame
      title={title}
      autoId={autoId}
      actions={
        <>
          <QelButton
            kind="tertiary"
            text="qel.core.label.cancel"
            autoId={`${autoId}.cancel`}
            onClick={leave}
          />
          <QelButton
            {...submit}
            text={data.report ? 'reports.sets.addAndClose' : 'reports.sets.saveAndClose'}
            waiting={edit.isSending}
            autoId={`${autoId}.${verb}AndClose`}
            onClick={closeAfterwards}
          />
          <QelButton
            {...submit}
            kind="primary"
            text={data.report ? 'reports.sets.addAndOpen' : 'reports.sets.saveAndOpen'}
            loading={edit.isSending}
            autoId={`${autoId}.${verb}AndGoToSet`}
            onClick={openSetAfterwards}
          />
        </>
      }
    >
      <EditFields edit={edit}>
        {() => (
          <div className="reports-set-dialog">
            {views.length > 1 && (
              <fieldset className="qel-radios">
                <legend>{text('reports.sets.views')}</legend>
                {views.map(({ id, name }) => (
                  <QelCheck key={id} {...edit.member('views', id)} label={name} />
                ))}
              </fieldset>
            )}
            {sets.length > 0 && (
              <QelField
                {...edit.field('set')}
                label="reports.sets.one"
                options={[
                  ...sets.map(({ id, name }) => [id, name] as const),
                  ['', 'reports.sets.new' satisfies Key],
                ]}
              />
            )}
            {value.set === '' && <NameField {...edit.field('name')} inputId={`${autoId}.input`} />}
          </div>
        )}
      </EditFields>
    </DialogFrame>
  );
});
