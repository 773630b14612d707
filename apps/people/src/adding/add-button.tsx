import { useController } from '@vandrel/framework/controller';
import { openDrawer } from '@vandrel/framework/drawers';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelOptionSelector } from '@vandrel/framework/kit/selector';
import { Load } from '@vandrel/framework/load';
import { rightsOf } from '@vandrel/framework/rights';
import { ADD_WORKER_DRAWER } from '@vandrel/people/adding';
import { observer } from 'mobx-react-lite';
import { recordRights } from '../person/rights';

/** Those whose people the user may add to. */
function open(companies: readonly ClientSelectionItem[]) {
  const load = new Load(async () => {
    const rights = await Promise.all(companies.map(({ caid }) => rightsOf(caid, { people: recordRights.people })));
    return companies.filter((_, at) => rights[at]!.people.enableFull);
  });
  const connect = () => {
    void load.run();
    return load.end;
  };
  return { load, connect };
}

const add = ({ caid, displayId }: ClientSelectionItem) => openDrawer(ADD_WORKER_DRAWER, { ssoCaid: caid, clientId: displayId });

/** For whoever may add people to one of the companies. Of several they choose one. */
export const AddButton = observer(function AddButton({ companies }: { companies: readonly ClientSelectionItem[] }) {
  const { load } = useController(() => open(companies));
  const [first, ...others] = load.value ?? [];
  if (!first) return null;
  if (others.length === 0) return <QelButton kind="primary" text="people.add.open" onClick={() => add(first)} />;
  return (
    <QelOptionSelector
      header="people.add.company"
      options={[first, ...others].map(({ caid, displayName }) => ({ id: caid, displayName }))}
      value={[]}
      launcher={<QelButton kind="primary" text="people.add.open" />}
      onApply={([chosen]) => {
        const company = companies.find(({ caid }) => caid === chosen?.id);
        if (company) add(company);
      }}
    />
  );
});
