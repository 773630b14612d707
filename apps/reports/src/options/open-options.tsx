import './options.css';
import { autoIdProps } from '@vandrel/framework/auto-id';
import { useController } from '@vandrel/framework/controller';
import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { QelButton } from '@vandrel/framework/kit/button';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { EditDialog } from '@vandrel/framework/kit/edit-dialog';
import { Failure } from '@vandrel/framework/kit/failure';
import { QelField } from '@vandrel/framework/kit/field';
import { QelLoad } from '@vandrel/framework/kit/load';
import { loadOnce } from '@vandrel/framework/load';
import { joinNames, useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import type { ReportInputs } from '../data/records';
import { timed } from '../data/timings';
import { CompaniesField } from './companies-field';
import { DatesField } from './dates-field';
import { OptionField } from './option-field';
import {
  loadInitialInputs,
  OptionsController,
  type OptionsDialogData,
  type OptionsOutcome,
} from './options-controller';
import { controlsOf } from './submission';
import type { Key } from './texts/en';

type Props = DialogProps<OptionsDialogData, OptionsOutcome>;

/**
 * Opens the options dialog of a report. Resolves with its result, or with `undefined` if the user
 * cancels.
 */
export const openOptions = (data: OptionsDialogData): Promise<OptionsOutcome | undefined> =>
  openDialog(OptionsDialog, data, { width: 640, showClose: true, name: 'reporting.options' });

const titleOf = ({ mode }: OptionsDialogData): Key =>
  mode === 'run' ? 'reports.options.run.title' : 'reports.options.add.title';

const OptionsDialog = observer(function OptionsDialog(props: Props) {
  const text = useText<Key>();
  const { load } = useController(() =>
    loadOnce(() => timed('NAVIGATE_TO_CREATE_REPORT', () => loadInitialInputs(props.data))),
  );
  if (load.value) return <Options inputs={load.value} {...props} />;
  return (
    <DialogFrame
      title={text(titleOf(props.data), props.data.report.name)}
      actions={
        <QelButton kind="tertiary" text="qel.core.label.cancel" onClick={() => props.cancel()} />
      }
    >
      <QelLoad load={load} header="reports.options.failed">
        {() => null}
      </QelLoad>
    </DialogFrame>
  );
});

const Options = observer(function Options({ inputs, ...props }: Props & { inputs: ReportInputs }) {
  const text = useText<Key>();
  const options = useController(() => new OptionsController(inputs, props));
  const { form, edit, missing, inputsLoad, isLoadingInputs } = options;
  const { data } = props;
  const names = joinNames(missing.map((one) => text(one)));
  return (
    <EditDialog
      edit={edit}
      title={text(titleOf(data), data.report.name)}
      save={data.mode === 'run' ? 'reports.options.run' : 'reports.options.add'}
      canSave={missing.length === 0 && !isLoadingInputs}
      actions={
        <span className="reports-option-hint" role="status">
          {missing.length > 0 && text('reports.options.missing', names)}
        </span>
      }
      autoId="reporting.options"
      onCancel={props.leave}
    >
      {() => (
        <div className="reports-options">
          <QelField {...edit.field('reportName')} label="reports.options.name">
            {(field) => (
              <input {...field} maxLength={100} {...autoIdProps('reporting.options.reportName')} />
            )}
          </QelField>
          <CompaniesField options={options} />
          {inputsLoad.state === 'failed' && (
            <Failure
              header="reports.options.failed"
              error={inputsLoad.error}
              action={{ text: 'qel.core.label.retry', run: () => inputsLoad.reload() }}
            />
          )}
          <DatesField options={options} />
          {controlsOf(form).map(([option, control]) => (
            <OptionField key={option} options={options} option={option} control={control} />
          ))}
        </div>
      )}
    </EditDialog>
  );
});
