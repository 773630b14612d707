import './import-drawer-frame.css';
import { difference } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { useAction } from '../action/action';
import { ValidationError } from '../errors/errors';
import type { FileRow, ImportDrawer } from '../import-drawer/import-drawer';
import { useText } from '../locale/locale';
import type { ImportedRow } from '../row-import/row-import';
import { saveFile } from '../save-file/save-file';
import { useOwnText } from '../texts/texts';
import { QelButton } from './button';
import { DrawerFrame } from './drawer-frame';
import { Fact, Facts } from './facts';
import { Failure } from './failure';
import { QelFilePicker } from './file-picker';
import { QelMessages } from './messages';
import { MoreRows } from './more-rows';
import { QelCardList, QelRow } from './rows';
import { QelSkeleton } from './skeleton';

export interface ImportDrawerFrameProps<Row extends FileRow> {
  imported: ImportDrawer<Row>;
  /**
   * Text keys, or the texts themselves. `file` tells screen readers what the file is. `save` is the
   * text of the save button, and gets the number of rows.
   */
  title: string;
  subtitle?: string;
  file: string;
  save: string;
  /** The same format as for a file input: ".csv,.xlsx". */
  accept: string;
  maxSizeMb: number;
  /**
   * The key of a text that explains the format of the file. The text gets the names of the columns.
   */
  about: string;
  /** The name of each column, and a description of its values. */
  columns: readonly (readonly [name: string, takes: string])[];
  /** The file name of the empty spreadsheet that users can download, such as "People.xlsx". */
  template: string;
  nameOf(row: Row): string;
  onCorrect(row: ImportedRow<Row>): void;
}

/**
 * The maximum number of invalid rows on the screen. With more of them, users correct the file
 * instead.
 */
const maxInvalidRows = 50;
/** How many valid rows are shown at a time. */
const pageSize = 50;

/**
 * The view of an `ImportDrawer`. The user picks a file, and corrects or removes its invalid rows
 * before anything is saved.
 */
export const ImportDrawerFrame = observer(function ImportDrawerFrame<Row extends FileRow>(
  props: ImportDrawerFrameProps<Row>,
) {
  const { imported, title, subtitle, file, save, accept, maxSizeMb } = props;
  const text = useText();
  const { rows, saving } = imported;
  const { state, unsaved, faulty, error } = rows;
  const isRead = state === 'read';
  const actions = isRead && (
    <QelButton
      kind="primary"
      disabled={faulty.length > 0 || unsaved.length === 0}
      loading={saving.isRunning}
      onClick={() => void saving.run()}
    >
      {text(save, unsaved.length)}
    </QelButton>
  );
  return (
    <DrawerFrame title={title} subtitle={subtitle} actions={actions}>
      <QelMessages id={imported.formId} />
      <div className="qel-import">
        {!saving.isRunning && (
          <QelFilePicker
            label={file}
            accept={accept}
            maxSizeMb={maxSizeMb}
            onFiles={([picked]) => picked && void rows.read(picked)}
            // The error of the earlier file is removed, because the new file has its own.
            onRefuse={() => state === 'failed' && rows.cancel()}
          />
        )}
        {state === 'reading' && <QelSkeleton />}
        {state === 'failed' && (
          <Failure
            header="qel.core.import.failed"
            error={error}
            action={
              error instanceof ValidationError
                ? undefined
                : { text: 'qel.core.label.retry', run: rows.retry }
            }
          />
        )}
        {isRead ? <Review {...props} /> : <Columns {...props} />}
      </div>
    </DrawerFrame>
  );
});

function Columns({
  about,
  columns,
  template,
}: Pick<ImportDrawerFrameProps<FileRow>, 'about' | 'columns' | 'template'>) {
  const text = useText();
  const own = useOwnText();
  const names = columns.map(([name]) => name);
  const saving = useAction(async (heads: readonly string[]) => {
    const { xlsx, xlsxType } = await import('../spreadsheet/spreadsheet');
    // All columns are text columns. Spreadsheets drop the zeros at the beginning of numbers.
    await saveFile(
      template,
      new Blob([xlsx({ columns: heads, textColumns: heads, rows: [] })], { type: xlsxType }),
    );
  });
  return (
    <div>
      <p>{text(about, names.join(', '))}</p>
      <details>
        <summary>{own('qel.core.import.columns')}</summary>
        <Facts>
          {columns.map(([name, takes]) => (
            <Fact key={name} label={name}>
              {text(takes)}
            </Fact>
          ))}
        </Facts>
      </details>
      <QelButton
        kind="tertiary"
        text="qel.core.import.template"
        onClick={() => void saving.run(names)}
      />
    </div>
  );
}

const Review = observer(function Review<Row extends FileRow>({
  imported,
  nameOf,
  onCorrect,
}: ImportDrawerFrameProps<Row>) {
  const own = useOwnText();
  const { savedRows, rows } = imported;
  const { faulty, file } = rows;
  return (
    <section>
      <p role="status">
        {own('qel.core.import.found', file?.name, rows.rows.length)}
        {savedRows.length > 0 && ` ${own('qel.core.import.saved', savedRows.length)}`}
        {faulty.length > 0 && ` ${own('qel.core.import.faulty', faulty.length)}`}
      </p>
      {faulty.length > 0 && (
        <>
          <QelCardList>
            {faulty.slice(0, maxInvalidRows).map((row) => (
              <InvalidRow
                key={row.key}
                row={row}
                name={nameOf(row.value)}
                onOpen={() => onCorrect(row)}
              />
            ))}
          </QelCardList>
          {faulty.length > maxInvalidRows && (
            <p>{own('qel.core.import.more', faulty.length - maxInvalidRows)}</p>
          )}
          <QelButton text="qel.core.import.leaveOut" onClick={() => imported.leaveOutFaulty()} />
        </>
      )}
      <ValidRows rows={difference(rows.unsaved, faulty)} nameOf={nameOf} onOpen={onCorrect} />
    </section>
  );
});

interface ValidRowsProps<Row extends FileRow> {
  rows: readonly ImportedRow<Row>[];
  nameOf(row: Row): string;
  onOpen(row: ImportedRow<Row>): void;
}

/** The list of rows without known errors, for users who want to check them. */
const ValidRows = observer(function Sound<Row extends FileRow>({
  rows,
  nameOf,
  onOpen,
}: ValidRowsProps<Row>) {
  const own = useOwnText();
  const [count, setCount] = useState(pageSize);
  if (rows.length === 0) return null;
  const shownRows = rows.slice(0, count);
  return (
    <details>
      <summary>{own('qel.core.import.sound', rows.length)}</summary>
      <QelCardList>
        {shownRows.map((row) => (
          // After a save without a response, the row may already be saved. It can't be corrected
          // until that is known.
          <QelRow key={row.key} onOpen={row.canChange ? () => onOpen(row) : undefined}>
            {own('qel.core.import.line', row.value.line, nameOf(row.value))}
          </QelRow>
        ))}
      </QelCardList>
      <MoreRows
        pages={{
          rows: shownRows,
          total: rows.length,
          hasMore: shownRows.length < rows.length,
          state: 'loaded',
          error: undefined,
          isNew: false,
          more: async () => setCount(count + pageSize),
        }}
      />
    </details>
  );
});

const InvalidRow = observer(function Faulty({
  row,
  name,
  onOpen,
}: {
  row: Pick<ImportedRow<FileRow>, 'value' | 'faults'>;
  name: string;
  onOpen(): void;
}) {
  const text = useText();
  const own = useOwnText();
  return (
    <QelRow isFaulty onOpen={onOpen}>
      <span>
        <strong>{own('qel.core.import.line', row.value.line, name)}</strong>
        {row.faults.map((fault) => (
          <small key={fault.text}>{text(fault.text, ...(fault.args ?? []))}</small>
        ))}
      </span>
    </QelRow>
  );
});
