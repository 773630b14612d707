import { observer } from 'mobx-react-lite';
import { AgencyDetailsCard } from '../shared/agency-details-card';
import { useGuide } from './guide';

/** What is known of the agency, and of those that the state has joined to it. */
export const AgencyDetails = observer(function AgencyDetails() {
  const { agency, enrolment } = useGuide();
  return [agency!, ...(enrolment.merged ?? [])].map((one) => <AgencyDetailsCard key={one.agencyId} agency={one} collapsible />);
});
