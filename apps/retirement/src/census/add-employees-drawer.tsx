import './census.css';
import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelFilePicker } from '@vandrel/framework/kit/file-picker';
import { IconButton } from '@vandrel/framework/kit/icon-button';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { useText } from '@vandrel/framework/locale';
import { extensionOf } from '@vandrel/zarnet/file-types';
import { ZrtBusyIndicator } from '@vandrel/zarnet/react/busy-indicator';
import { ZrtFile } from '@vandrel/zarnet/react/file';
import { compact } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { AddedConfirmation } from './added-confirmation';
import { mayOnlyLook } from './census-service';
import { FileImport, isAlreadyImported } from './file-import';
import { censusTestIds } from './ids';
import type { FileFindings } from './refusals';
import { StaffNote } from './staff-note';
import type { Key } from './texts/en';

const spreadsheets =
  'application/vnd.ms-excel,application/vnd.openxmlformats-officedocument.spreadsheetml.sheet';
const maxSizeMb = 5;

/** The drawer that adds many employees from a spreadsheet. */
export const AddEmployeesDrawer = observer(function AddEmployeesDrawer() {
  const text = useText<Key>();
  const importing = useController(() => new FileImport());
  const { file, addedEmployees, findings, downloading, isBusy } = importing;
  const frame = {
    title: text('census.file'),
    subtitle: importing.drawer.context?.company.companyName,
  };
  if (addedEmployees) {
    const close = (
      <QelButton kind="primary" text="qel.core.label.close" onClick={() => importing.leave()} />
    );
    return (
      <DrawerFrame {...frame} actions={close}>
        <AddedConfirmation
          result={addedEmployees}
          message={text('census.file.added', findings?.totalValidImports)}
        />
      </DrawerFrame>
    );
  }
  const actions = (
    <>
      <QelButton
        kind="tertiary"
        text="qel.core.label.cancel"
        autoId={censusTestIds.CANCEL}
        onClick={() => importing.leave()}
      />
      <QelButton
        kind="primary"
        text="qel.core.label.save"
        autoId={censusTestIds.SAVE}
        loading={isBusy}
        disabled={importing.isFaulty || mayOnlyLook()}
        onClick={() => importing.save()}
      />
    </>
  );
  const isReadable = file && !isBusy && findings?.fileFaults.length === 0;
  return (
    <DrawerFrame {...frame} actions={actions}>
      <div className="census">
        <StaffNote />
        <QelMessages id={FileImport.messages} />
        <QelCard header="census.template" description="census.template.text">
          <QelButton
            text="census.template.get"
            autoId={censusTestIds.TEMPLATE}
            loading={downloading.isRunning}
            onClick={() => void downloading.run()}
          />
        </QelCard>
        <QelCard header="census.file.choose" description={text('census.file.limits', maxSizeMb)}>
          <div className="census-step">
            <QelFilePicker
              label="census.file.choose"
              accept={spreadsheets}
              maxSizeMb={maxSizeMb}
              disabled={file !== undefined}
              onFiles={(files) => importing.choose(files)}
            />
            {importing.isFileMissing && <QelAlert status="ERROR" text="census.file.missing" />}
            {file && <ChosenFile importing={importing} file={file} />}
          </div>
        </QelCard>
        {isReadable && <Summary findings={findings} />}
      </div>
    </DrawerFrame>
  );
});

interface ChosenFileProps {
  importing: FileImport;
  file: File;
}

const ChosenFile = observer(function ChosenFile({ importing, file: { name } }: ChosenFileProps) {
  const text = useText<Key>();
  const { isBusy, findings } = importing;
  const faults = isBusy ? [] : (findings?.fileFaults ?? []);
  return (
    <ZrtFile
      icon={extensionOf(name)}
      aria-invalid={faults.length > 0}
      data-testid={censusTestIds.FILE}
    >
      <span slot="caption">{name}</span>
      {isBusy ? (
        <ZrtBusyIndicator slot="end" busy />
      ) : (
        <IconButton
          slot="end"
          icon="cross-close"
          label={text('census.file.remove', name)}
          onClick={() => importing.remove()}
        />
      )}
      {faults.map(({ id, title, description, sources }) => (
        <div key={id} slot="error" data-testid={`${censusTestIds.FILE_FAULT}.${id}`}>
          <QelAlert
            status="ERROR"
            header={compact([title, sources.join(', ')]).join(': ')}
            text={description}
          />
        </div>
      ))}
    </ZrtFile>
  );
});

function Summary({ findings }: { findings: FileFindings }) {
  const text = useText<Key>();
  const { totalValidImports, totalErrors, rowFaults } = findings;
  return (
    <QelCard header="census.summary" autoId={censusTestIds.SUMMARY}>
      {totalErrors === 0 ? (
        <QelAlert status="SUCCESS" text={text('census.summary.ready', totalValidImports)} />
      ) : (
        <div className="census-step">
          {isAlreadyImported(findings) ? (
            <QelAlert status="WARNING" text="census.summary.known" />
          ) : (
            <QelAlert status="ERROR" text="census.summary.faulty" />
          )}
          {rowFaults.length === 0 && <p>{text('census.summary.unnamed', totalErrors)}</p>}
          <Facts>
            {rowFaults.map(({ title, description, sources }) => (
              <Fact key={`${title} ${description}`} label={title}>
                {description}{' '}
                {sources.length > 0 && text('census.summary.places', sources.join(', '))}
              </Fact>
            ))}
          </Facts>
        </div>
      )}
    </QelCard>
  );
}
