import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { QuonNotificationBanner } from '@vandrel/quon/react/notification-banner';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { Downloads } from '../shared/downloads';
import type { PlanCompany } from '../shared/records';
import { dayText } from '../shared/typed-cell';
import { ids } from './ids';
import { downloadSummaryOfChange, loadChangedParticipantCount } from './payrolls';
import type { Key } from './texts/en';

/**
 * Shows how many employees have changed their contributions since the last payroll. Hidden if that
 * is unknown.
 */
export const SummaryOfChange = observer(function SummaryOfChange({
  company,
}: {
  company: PlanCompany;
}) {
  const text = useText<Key>();
  const { load } = useController(() => loadOnce(() => loadChangedParticipantCount(company)));
  const [downloads] = useState(() => new Downloads());
  const { participantCount, latestPayDate } = load.value ?? {};
  if (!participantCount || !latestPayDate) return null;
  return (
    <QuonNotificationBanner
      data-variant="monetary"
      data-testid={ids.PAYROLL_APP.SUMMARY_OF_CHANGE.MAIN}
    >
      <h2 slot="caption" className="quon-heading-04">
        {text(
          'retirement.payroll.banner.summaryOfChange.title',
          participantCount,
          dayText(latestPayDate),
        )}
      </h2>
      <span slot="description">{text('retirement.payroll.banner.summaryOfChange.desc')}</span>
      <QelButton
        text="retirement.payroll.banner.summaryOfChange.link"
        autoId={ids.PAYROLL_APP.SUMMARY_OF_CHANGE.LINK}
        loading={downloads.isSaving('')}
        onClick={() => void downloads.save('', () => downloadSummaryOfChange(company))}
      />
    </QuonNotificationBanner>
  );
});
