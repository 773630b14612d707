import { autoIdProps } from '@vandrel/framework/auto-id';
import { inject } from '@vandrel/framework/injector';
import { RowTool } from '@vandrel/framework/kit/icon-button';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { ReportLibrary } from '../data/library';
import type { ReportArtifact } from '../data/records';
import type { Key } from '../texts/en';

export const FavoriteStar = observer(function FavoriteStar({
  report,
  id,
}: {
  report: ReportArtifact;
  id?: string;
}) {
  const text = useText<Key>();
  const library = inject(ReportLibrary);
  const isFavorite = library.isFavorite(report);
  return (
    <RowTool
      id={id}
      icon={isFavorite ? 'star-solid' : 'star'}
      label={text('reports.favorite', report.name)}
      className="reports-star"
      aria-pressed={isFavorite}
      {...autoIdProps(id)}
      onClick={() => library.markFavorite(report, !isFavorite)}
    />
  );
});
