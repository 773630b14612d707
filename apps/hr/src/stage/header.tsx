import { QelTrail } from '@vandrel/framework/kit/trail';
import { BackLink, QelUnifiedHeader, type QelUnifiedHeaderProps } from '@vandrel/framework/kit/unified-header';
import { observer } from 'mobx-react-lite';
import { useStage } from './hr-stage';

interface HrHeaderProps extends Omit<QelUnifiedHeaderProps, 'breadcrumb'> {
  /** Somebody goes back by its link. */
  onBack?(): void;
}

/** The head of each view: its title, with the way back above it. */
export const HrHeader = observer(function HrHeader({ onBack, ...props }: HrHeaderProps) {
  const { back } = useStage();
  const goBack = () => {
    onBack?.();
    return back?.open();
  };
  return <QelUnifiedHeader {...props} breadcrumb={back ? <BackLink text={back.text} onClick={goBack} /> : <QelTrail />} />;
});
