import { idProps } from '@vandrel/framework/auto-id';
import { QelTrail } from '@vandrel/framework/kit/trail';
import { BackLink, QelUnifiedHeader, type QelUnifiedHeaderProps } from '@vandrel/framework/kit/unified-header';
import { observer } from 'mobx-react-lite';
import { useStage } from './hr-stage';

interface HrHeaderProps extends Omit<QelUnifiedHeaderProps, 'breadcrumb'> {
  /** Somebody goes back by its link. */
  onBack?(): void;
}

const way = 'vandrel.app.humanresources.components.breadcrumbHeader';

/** The head of each view: its title, with the way back above it. */
export const HrHeader = observer(function HrHeader({ onBack, ...props }: HrHeaderProps) {
  const { back } = useStage();
  const goBack = () => {
    onBack?.();
    return back?.open();
  };
  const id = `${way}.previous`;
  const link = back ? <BackLink text={back.text} autoId={id} onClick={goBack} /> : <QelTrail autoId={id} />;
  return <QelUnifiedHeader {...props} breadcrumb={<div {...idProps(way)}>{link}</div>} />;
});
