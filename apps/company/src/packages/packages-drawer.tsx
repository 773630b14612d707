import { settingsRights } from '@vandrel/company/codes';
import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { QelOptionSelector } from '@vandrel/framework/kit/selector';
import { loadOnce } from '@vandrel/framework/load';
import { PlaceContext, usePlace } from '@vandrel/framework/place';
import { rightsOf } from '@vandrel/framework/rights';
import { isSwitchedOn } from '@vandrel/framework/switches';
import { userInfo } from '@vandrel/framework/user';
import { observer } from 'mobx-react-lite';
import { useMemo, useState } from 'react';
import { Packages } from './packages';
import type { PackagesDrawerContext } from './packages-controller';

/** While this switch is on, only companies that run their payroll in the portal can be chosen. */
const ONLY_PAYROLL = 'APR0166507_PRC_MORE_OPTIONS_PKG_CLIENT_SELECTOR_FIX';
const onlinePayroll = 'AM_PAYROLL_ONLPYRL';

/** Returns the user's companies whose packages they can see. */
async function companiesToChoose(): Promise<readonly ClientSelectionItem[]> {
  const isNarrowed = isSwitchedOn(ONLY_PAYROLL);
  const { clients } = userInfo();
  const some = clients.filter(
    (client) =>
      client.caid &&
      (!isNarrowed || client.getClientPlatformGroup().configurations.includes(onlinePayroll)),
  );
  const rights = await Promise.all(some.map(({ caid }) => rightsOf(caid, settingsRights)));
  return some.filter((_, index) => rights[index]!.packages.visible);
}

/** Removes the data about the current payroll, because it doesn't apply to another company. */
const ofAnother = ({ drawerLocation }: PackagesDrawerContext): PackagesDrawerContext => ({
  drawerLocation,
});

/** The drawer with packages, for users who come from a payroll. */
export const PackagesDrawer = observer(function PackagesDrawer() {
  const drawer = useController(() => new DrawerBase<PackagesDrawerContext>());
  const { load } = useController(() => loadOnce(companiesToChoose));
  const [chosen, choose] = useState<ClientSelectionItem>();
  const place = usePlace();
  const { context } = drawer;
  const opened = context?.selectedClient ?? place.company;
  const company = chosen ?? opened;
  const there = useMemo(() => ({ ...place, company }), [place, company]);
  const options = (load.value ?? []).map((client) => ({
    id: client.caid,
    displayName: client.displayName,
    secondaryText: client.displayId,
    client,
  }));
  return (
    <DrawerFrame title="company.packages.title" subtitle={company?.displayName}>
      {options.length > 1 && (
        <div className="company-other">
          <QelOptionSelector
            header="company.packages.client"
            options={options}
            value={options.filter(({ id }) => id === company?.caid)}
            launcher={<QelButton size="small" text="company.packages.client" />}
            onApply={([option]) => option && choose(option['client'] as ClientSelectionItem)}
          />
        </div>
      )}
      {context && (
        <PlaceContext value={there}>
          <Packages
            key={company?.caid}
            context={company?.caid === opened?.caid ? context : ofAnother(context)}
            onEdit={(about) => drawer.open('vandrel.app.company.drawers.packages.edit', about)}
          />
        </PlaceContext>
      )}
    </DrawerFrame>
  );
});
