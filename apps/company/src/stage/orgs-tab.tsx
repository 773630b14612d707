import { useRights } from '@vandrel/framework/rights';
import { observer } from 'mobx-react-lite';
import { structureRights } from '../organizations/structure-access';
import { EntOrgTabContents } from '../organizations/structure-tab';
import { UnitsTab } from '../units/units-tab';

/** Shows the structure of the company's group if there is one, else the company's own units. */
export const OrgsTab = observer(function OrgsTab() {
  return useRights(structureRights).structure.visible ? <EntOrgTabContents /> : <UnitsTab />;
});
