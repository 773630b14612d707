import { useController } from '@vandrel/framework/controller';
import { openDrawer } from '@vandrel/framework/drawers';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { QelButton, type QelButtonProps } from '@vandrel/framework/kit/button';
import { QelOptionSelector } from '@vandrel/framework/kit/selector';
import { loadOnce } from '@vandrel/framework/load';
import { loadRights } from '@vandrel/framework/rights';
import { ADD_WORKER_DRAWER, IMPORT_WORKERS_DRAWER } from '@vandrel/people/adding';
import { observer } from 'mobx-react-lite';
import { recordRights } from '../person/rights';
import type { Key } from '../texts/en';

/** Returns the companies to which the user may add people. */
const allowedCompanies = (companies: readonly ClientSelectionItem[]) =>
  loadOnce(async () => {
    const rights = await Promise.all(
      companies.map(({ caid }) => loadRights(caid, { people: recordRights.people })),
    );
    return companies.filter((_, index) => rights[index]!.people.enableFull);
  });

/**
 * The buttons to add people one by one or from a file. Hidden if the user may not add people to any
 * of the companies.
 */
export const AddButtons = observer(function AddButtons({
  companies,
}: {
  companies: readonly ClientSelectionItem[];
}) {
  const { load } = useController(() => allowedCompanies(companies));
  const { value: allowed = [] } = load;
  if (allowed.length === 0) return null;
  return (
    <>
      <CompanyButton companies={allowed} drawer={IMPORT_WORKERS_DRAWER} text="people.import.open" />
      <CompanyButton
        companies={allowed}
        drawer={ADD_WORKER_DRAWER}
        text="people.add.open"
        kind="primary"
      />
    </>
  );
});

interface CompanyButtonProps extends Pick<QelButtonProps, 'kind'> {
  companies: readonly ClientSelectionItem[];
  drawer: typeof ADD_WORKER_DRAWER | typeof IMPORT_WORKERS_DRAWER;
  text: Key;
}

/** Opens the drawer for a company. If there are several, the user chooses one first. */
function CompanyButton({ companies, drawer, ...button }: CompanyButtonProps) {
  const openFor = (company: ClientSelectionItem | undefined) =>
    company && openDrawer(drawer, { ssoCaid: company.caid, clientId: company.displayId });
  if (companies.length === 1)
    return <QelButton {...button} onClick={() => openFor(companies[0])} />;
  return (
    <QelOptionSelector
      header="people.add.company"
      options={companies.map(({ caid, displayName }) => ({ id: caid, displayName }))}
      value={[]}
      launcher={<QelButton {...button} />}
      onApply={([chosen]) => openFor(companies.find(({ caid }) => caid === chosen?.id))}
    />
  );
}
