import { useAction } from '@vandrel/framework/action';
import { objection } from '@vandrel/framework/errors';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { Failure } from '@vandrel/framework/kit/failure';
import { QelFilePicker } from '@vandrel/framework/kit/file-picker';
import { IconButton } from '@vandrel/framework/kit/icon-button';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { StepFoot } from '@vandrel/framework/kit/steps';
import { useText } from '@vandrel/framework/locale';
import type { MessageStatus } from '@vandrel/framework/messages';
import { uploadFault } from '@vandrel/framework/upload';
import { extensionOf } from '@vandrel/zarnet/file-types';
import { ZrtFile } from '@vandrel/zarnet/react/file';
import { uniqBy } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { sumOf } from '../../shared/amounts';
import { Downloads } from '../../shared/downloads';
import { SumFoot } from '../../shared/sum-foot';
import { amountText } from '../../shared/typed-cell';
import { ids } from '../ids';
import { downloadPayrollTemplate } from '../payrolls';
import { withdrawnFor } from '../sums';
import type { Key } from '../texts/en';
import { Busy } from './busy';
import { ImportStepBanner } from './step-banner';
import { useImportPayroll } from './wizard';

const id = ids.IMPORT_PAYROLL;
const messages = 'retirement.import.payroll.upload';
const accept = '.xlsx,.xls,.csv';
const maxSizeMb = 10;

/** The step in which the user uploads a spreadsheet with the deductions of all employees. */
export const UploadStep = observer(function UploadStep() {
  const text = useText<Key>();
  const { payroll, current } = useImportPayroll();
  const [downloads] = useState(() => new Downloads());
  const sending = useAction(
    async (file: File) => {
      try {
        await payroll.upload(file);
      } catch (error) {
        const fault = uploadFault(error);
        if (!fault) throw error;
        throw objection(
          fault === 'infected'
            ? 'retirement.import.payroll.upload.unsafe'
            : `qel.core.upload.${fault}`,
        );
      }
    },
    { id: messages, about: 'retirement.page.importPayroll' },
  );
  const { draft, isRunning, employees } = payroll;
  const hasFile = isRunning || draft?.importId !== undefined;
  return (
    <>
      <ImportStepBanner
        icon="quon-i-document-doclistpen-01"
        title="retirement.import.payroll.upload.banner.title"
        desc="retirement.import.payroll.upload.banner.desc"
      />
      <QelMessages id={messages} />
      <QelCard
        header="retirement.import.payroll.upload.file"
        description={text('retirement.import.payroll.upload.limits', maxSizeMb)}
        headerActions={
          <QelButton
            kind="tertiary"
            text="retirement.import.payroll.upload.template"
            loading={downloads.isSaving('')}
            onClick={() => void downloads.save('', () => downloadPayrollTemplate(current.company))}
          />
        }
      >
        {hasFile ? (
          <ImportFileItem />
        ) : (
          <QelFilePicker
            label="retirement.import.payroll.upload.file"
            accept={accept}
            maxSizeMb={maxSizeMb}
            onFiles={([file]) => void sending.run(file!)}
          />
        )}
      </QelCard>
      <SumFoot
        label={text('retirement.payrolls.withdrawn')}
        sum={payroll.isUsable ? amountText(sumOf(employees.map(withdrawnFor))) : '--'}
      >
        <StepFoot disabled={!payroll.isUsable} />
      </SumFoot>
    </>
  );
});

/** An unknown severity is shown as an error. */
const looks: Readonly<Record<string, MessageStatus>> = {
  info: 'INFORMATION',
  success: 'SUCCESS',
  warning: 'WARNING',
};

/** Shows the uploaded file with the service's findings. */
const ImportFileItem = observer(function ImportFileItem() {
  const text = useText<Key>();
  const { payroll } = useImportPayroll();
  const { draft, isRunning, failure, status } = payroll;
  const fileName = draft?.fileName ?? '';
  const validations = isRunning ? [] : uniqBy(status?.validations ?? [], ({ apiCode }) => apiCode);
  const dismiss = async () => {
    const canDismiss = await payroll.askToDismiss();
    if (canDismiss) payroll.dismiss();
  };
  return (
    <div className="retirement-payroll-file">
      <ZrtFile
        icon={extensionOf(fileName) || fileName}
        aria-invalid={validations.length > 0}
        data-testid={id.FILE}
      >
        <span slot="caption">{fileName}</span>
        {isRunning && <Busy slot="end" />}
        <IconButton
          slot="end"
          icon="cross-close"
          label={text('retirement.import.payroll.upload.remove', fileName)}
          onClick={() => void dismiss()}
        />
      </ZrtFile>
      {isRunning && <QelAlert status="INFORMATION" text="retirement.import.payroll.wait" />}
      {failure !== undefined && (
        <Failure
          header="retirement.import.payroll.lost"
          error={failure}
          action={{ text: 'qel.core.label.retry', run: () => payroll.resume() }}
        />
      )}
      {validations.map(({ apiCode, title, description, severity = '' }) => (
        <QelAlert
          key={apiCode}
          status={looks[severity.toLowerCase()] ?? 'ERROR'}
          header={title ?? 'retirement.import.payroll.upload.finding'}
          text={description}
          autoId={`${id.VALIDATION}.${apiCode}`}
        />
      ))}
      {!isRunning && payroll.isUsable && validations.length === 0 && (
        <QelAlert
          status="SUCCESS"
          text={text('retirement.import.payroll.upload.fine', payroll.employees.length)}
        />
      )}
    </div>
  );
});
