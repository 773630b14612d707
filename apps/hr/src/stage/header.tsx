import { QelTrail } from '@vandrel/framework/kit/trail';
import { BackLink, QelUnifiedHeader, type QelUnifiedHeaderProps } from '@vandrel/framework/kit/unified-header';
import { observer } from 'mobx-react-lite';
import { useStage } from './hr-stage';

/** The head of each view: its title, with the way back above it. */
export const HrHeader = observer(function HrHeader(props: Omit<QelUnifiedHeaderProps, 'breadcrumb'>) {
  const { back } = useStage();
  return <QelUnifiedHeader {...props} breadcrumb={back ? <BackLink text={back.text} onClick={back.open} /> : <QelTrail />} />;
});
