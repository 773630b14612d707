import { textMatcher } from '@vandrel/core/search-text';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelRowMenu } from '@vandrel/framework/kit/row-menu';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { useText } from '@vandrel/framework/locale';
import { ZrtTag } from '@vandrel/zarnet/react/tag';
import { compact } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import type { LiveReportInSet } from '../data/records';
import { isOwnView } from '../live/view-menu';
import { rowTestIds, viewDataAttributesOf } from '../parts/ids';
import { useStage } from '../stage/stage';
import type { Key } from '../texts/en';
import { confirmRemovalFromSet } from './cells';
import type { SetController } from './set-controller';

const namesOf = ({ name, liveReportInfo }: LiveReportInSet): string[] =>
  compact([name, liveReportInfo?.name]);

export function searchTemplates(
  templates: readonly LiveReportInSet[],
  search: string,
): readonly LiveReportInSet[] {
  const matches = textMatcher(search);
  return templates.filter((template) => matches(namesOf(template).join(' ')));
}

interface TemplatesProps {
  templates: readonly LiveReportInSet[];
  controller: SetController;
}

export const LiveReportsInSet = observer(function LiveReportsInSet({
  templates,
  controller,
}: TemplatesProps) {
  const text = useText<Key>();
  const stage = useStage();
  return (
    <QelCardList className="reports-templates">
      {templates.map((template) => {
        const { id, name, liveReportInfo } = template;
        const label = namesOf(template).join(' / ') || id;
        const open = () => stage.openLive(id, controller.set);
        const openOption = { text: 'reports.openLive', autoId: rowTestIds.open, onClick: open };
        const removeOption = {
          text: 'reports.sets.remove',
          autoId: rowTestIds.removeFromSet,
          onClick: () => confirmRemovalFromSet(controller, id, label),
        };
        return (
          <li key={id} {...viewDataAttributesOf(template)}>
            <span className="reports-name">
              <QelIcon name="chart-line" />
              <button
                type="button"
                className="qel-list-open"
                aria-label={text('reports.sets.openLive', label)}
                onClick={open}
              >
                <strong>{name ?? liveReportInfo?.name ?? id}</strong>
                {name && liveReportInfo?.name && ` / ${liveReportInfo.name}`}
              </button>
              {isOwnView(template) && (
                <ZrtTag data-variant="warmGrey">{text('reports.custom')}</ZrtTag>
              )}
            </span>
            <QelRowMenu
              label={text('reports.actionsFor', label)}
              options={() => (controller.canChange ? [openOption, removeOption] : [openOption])}
            />
          </li>
        );
      })}
    </QelCardList>
  );
});
