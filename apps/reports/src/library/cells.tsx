import { inject } from '@vandrel/framework/injector';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelRowMenu, type RowMenuOption } from '@vandrel/framework/kit/row-menu';
import { useText } from '@vandrel/framework/locale';
import { ZrtTag } from '@vandrel/zarnet/react/tag';
import { observer } from 'mobx-react-lite';
import { isCustom, isGroup, isSet, ReportLibrary } from '../data/library';
import type { ReportArtifact } from '../data/records';
import { canHavePresets, hasForm } from '../options/option-forms';
import { CompanyName } from '../parts/company-name';
import { FavoriteStar } from '../parts/favorite-star';
import { rowTestIds } from '../parts/ids';
import { runReport } from '../parts/run-report';
import { addToSet, addWithOptions } from '../sets/ways-in';
import { type ReportsStage, useStage } from '../stage/stage';
import type { Key } from '../texts/en';

const hasRuns = (report: ReportArtifact) =>
  report.artifactType === 'REPORT_TYPE' && !report.liveReport && !isGroup(report);

export function openReport(stage: ReportsStage, report: ReportArtifact): void {
  if (report.reportPath || report.artifactType === 'VISIER') stage.openAnalysis(report);
  else if (report.liveReport) stage.openLive(report.id);
  else stage.openRuns(report);
}

function iconOf(report: ReportArtifact): string {
  if (isSet(report) || isGroup(report)) return 'folder-solid';
  return hasRuns(report) ? 'document-note' : 'chart-line';
}

export function ReportName({ row }: { row: ReportArtifact }) {
  const text = useText<Key>();
  return (
    <span className="reports-name">
      <QelIcon name={iconOf(row)} />
      <span className="qel-list-name">{row.name}</span>
      {isCustom(row) && <ZrtTag data-variant="warmGrey">{text('reports.custom')}</ZrtTag>}
    </span>
  );
}

function openText(report: ReportArtifact): Key {
  if (isSet(report)) return 'reports.sets.open';
  return report.liveReport ? 'reports.openLive' : 'reports.open';
}

async function run(stage: ReportsStage, report: ReportArtifact) {
  const outcome = await runReport(report, stage.caids);
  if (outcome) stage.openRuns(report);
}

/**
 * Returns the menu items that add a report to a set: without options, which shows its latest run,
 * or with saved options.
 */
function addToSetOptions(stage: ReportsStage, report: ReportArtifact): RowMenuOption[] {
  if (!hasRuns(report) && !report.liveReport) return [];
  const { customizable, customRendition, renditionIds } = report;
  const hasStandardRuns = customizable && customRendition && renditionIds.length > 1;
  const options: RowMenuOption[] = [];
  if (hasStandardRuns || !canHavePresets(report)) {
    options.push({
      text: 'reports.sets.add',
      autoId: rowTestIds.addToSet,
      onClick: () => addToSet(stage, report),
    });
  }
  if (canHavePresets(report)) {
    options.push({
      text: 'reports.sets.addWithOptions',
      autoId: rowTestIds.addToSetWithOptions,
      onClick: () => addWithOptions(stage, report),
    });
  }
  return options;
}

/** The star and the menu at the end of each row. */
export const RowTools = observer(function RowTools({ row }: { row: ReportArtifact }) {
  const text = useText<Key>();
  const stage = useStage();
  const library = inject(ReportLibrary);
  const { downloads } = stage;
  const options = (): RowMenuOption[] => {
    const isFavorite = library.isFavorite(row);
    const menu: RowMenuOption[] = [
      { text: openText(row), autoId: rowTestIds.open, onClick: () => openReport(stage, row) },
    ];
    if (hasRuns(row) && hasForm(row)) {
      menu.push({
        text: 'reports.sets.run',
        autoId: rowTestIds.run,
        onClick: () => run(stage, row),
      });
    }
    menu.push({
      text: isFavorite ? 'reports.favorite.remove' : 'reports.favorite.add',
      autoId: isFavorite ? rowTestIds.removeFavorite : rowTestIds.addFavorite,
      dataAttributes: {
        'data-favorite-action': isFavorite ? 'removing from favorite' : 'adding to favorite',
      },
      onClick: () => library.markFavorite(row, !isFavorite),
    });
    if (hasRuns(row)) {
      menu.push({
        text: 'reports.latest',
        autoId: rowTestIds.latest,
        loading: downloads.isDownloadingLatest(row),
        onClick: () => downloads.downloadLatest(row, stage.caids),
      });
    }
    if (stage.hasOwnSets) menu.push(...addToSetOptions(stage, row));
    return menu;
  };
  return (
    <span className="reports-tools">
      <FavoriteStar report={row} />
      <QelRowMenu label={text('reports.actionsFor', row.name)} options={options} />
    </span>
  );
});

/** A report as a card, for narrow screens without room for a table. */
export const ReportCard = observer(function ReportCard({ row }: { row: ReportArtifact }) {
  const text = useText<Key>();
  const dates = useDates();
  const { companies } = useStage();
  const lastOpened = inject(ReportLibrary).lastOpened(row);
  return (
    <>
      <div className="qel-list-main">
        <button type="button" className="qel-list-open">
          <ReportName row={row} />
        </button>
        {companies.length > 1 && <CompanyName row={row} />}
        {lastOpened && <p>{text('reports.openedOn', dates.day(lastOpened))}</p>}
      </div>
      <RowTools row={row} />
    </>
  );
});
