import { inject } from '@vandrel/framework/injector';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelRowMenu, type RowMenuOption } from '@vandrel/framework/kit/row-menu';
import { useText } from '@vandrel/framework/locale';
import { ZrtTag } from '@vandrel/zarnet/react/tag';
import { observer } from 'mobx-react-lite';
import { isCustom, ReportLibrary } from '../data/library';
import type { ReportArtifact } from '../data/records';
import { Company } from '../parts/company';
import { FavoriteStar } from '../parts/favorite-star';
import { type ReportsStage, useStage } from '../stage/stage';
import type { Key } from '../texts/en';

export function openReport(stage: ReportsStage, report: ReportArtifact): void {
  if (report.liveReport) stage.openLive(report.id);
  else stage.openRuns(report);
}

export function Name({ row }: { row: ReportArtifact }) {
  const text = useText<Key>();
  return (
    <span className="reports-name">
      <QelIcon name={row.liveReport ? 'chart-line' : 'document-note'} />
      <span className="qel-list-name">{row.name}</span>
      {isCustom(row) && <ZrtTag data-variant="warmGrey">{text('reports.custom')}</ZrtTag>}
    </span>
  );
}

/** What stands at the end of each row. */
export const RowTools = observer(function RowTools({ row }: { row: ReportArtifact }) {
  const text = useText<Key>();
  const stage = useStage();
  const library = inject(ReportLibrary);
  const { downloads } = stage;
  const options = (): RowMenuOption[] => {
    const isFavorite = library.isFavorite(row);
    return [
      { text: row.liveReport ? 'reports.openLive' : 'reports.open', onClick: () => openReport(stage, row) },
      {
        text: isFavorite ? 'reports.favorite.remove' : 'reports.favorite.add',
        onClick: () => library.markFavorite(row, !isFavorite),
      },
      ...(row.liveReport
        ? []
        : [{ text: 'reports.latest', disabled: downloads.isSavingLatest(row), onClick: () => downloads.saveLatest(row, stage.caids) }]),
    ];
  };
  return (
    <span className="reports-tools">
      <FavoriteStar report={row} />
      <QelRowMenu label={text('reports.actionsFor', row.name)} options={options} />
    </span>
  );
});

/** A report where there is no room for a table. */
export const Card = observer(function Card({ row }: { row: ReportArtifact }) {
  const text = useText<Key>();
  const dates = useDates();
  const { companies } = useStage();
  const lastOpened = inject(ReportLibrary).lastOpened(row);
  return (
    <>
      <div className="qel-list-main">
        <button type="button" className="qel-list-open">
          <Name row={row} />
        </button>
        {companies.length > 1 && <Company row={row} />}
        {lastOpened && <p>{text('reports.openedOn', dates.day(lastOpened))}</p>}
      </div>
      <RowTools row={row} />
    </>
  );
});
