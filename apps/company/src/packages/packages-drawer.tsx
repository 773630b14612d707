import { settingsRights } from '@vandrel/company/codes';
import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { QelOptionSelector } from '@vandrel/framework/kit/selector';
import { loadOnce } from '@vandrel/framework/load';
import { PlaceContext, usePlace } from '@vandrel/framework/place';
import { loadRights } from '@vandrel/framework/rights';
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
  const needsPayroll = isSwitchedOn(ONLY_PAYROLL);
  const hasPayroll = (client: ClientSelectionItem) =>
    client.getClientPlatformGroup().configurations.includes(onlinePayroll);
  const clients = userInfo().clients.filter(
    (client) => client.caid && (!needsPayroll || hasPayroll(client)),
  );
  const rights = await Promise.all(clients.map(({ caid }) => loadRights(caid, settingsRights)));
  return clients.filter((_, index) => rights[index]!.packages.visible);
}

/** Removes the data about the current payroll, because it doesn't apply to another company. */
const contextForOtherCompany = ({
  drawerLocation,
}: PackagesDrawerContext): PackagesDrawerContext => ({
  drawerLocation,
});

/** The drawer with packages, for users who come from a payroll. */
export const PackagesDrawer = observer(function PackagesDrawer() {
  const drawer = useController(() => new DrawerBase<PackagesDrawerContext>());
  const { load } = useController(() => loadOnce(companiesToChoose));
  const [chosen, setChosen] = useState<ClientSelectionItem>();
  const place = usePlace();
  const { context } = drawer;
  const firstCompany = context?.selectedClient ?? place.company;
  const company = chosen ?? firstCompany;
  const companyPlace = useMemo(() => ({ ...place, company }), [place, company]);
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
            onApply={([option]) => option && setChosen(option['client'] as ClientSelectionItem)}
          />
        </div>
      )}
      {context && (
        <PlaceContext value={companyPlace}>
          <Packages
            key={company?.caid}
            context={
              company?.caid === firstCompany?.caid ? context : contextForOtherCompany(context)
            }
            onEdit={(about) => drawer.open('vandrel.app.company.drawers.packages.edit', about)}
          />
        </PlaceContext>
      )}
    </DrawerFrame>
  );
});
