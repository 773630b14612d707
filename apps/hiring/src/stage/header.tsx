import { QelTrail } from '@vandrel/framework/kit/trail';
import { BackLink, QelUnifiedHeader, type QelUnifiedHeaderProps } from '@vandrel/framework/kit/unified-header';
import { observer } from 'mobx-react-lite';
import { useHiringStage } from './hiring-stage-controller';

interface HiringHeaderProps extends Omit<QelUnifiedHeaderProps, 'breadcrumb'> {
  /** Somebody has gone back by its link. */
  onBack?(): void;
}

/** The head of each view: its title, with the way back to the jobs above it. */
export const HiringHeader = observer(function HiringHeader({ onBack, ...props }: HiringHeaderProps) {
  const { steps, open } = useHiringStage();
  const goBack = async () => {
    await open('jobs');
    // Whoever has unsaved work may have stayed.
    if (steps.place.step === 'jobs') onBack?.();
  };
  return (
    <QelUnifiedHeader
      {...props}
      breadcrumb={(steps.shown?.id ?? 'jobs') === 'jobs' ? <QelTrail onClick={onBack} /> : <BackLink text="hiring.jobs" onClick={goBack} />}
    />
  );
});
