import '../shared/lead.css';
import { useController } from '@vandrel/framework/controller';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelList } from '@vandrel/framework/kit/list';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { list } from '@vandrel/framework/list';
import { translator, useText } from '@vandrel/framework/locale';
import { sortBy } from 'es-toolkit';
import { reaction } from 'mobx';
import { observer } from 'mobx-react-lite';
import type { TaxAgency } from '../shared/agency-records';
import { ids } from './ids';
import { type RegistrationController, useRegistration } from './registration';
import type { Key } from './texts/en';
import { isPeoManaged, pageFor } from './way';

const textOf = translator<Key>();

/** True if the company has a number there, or needs none. */
const isOnFile = (agency: TaxAgency) => pageFor(agency, undefined) === 'agency';

const agenciesOnFile = (registration: RegistrationController) =>
  list<TaxAgency>()({
    key: ({ agencyId }) => agencyId,
    load: async () => {
      const agencies = await registration.agencies.whenLoaded();
      return agencies.filter(isOnFile);
    },
    columns: {
      agencyName: { text: 'taxes.registration.agency', sort: 'asc', search: true },
      number: {
        text: 'taxes.registration.number',
        value: (agency) =>
          isPeoManaged(agency) ? textOf('taxes.registration.peo') : agency.taxpayerIdNumber,
        sort: 'asc',
        search: true,
      },
    },
    sortedBy: 'agencyName',
    remember: 'taxes.agencies',
    // The list reloads only after the agencies are loaded. The event about a change comes earlier,
    // when they are still the old ones.
    onChange: (changed) => reaction(() => registration.agencies.value, changed),
  });

/** The agencies from which the company still needs a number, and those with a number. */
export const AgencyList = observer(function AgencyList() {
  const text = useText<Key>();
  const registration = useRegistration();
  const onFile = useController(() => agenciesOnFile(registration));
  const open = ({ agencyId }: TaxAgency) => void registration.steps.open(agencyId);
  const allAgencies = registration.agencies.value ?? [];
  const withoutNumber = sortBy(
    allAgencies.filter((agency) => !isOnFile(agency)),
    ['agencyName'],
  );
  return (
    <>
      <p className="taxes-lead">{text('taxes.registration.lead')}</p>
      {withoutNumber.length > 0 && (
        <QelCard autoId={`${ids.TAX_AGENCY_LIST}.open`} header="taxes.registration.open">
          <QelCardList>
            {withoutNumber.map((agency) => (
              <QelRow key={agency.agencyId} onOpen={() => open(agency)}>
                <span className="taxes-agency">{agency.agencyName}</span>
                <QelStatusIndicator
                  statusType={agency.appliedFor ? 'WAITING' : 'WARNING'}
                  text={
                    agency.appliedFor
                      ? 'taxes.registration.waiting'
                      : 'taxes.registration.unregistered'
                  }
                />
                <QelIcon name="arrow-line-right" />
              </QelRow>
            ))}
          </QelCardList>
        </QelCard>
      )}
      <section className="taxes-on-file" data-testid={ids.TAX_AGENCY_LIST}>
        <h2>
          {onFile.unfilteredTotal > 0
            ? text('taxes.registration.onFile', onFile.unfilteredTotal)
            : text('taxes.registration.onFileNone')}
        </h2>
        <QelList
          list={onFile}
          label="taxes.registration.onFileNone"
          onOpen={open}
          empty={
            <QelEmptyStateMessage
              title="taxes.registration.none"
              description="taxes.registration.noneText"
            />
          }
        />
      </section>
    </>
  );
});
