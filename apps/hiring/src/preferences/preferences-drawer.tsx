import './preferences.css';
import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { cards, type PreferenceCard, type PreferenceDrawerContext } from './cards';
import { preferenceAnalytics } from './preference-analytics';

const preferences = () =>
  new DrawerBase<PreferenceDrawerContext>({
    onLeave: ({ cause }) => preferenceAnalytics.close(cause),
  });
const autoId = 'vandrel.app.candidatemanagement.drawers.preferences';

/** Lists the company's hiring preferences as cards, each of which opens a drawer. */
export const PreferencesDrawer = observer(function PreferencesDrawer() {
  const text = useText();
  const drawer = useController(preferences);
  const open = (card: PreferenceCard) => {
    card.trackOpen?.();
    const { caid } = drawer.context!;
    void drawer.open(card.drawer, { caid } satisfies PreferenceDrawerContext);
  };
  return (
    <DrawerFrame
      header={<QelUnifiedHeader autoId={`${autoId}.header`} titleKey={`${autoId}.header.title`} />}
    >
      <QelCardList autoId={`${autoId}.content.navigationalCardsContainer`}>
        {cards.map((card) => (
          <QelRow key={card.drawer} onOpen={() => open(card)}>
            <QelIcon name={card.icon} />
            <span className="preference-card">
              <strong>{text(card.title)}</strong>
              <small>{text(card.text)}</small>
            </span>
            <QelIcon name="chevron-right" />
          </QelRow>
        ))}
      </QelCardList>
    </DrawerFrame>
  );
});
