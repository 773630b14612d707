import { useDates } from '@vandrel/framework/kit/dates';
import { observer } from 'mobx-react-lite';
import { AgencyDetails } from './agency-details';
import { Banner } from './banner';
import { useGuide } from './guide';

/** An agency that the firm pays. */
export const ActiveAgency = observer(function ActiveAgency() {
  const dates = useDates();
  const { enrolment } = useGuide();
  const since = dates.day(enrolment.activeDate, 'long');
  return (
    <div className="taxes-payments-step">
      <Banner icon="quon-i-shape-starshining-01" name={since ? 'activeSince' : 'active'} args={[since]} />
      <AgencyDetails />
    </div>
  );
});
