import { finder } from '@vandrel/core/folded';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelRowMenu } from '@vandrel/framework/kit/row-menu';
import { QelRows } from '@vandrel/framework/kit/rows';
import { useText } from '@vandrel/framework/locale';
import { ZrtTag } from '@vandrel/zarnet/react/tag';
import { compact } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import type { SetTemplate } from '../data/records';
import { isOwn } from '../live/view-menu';
import { marksOfView, rowIds } from '../parts/ids';
import { useStage } from '../stage/stage';
import type { Key } from '../texts/en';
import { takeOut } from './cells';
import type { SetController } from './set-controller';

const namesOf = ({ name, liveReportInfo }: SetTemplate): string[] => compact([name, liveReportInfo?.name]);

export function foundTemplates(templates: readonly SetTemplate[], search: string): readonly SetTemplate[] {
  const isMeant = finder(search);
  return templates.filter((template) => isMeant(namesOf(template).join(' ')));
}

interface TemplatesProps {
  templates: readonly SetTemplate[];
  contents: SetController;
}

/** Live reports, each in one of the ways in which it can be looked at. */
export const Templates = observer(function Templates({ templates, contents }: TemplatesProps) {
  const text = useText<Key>();
  const stage = useStage();
  return (
    <QelRows className="reports-templates">
      {templates.map((template) => {
        const { id, name, liveReportInfo } = template;
        const label = namesOf(template).join(' / ') || id;
        const open = () => stage.openLive(id, contents.set);
        return (
          <li key={id} {...marksOfView(template)}>
            <span className="reports-name">
              <QelIcon name="chart-line" />
              <button type="button" className="qel-list-open" aria-label={text('reports.sets.openLive', label)} onClick={open}>
                <strong>{name ?? liveReportInfo?.name ?? id}</strong>
                {name && liveReportInfo?.name && ` / ${liveReportInfo.name}`}
              </button>
              {isOwn(template) && <ZrtTag data-variant="warmGrey">{text('reports.custom')}</ZrtTag>}
            </span>
            <QelRowMenu
              label={text('reports.actionsFor', label)}
              options={() => [
                { text: 'reports.openLive', autoId: rowIds.open, onClick: open },
                ...(contents.canChange
                  ? [{ text: 'reports.sets.remove', autoId: rowIds.removeFromSet, onClick: () => takeOut(contents, id, label) }]
                  : []),
              ]}
            />
          </li>
        );
      })}
    </QelRows>
  );
});
