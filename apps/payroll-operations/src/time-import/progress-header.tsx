import { useText } from '@vandrel/framework/locale';
import { QuonHeader } from '@vandrel/quon/react/header';
import { QuonProgressIndicator } from '@vandrel/quon/react/progress-indicator';
import { observer } from 'mobx-react-lite';
import type { ImportController } from './import-controller';
import type { Key } from './texts/en';

/** Shows how many of the errors have been corrected. */
export const ProgressHeader = observer(function ProgressHeader({
  controller,
}: {
  controller: ImportController;
}) {
  const text = useText<Key>();
  const completed = controller.resolvedIssues.length;
  const total = controller.initialIssues.length;
  const percentage = total === 0 ? 0 : Math.round((completed / total) * 100);
  return (
    <QuonHeader className="time-import-progress">
      <h3 slot="caption">{text('timeImport.progressHeader.caption')}</h3>
      <span slot="end">{text('timeImport.progressHeader.issuesCompleted', completed, total)}</span>
      <span slot="description">{text('timeImport.progressHeader.description')}</span>
      <QuonProgressIndicator slot="bottom" stacked value={percentage}>
        <span slot="label">{text('timeImport.progressHeader.percentCompleted', percentage)}</span>
      </QuonProgressIndicator>
    </QuonHeader>
  );
});
