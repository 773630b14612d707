import '../application-cells.css';
import './sourcing.css';
import { Action } from '@vandrel/framework/action';
import { useController } from '@vandrel/framework/controller';
import { logAndSwallow } from '@vandrel/framework/errors';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { isSwitchedOn } from '@vandrel/framework/switches';
import { isNotNil } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import type { Key } from '../texts/en';
import { partnerFor, partnerSite, SourcingTile } from './sourcing';
import { tileLinkLoaders } from './tile-links';

/** Loads the links to other services. A link whose request fails is left out. */
const tileLinks = () => {
  const { load, connect } = loadOnce(async (company) => {
    const requests = tileLinkLoaders.map(async (loadLink) => company && loadLink(company));
    const links = await Promise.all(
      requests.map((request) => request.catch(logAndSwallow('The link is offered another time.'))),
    );
    return links.filter(isNotNil);
  });
  return { load, connect, opening: new Action((open: () => unknown) => open()) };
};

/** The switches choose one partner for the whole portal. */
const shownPartner = () =>
  partnerFor({
    showJazzHRTile: isSwitchedOn('HIRING_JAZZHR_TILE'),
    showProboTalentTile: isSwitchedOn('HIRING_PROBO_TALENT_TILE'),
  });

/** Shows other services for users who hire. */
export const HiringTiles = observer(function HiringTiles({ children }: { children?: ReactNode }) {
  const text = useText<Key>();
  const { load, opening } = useController(tileLinks);
  const partner = shownPartner();
  return (
    <div className="hiring-tiles">
      {children}
      {load.value && load.value.length > 0 && (
        <QelCard header="candidates.offers">
          <QelCardList>
            {load.value.map(({ title, text: description, icon, isOutside, open }) => (
              <QelRow key={title} onOpen={() => void opening.run(open)}>
                <QelIcon name={icon} />
                <span className="candidate-name">
                  {text(title)}
                  <small>{text(description)}</small>
                </span>
                <QelIcon name={isOutside ? 'link-out' : 'arrow-line-right'} />
              </QelRow>
            ))}
          </QelCardList>
        </QelCard>
      )}
      {partnerSite(partner) && <SourcingTile partner={partner} />}
    </div>
  );
});
