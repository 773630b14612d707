import { Action } from '@vandrel/framework/action';
import { useController } from '@vandrel/framework/controller';
import { isMissing } from '@vandrel/framework/errors';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { Load } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import type { Place } from '@vandrel/framework/place';
import { observer } from 'mobx-react-lite';
import type { Key as PartnerKey } from '../partners/texts/en';
import type { Key } from '../texts/en';
import { type HrTool, hrToolFinders } from './hr-tools';

interface HrToolLoad {
  id: string;
  load: Load<HrTool | null, [ClientSelectionItem]>;
}

/**
 * Messages for tools whose failed request must be visible, because the company may still have to do
 * something, such as sign. Other tools are left out if they fail.
 */
const failures: Readonly<Record<string, Key | PartnerKey>> = {
  taxCredits: 'hr.offers.taxCreditsFailed',
  issues: 'partners.issuesFailed',
};

/** Loads each tool separately, so that a partner without a response doesn't hold up the others. */
class HrToolsController {
  readonly tools: readonly HrToolLoad[] = Object.entries(hrToolFinders).map(([id, findTool]) => ({
    id,
    load: new Load(async (company: ClientSelectionItem) => (await findTool(company)) ?? null),
  }));
  readonly opening = new Action((open: () => unknown) => open());

  connect({ company }: Place) {
    return company && this.tools.map(({ load }) => load.start(company));
  }
  get shownTools(): readonly HrToolLoad[] {
    // A "not found" error means that the portal doesn't work with this partner, so a retry wouldn't
    // help.
    const mustShowFailure = ({ id, load }: HrToolLoad) =>
      load.state === 'failed' && id in failures && !isMissing(load.error);
    return this.tools.filter((tool) => tool.load.value || mustShowFailure(tool));
  }
}

export const HrToolsCard = observer(function HrToolsCard() {
  const text = useText<Key | PartnerKey>();
  const { shownTools, opening } = useController(() => new HrToolsController());
  if (shownTools.length === 0) return null;
  return (
    <QelCard header="hr.offers.title">
      <QelCardList className="hr-offers">
        {shownTools.map(({ id, load }) =>
          load.value ? (
            <HrToolRow key={id} id={id} tool={load.value} opening={opening} />
          ) : (
            <li key={id}>
              <span>{text(failures[id]!)}</span>
              <QelButton
                size="small"
                text="qel.core.label.retry"
                onClick={() => void load.reload()}
              />
            </li>
          ),
        )}
      </QelCardList>
    </QelCard>
  );
});

interface HrToolRowProps {
  id: string;
  tool: HrTool;
  opening: HrToolsController['opening'];
}

function HrToolRow({ id, tool, opening }: HrToolRowProps) {
  const { title, text: description, autoIdPart, icon, isOutside, open } = tool;
  const text = useText<Key | PartnerKey>();
  return (
    <QelRow autoId={`hr.offer.${id}`} onOpen={open && (() => void opening.run(open))}>
      <QelIcon name={icon} />
      <span className="zrt-lines" data-vndlautoid={autoIdPart && `hr.offer.${id}.${autoIdPart}`}>
        {text(title)}
        <small>{text(description)}</small>
      </span>
      {open && <QelIcon name={isOutside ? 'link-out' : 'arrow-line-right'} />}
    </QelRow>
  );
}
