import { observer } from 'mobx-react-lite';
import { AgencyDetailsCard } from '../shared/agency-details-card';
import { useGuide } from './guide';
import { ids } from './ids';

/** The details of the agency and of those that the state has merged into it. */
export const AgencyDetails = observer(function AgencyDetails() {
  const { agency, enrolment } = useGuide();
  return [agency!, ...(enrolment.merged ?? [])].map((one, index) => (
    <AgencyDetailsCard
      key={one.agencyId}
      agency={one}
      collapsible
      autoId={index === 0 ? ids.details : `${ids.details}.${one.agencyId}`}
    />
  ));
});
