import { BackLink, QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { usePlace } from '@vandrel/framework/place';
import { observer } from 'mobx-react-lite';
import type { HealthFlow } from './flow';

interface HealthHeaderProps {
  flow: HealthFlow;
  /** The title, unless the application that opened the screen gave another one. */
  title: string;
  autoId?: string;
}

/**
 * The header of a screen that settles one issue. It names the company, as nothing else on the page
 * does. For users who came by the e-mail's link, it has no back link.
 */
export const HealthHeader = observer(function HealthHeader({
  flow,
  title,
  autoId,
}: HealthHeaderProps) {
  const back = flow.isFromPayroll ? (
    <BackLink text="health.backToPayroll" onClick={flow.openPayroll} />
  ) : (
    !flow.isFromEmail && <BackLink text="health.backToPreflight" onClick={flow.openIssues} />
  );
  const { company } = usePlace();
  return (
    <QelUnifiedHeader
      titleKey={flow.title ?? title}
      breadcrumb={back}
      information={company?.getName()}
      autoId={autoId}
    />
  );
});
