import { DrawerManager, useDrawer } from '../drawers/drawers';
import { inject } from '../injector/injector';
import type { ClickHandler } from './button';
import { type KitProps, outerProps } from './kit-props';
import { BackLink } from './unified-header';

/**
 * The id of the drawer with the overview of a person, from which the person's other drawers open.
 */
export const PERSON_OVERVIEW_DRAWER = 'vandrel.app.party.adminPartyDrawer.overviewDrawer';

export interface QelPersonBreadcrumbProps extends Omit<KitProps, 'children'> {
  /** The data for the overview drawer, which says whose overview it is. */
  drawerContext: any;
  personName: string;
  onClick?: ClickHandler;
}

/** A link in the header of a person's drawer that leads back to the person's overview. */
export function QelPersonBreadcrumb({
  drawerContext,
  personName,
  onClick,
  ...outer
}: QelPersonBreadcrumbProps) {
  const target = useDrawer()?.target ?? 'appDrawer';
  const open: ClickHandler = (event) => {
    onClick?.(event);
    void inject(DrawerManager).popToDrawer(PERSON_OVERVIEW_DRAWER, target, {
      incomingDrawerContext: drawerContext,
    });
  };
  return (
    <nav {...outerProps('qel-person-breadcrumb', outer)} aria-label={personName}>
      <BackLink text={personName} onClick={open} />
    </nav>
  );
}
