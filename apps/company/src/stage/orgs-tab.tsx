import { useRights } from '@vandrel/framework/rights';
import { observer } from 'mobx-react-lite';
import { structureRights } from '../organizations/structure-access';
import { EntOrgTabContents } from '../organizations/structure-tab';
import { UnitsTab } from '../units/units-tab';

/** How the company is divided: in the structure of its group, where it has one. */
export const OrgsTab = observer(function OrgsTab() {
  return useRights(structureRights).structure.visible ? <EntOrgTabContents /> : <UnitsTab />;
});
