import { DrawerManager, openDrawer } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';
import type { TimeAccount } from '@vandrel/time/account';
import { adjustmentAnalytics } from './adjustments/analytics';
import type { ShownCard } from './time-card-controller';

export interface TimeCardRangeDrawerContext extends ShownCard {
  account: TimeAccount;
  reloadCurrentTimeCard(): Promise<void>;
}

export function openAdjustments(card: TimeCardRangeDrawerContext) {
  adjustmentAnalytics.open(card.adjustmentCount, card.activeTypes);
  openDrawer('vandrel.app.time.employee.drawers.PayAdjustmentAddDrawer', card);
}

/** Replaces the list of requests, if it is open. */
const open = (
  drawer: 'CompTimeAddDrawer' | 'CompTimeDetailDrawer',
  card: TimeCardRangeDrawerContext,
) =>
  void inject(DrawerManager).openDrawer(
    `vandrel.app.time.employee.drawers.${drawer}`,
    'appDrawer',
    card,
  );

export const openCompTimeRequest = (card: TimeCardRangeDrawerContext) =>
  open('CompTimeAddDrawer', card);
/** Opens the list of requests. If there are none, opens the form for a new one. */
export const openCompTime = (card: TimeCardRangeDrawerContext) =>
  open(card.compTime?.requests.length ? 'CompTimeDetailDrawer' : 'CompTimeAddDrawer', card);
