import { settingsRights } from '@vandrel/company/codes';
import { openSettings } from '@vandrel/company/open-settings';
import { openDrawer } from '@vandrel/framework/drawers';
import { GlobalStateService, isAppAvailable, openApp } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import { useRights } from '@vandrel/framework/rights';
import { isSwitchedOn } from '@vandrel/framework/switches';
import { QuonNavContainer } from '@vandrel/quon/react/nav-container';
import { observer } from 'mobx-react-lite';
import { taxApps, taxSwitches } from '../shared/codes';
import { ids } from './ids';
import type { TaxCenterController } from './tax-center';
import type { Key } from './texts/en';

interface NavigationCard {
  testId: string;
  caption: Key;
  description: Key;
  icon: string;
  open(): void;
}

/**
 * Returns the application for notification settings. Advisors have one for all modes, other users
 * one for each mode.
 */
function preferencesApp(): string | undefined {
  const { mode = '' } = inject(GlobalStateService).getState();
  const appForMode = `USRPREFS_${mode.slice(0, 3).toUpperCase()}`;
  return [appForMode, 'UserPreferencesApp'].find(isAppAvailable);
}

/** The links to all tax pages that the user can open for this company. */
export const NavigationCards = observer(function NavigationCards({
  center,
}: {
  center: TaxCenterController;
}) {
  const text = useText<Key>();
  const { taxes } = useRights(settingsRights);
  const preferences = isSwitchedOn(taxSwitches.notifications) && preferencesApp();
  const allCards: (NavigationCard | false | undefined | '')[] = [
    taxes.visible && {
      testId: 'stateAndLocalNavCard',
      icon: 'quon-i-location-locationpin-01',
      open: () => openSettings('taxes'),
      caption: 'taxes.ways.state',
      description: 'taxes.ways.stateText',
    },
    taxes.visible && {
      testId: 'federalTaxesNavCard',
      icon: 'quon-i-building-bank-01',
      open: openFederalTaxes,
      caption: 'taxes.ways.federal',
      description: 'taxes.ways.federalText',
    },
    isAppAvailable(taxApps.agencies) && {
      testId: 'idListNavCard',
      icon: 'quon-i-action-listmagnifier-01',
      open: () => openApp(taxApps.agencies),
      caption: 'taxes.ways.agencies',
      description: 'taxes.ways.agenciesText',
    },
    isAppAvailable(taxApps.payments) && {
      testId: 'paymentsNavCard',
      icon: 'quon-i-money-coins-01',
      open: () => openApp(taxApps.payments),
      caption: 'taxes.ways.payments',
      description: 'taxes.ways.paymentsText',
    },
    center.hasPenalties.value &&
      isAppAvailable(taxApps.penalties) && {
        testId: 'penaltyTrackerNavCard',
        icon: 'quon-i-document-docmoneyalert-01',
        open: () => openApp(taxApps.penalties),
        caption: 'taxes.ways.penalties',
        description: 'taxes.ways.penaltiesText',
      },
    preferences && {
      testId: 'notificationsNavCard',
      icon: 'quon-i-communication-emailsupport-01',
      open: () => openApp(preferences),
      caption: 'taxes.ways.notifications',
      description: 'taxes.ways.notificationsText',
    },
  ];
  const cards = allCards.filter((card): card is NavigationCard => Boolean(card));
  if (cards.length === 0) return null;
  return (
    <section className="taxes-ways">
      <h2>{text('taxes.ways')}</h2>
      <div className="quon-nav-container-group">
        {cards.map(({ testId, caption, description, icon, open }) => (
          <QuonNavContainer
            key={testId}
            data-testid={ids.navCard(testId)}
            onQuonEventNavContainerAction={open}
          >
            <span slot="start">
              <QelIcon name={icon} />
            </span>
            <span slot="caption">{text(caption)}</span>
            <span slot="description">{text(description)}</span>
          </QuonNavContainer>
        ))}
      </div>
    </section>
  );
});

const openFederalTaxes = () =>
  void openDrawer('vandrel.app.company.drawers.withholdingsAndTaxes.federalTaxes', {});
