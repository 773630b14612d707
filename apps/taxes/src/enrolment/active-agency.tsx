import { observer } from 'mobx-react-lite';
import { AgencyDetails } from './agency-details';
import { Banner } from './banner';
import { useGuide } from './guide';
import { useSaidDay } from './said-day';

/** An agency that the firm pays. */
export const ActiveAgency = observer(function ActiveAgency() {
  const said = useSaidDay();
  const { enrolment } = useGuide();
  const since = said(enrolment.activeDate, 'long');
  return (
    <div className="taxes-payments-step">
      <Banner icon="quon-i-shape-starshining-01" name={since ? 'activeSince' : 'active'} args={[since]} />
      <AgencyDetails />
    </div>
  );
});
