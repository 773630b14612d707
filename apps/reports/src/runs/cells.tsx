import { autoIdProps } from '@vandrel/framework/auto-id';
import { DeviceProfile } from '@vandrel/framework/device';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { RowTool } from '@vandrel/framework/kit/icon-button';
import { QelRowMenu, type RowMenuOption } from '@vandrel/framework/kit/row-menu';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { useText } from '@vandrel/framework/locale';
import { ZrtBusyIndicator } from '@vandrel/zarnet/react/busy-indicator';
import { ZrtTag } from '@vandrel/zarnet/react/tag';
import { observer } from 'mobx-react-lite';
import { createContext, useContext } from 'react';
import type { EntryRun, ReportResult } from '../data/records';
import { nameOf } from '../data/reports-service';
import { canDelete, hasFailed, hasFile, isRunning } from '../data/status';
import { CompanyName, companyIn } from '../parts/company-name';
import { rowTestIds } from '../parts/ids';
import { useStage } from '../stage/stage';
import type { Key } from '../texts/en';
import { deleteAfterQuestion, openTransactions } from './dialogs';
import {
  figureIn,
  figureLabelOf,
  figureNamesIn,
  formatFigure,
  transactionsFigureOf,
} from './key-figures';
import { daysOfRun } from './period';
import type { RunList } from './run-list';

export const RunsContext = createContext<RunList | undefined>(undefined);

function useDownload(run: ReportResult) {
  const { report, downloads } = useStage();
  return () => void downloads.download(report!, [run]);
}

/** The name of a run, which downloads its file. If there is no file, a text says why. */
export function RunName({ row }: { row: EntryRun }) {
  const text = useText<Key>();
  const stage = useStage();
  const download = useDownload(row);
  const name = <span className="qel-list-name">{nameOf(row)}</span>;
  const canOpen = hasFile(row) || row.childReports !== undefined;
  const open = () => {
    if (row.childReports) stage.openGroup(row);
    else download();
  };
  return (
    <span className="reports-run">
      <span className="reports-name">
        <QelIcon name={row.childReports ? 'folder-solid' : 'document-note'} />
        {canOpen ? (
          <button type="button" className="qel-list-open" onClick={open}>
            {name}
          </button>
        ) : (
          name
        )}
        {row.fileFormat && !row.childReports && <small>{row.fileFormat}</small>}
        {canDelete(row) && <ZrtTag data-variant="warmGrey">{text('reports.custom')}</ZrtTag>}
      </span>
      <RunState run={row} />
      {row.later && <RunState run={row.later} />}
    </span>
  );
}

/**
 * True if there is only a date without a time. Packages of the firm have one, and their name
 * already contains it.
 */
const hasNoTime = (date: string) => date.length === 10;

function RunState({ run }: { run: ReportResult }) {
  const text = useText<Key>();
  const dates = useDates();
  const { companies } = useStage();
  const { runDate } = run;
  const period = daysOfRun(run, text);
  const company = companyIn(run, companies);
  // The run includes other companies than the selected one, so their number is shown.
  const companyCount = companies.length === 1 && !company?.id && company?.name;
  const state = () => {
    if (isRunning(run))
      return (
        <>
          <ZrtBusyIndicator busy aria-hidden="true" />
          {text('reports.run.running')}
        </>
      );
    if (hasFailed(run)) return <QelStatusIndicator statusType="ERROR" text="reports.run.failed" />;
    if (run.childReports) return text('reports.run.group', run.childReports.length);
    return !hasFile(run) && text(runDate ? 'reports.run.noFile' : 'reports.run.never');
  };
  return (
    <span className="reports-run-about">
      {companyCount && <span>{companyCount}</span>}
      {period && <span>{period}</span>}
      {runDate && !hasNoTime(runDate) && (
        <span>{text('reports.run.on', dates.moment(runDate, 'medium'))}</span>
      )}
      {state()}
    </span>
  );
}

/** Returns the cell of the last key figure. It also contains the link to the transactions. */
export const lastFigureCell = (name: string) =>
  function Figure({ row }: { row: ReportResult }) {
    const text = useText<Key>();
    const figure = figureIn(row, name);
    const transactions = transactionsFigureOf(row);
    return (
      <span className="reports-last-figure">
        {figure ? formatFigure(figure) : '—'}
        {transactions && (
          <button
            type="button"
            className="zrt-link reports-link"
            onClick={() => openTransactions(row)}
          >
            {text(figureLabelOf(transactions.screenLabelName) as Key)}: {formatFigure(transactions)}
          </button>
        )}
      </span>
    );
  };

interface RunActionsProps {
  row: ReportResult;
  /** Returns further items for the menu. */
  moreOptions(): readonly RowMenuOption[];
}

export const RunActions = observer(function RunActions({ row, moreOptions }: RunActionsProps) {
  const text = useText<Key>();
  const dates = useDates();
  const isDownloading = useStage().downloads.isDownloading([row]);
  const download = useDownload(row);
  const label = [nameOf(row), row.fileFormat, dates.moment(row.runDate, 'medium')]
    .filter(Boolean)
    .join(', ');
  const options = (): RowMenuOption[] => {
    const menu: RowMenuOption[] = [];
    if (hasFile(row)) {
      menu.push({
        text: DeviceProfile.isNative ? 'reports.view' : 'reports.download',
        autoId: rowTestIds.download,
        disabled: isDownloading,
        onClick: download,
      });
    }
    if (transactionsFigureOf(row)) {
      menu.push({
        text: 'reports.transactions.title',
        autoId: rowTestIds.transactions,
        onClick: () => openTransactions(row),
      });
    }
    return [...menu, ...moreOptions()];
  };
  return (
    <span className="reports-tools">
      {hasFile(row) && (
        <RowTool
          icon="eye-open"
          label={text('reports.viewOf', label)}
          aria-busy={isDownloading || undefined}
          {...autoIdProps(rowTestIds.view)}
          onClick={download}
        />
      )}
      {options().length > 0 && (
        <QelRowMenu label={text('reports.actionsFor', label)} options={options} />
      )}
    </span>
  );
});

export function RunTools({ row }: { row: ReportResult }) {
  const runs = useContext(RunsContext)!;
  const deleteOptions = () => {
    if (!canDelete(row) || isRunning(row)) return [];
    return [
      {
        text: 'qel.core.label.delete',
        autoId: rowTestIds.delete,
        onClick: () => deleteAfterQuestion(runs, [row]),
      },
    ];
  };
  return <RunActions row={row} moreOptions={deleteOptions} />;
}

/** A run as a card with its key figures, for narrow screens without room for a table. */
export function RunCard({ row }: { row: ReportResult }) {
  const text = useText<Key>();
  const { companies } = useStage();
  const figures = figureNamesIn([row]).flatMap((name) => {
    const figure = figureIn(row, name);
    return figure ? `${text(figureLabelOf(name) as Key)}: ${formatFigure(figure)}` : [];
  });
  return (
    <>
      <div className="qel-list-main">
        <RunName row={row} />
        {companies.length > 1 && <CompanyName row={row} />}
        <p>{figures.join(' · ')}</p>
      </div>
      <RunTools row={row} />
    </>
  );
}
