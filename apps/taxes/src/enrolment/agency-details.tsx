import { observer } from 'mobx-react-lite';
import { AgencyDetailsCard } from '../shared/agency-details-card';
import { useGuide } from './guide';
import { ids } from './ids';

/** The details of the agency and of those that the state has merged into it. */
export const AgencyDetails = observer(function AgencyDetails() {
  const { agency, enrolment } = useGuide();
  return (
    <>
      <AgencyDetailsCard agency={agency!} collapsible autoId={ids.details} />
      {enrolment.merged?.map((mergedAgency) => (
        <AgencyDetailsCard
          key={mergedAgency.agencyId}
          agency={mergedAgency}
          collapsible
          autoId={`${ids.details}.${mergedAgency.agencyId}`}
        />
      ))}
    </>
  );
});
