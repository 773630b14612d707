import { BackLink, QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { usePlace } from '@vandrel/framework/place';
import { observer } from 'mobx-react-lite';
import type { HealthFlow } from './flow';

interface HealthHeaderProps {
  flow: HealthFlow;
  /** Unless whoever has opened it has another one. */
  title: string;
  autoId?: string;
}

/** Of a screen that settles one issue, for a company that nothing around it names. The e-mail's page has no way back. */
export const HealthHeader = observer(function HealthHeader({ flow, title, autoId }: HealthHeaderProps) {
  const back = flow.isFromPayroll ? (
    <BackLink text="health.backToPayroll" onClick={flow.openPayroll} />
  ) : (
    !flow.isFromEmail && <BackLink text="health.backToPreflight" onClick={flow.openIssues} />
  );
  const { company } = usePlace();
  return <QelUnifiedHeader titleKey={flow.title ?? title} breadcrumb={back} information={company?.getName()} autoId={autoId} />;
});
