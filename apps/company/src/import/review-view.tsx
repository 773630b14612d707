import { settingsRights } from '@vandrel/company/codes';
import {
  IMPORT_ERROR_RESOLVED,
  type ImportField,
  type ImportFile,
  type ImportRow,
  importService,
} from '@vandrel/company/imports';
import { dayOf } from '@vandrel/core/day';
import { useAction } from '@vandrel/framework/action';
import { useController } from '@vandrel/framework/controller';
import { openDrawer } from '@vandrel/framework/drawers';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { KeyFigure, KeyFigures } from '@vandrel/framework/kit/key-figures';
import { QelList } from '@vandrel/framework/kit/list';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { BackLink, QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { list } from '@vandrel/framework/list';
import { useText } from '@vandrel/framework/locale';
import { useRights } from '@vandrel/framework/rights';
import { saveFile } from '@vandrel/framework/save-file';
import { quon } from '@vandrel/quon/quon';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { Key } from '../texts/en';
import type { ResolvedError } from './address-import';
import { useAddressImport } from './import-context';
import { importType } from './uploads';

const messages = 'company.imports';
/** The service may report errors without their number. */
const hasErrors = ({ status, errorCount }: ImportFile) =>
  status === 'COMPLETED_WITH_ERRORS' || Boolean(errorCount);

/** The list of rows that still have to be corrected. */
const faultyRows = (fileId: string) => {
  let fields: readonly ImportField[] = [];
  const faultText = ({ fieldName, message }: NonNullable<ImportRow['errors']>[number]) => {
    const field = fields.find(({ name }) => name === fieldName);
    return [field?.label, message].filter(Boolean).join(': ');
  };
  return list<ImportRow>()({
    key: ({ rowId }) => `${rowId}`,
    async load({ caid }, { page, size }) {
      const query = {
        caid,
        importType,
        fileId,
        errorsOnly: true,
        offset: (page - 1) * size,
        limit: size,
      };
      const [{ rows, total = 0 }, loadedFields] = await Promise.all([
        importService.rows(query),
        importService.fields({ caid, importType }),
      ]);
      fields = loadedFields;
      return { rows: rows.map((row) => ({ ...row, values: row.values ?? {} })), total };
    },
    columns: {
      row: { text: 'company.imports.row', draw: Row },
      faults: {
        text: 'company.imports.faults',
        value: ({ errors = [] }) => errors.map(faultText).join(' '),
      },
    },
    size: 20,
    onChange: (changed) =>
      quon.bus.on(IMPORT_ERROR_RESOLVED, ({ importFileId }: ResolvedError) => {
        if (importFileId === fileId) changed();
      }),
  });
};

function Row({ row: { rowId, values } }: { row: ImportRow }) {
  const text = useText();
  const firstValue = Object.values(values).find(Boolean) ?? '';
  return text('qel.core.import.line', rowId, firstValue);
}

export const ReviewView = observer(function ReviewView() {
  const importing = useAddressImport();
  const [first] = useState(() => importing.file!);
  // While this view closes, another file may already be open.
  const file = importing.file?.id === first.id ? importing.file : first;
  const { caid, cameFrom, steps } = importing;
  const download = useAction(
    async () => {
      const { id: fileId, fileName } = first;
      const contents = await importService.downloadImportFile({ caid, importType, fileId });
      await saveFile(fileName, contents);
    },
    { id: messages, about: first.fileName },
  );
  return (
    <>
      <QelUnifiedHeader
        titleKey={file.fileName}
        breadcrumb={
          <BackLink
            text={cameFrom === 'history' ? 'company.imports.history' : 'company.places.import'}
            onClick={() => void steps.open(undefined, cameFrom)}
          />
        }
        actions={
          <QelButton
            kind="tertiary"
            text="company.imports.download"
            loading={download.isRunning}
            onClick={() => void download.run()}
          />
        }
      />
      <QelMessages id={messages} />
      <Summary file={file} />
      {hasErrors(file) && (
        <QelCard header="company.imports.toCorrect" description="company.imports.toCorrectText">
          <FaultyRows fileId={file.id} />
        </QelCard>
      )}
    </>
  );
});

function Summary({ file }: { file: ImportFile }) {
  const { rowCount = 0, errorCount = 0, processDate } = file;
  const text = useText<Key>();
  const dates = useDates();
  const { format } = new Intl.NumberFormat();
  return (
    <QelCard header={text('company.imports.summary', format(rowCount))}>
      <div className="company-import">
        {!hasErrors(file) && (
          <QelAlert
            status="SUCCESS"
            header="company.imports.allAdded"
            text="company.imports.allAddedText"
          />
        )}
        {errorCount > 0 && (
          <KeyFigures>
            <KeyFigure label="company.imports.added" labelId="importSummary.metric.added">
              {format(rowCount - errorCount)}
            </KeyFigure>
            <KeyFigure
              label="company.imports.notAdded"
              labelId="importSummary.metric.failed"
              isUrgent
            >
              {format(errorCount)}
            </KeyFigure>
          </KeyFigures>
        )}
        <Facts>
          <Fact label="company.imports.date">{dates.day(dayOf(processDate))}</Fact>
          <Fact label="company.imports.kind">{text('company.places.title')}</Fact>
        </Facts>
      </div>
    </QelCard>
  );
}

function FaultyRows({ fileId }: { fileId: string }) {
  const rows = useController(() => faultyRows(fileId));
  const { isEnabled } = useRights(settingsRights).places;
  const open = (row: ImportRow) =>
    openDrawer('vandrel.app.company.drawers.locations.importedLocationDrawer', { fileId, row });
  return <QelList list={rows} label="company.places.title" onOpen={isEnabled ? open : undefined} />;
}
