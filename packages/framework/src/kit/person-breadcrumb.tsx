import { DrawerManager, useDrawer } from '../drawers/drawers';
import { inject } from '../injector/injector';
import type { ClickHandler } from './button';
import { type KitProps, outerProps } from './kit-props';
import { BackLink } from './unified-header';

/** The overview of a person, from which that person's other drawers lead off. */
export const PERSON_OVERVIEW_DRAWER = 'vandrel.app.party.adminPartyDrawer.overviewDrawer';

export interface QelPersonBreadcrumbProps extends Omit<KitProps, 'children'> {
  /** For the overview: whose it is. */
  drawerContext: any;
  personName: string;
  onClick?: ClickHandler;
}

/** In the header of one of a person's drawers: back to that person. */
export function QelPersonBreadcrumb({ drawerContext, personName, onClick, ...outer }: QelPersonBreadcrumbProps) {
  const target = useDrawer()?.target ?? 'appDrawer';
  const open: ClickHandler = (event) => {
    onClick?.(event);
    void inject(DrawerManager).popToDrawer(PERSON_OVERVIEW_DRAWER, target, { incomingDrawerContext: drawerContext });
  };
  return (
    <nav {...outerProps('qel-person-breadcrumb', outer)} aria-label={personName}>
      <BackLink text={personName} onClick={open} />
    </nav>
  );
}
