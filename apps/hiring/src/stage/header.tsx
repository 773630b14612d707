import { QelBackLink } from '@vandrel/framework/kit/trail';
import {
  BackLink,
  QelUnifiedHeader,
  type QelUnifiedHeaderProps,
} from '@vandrel/framework/kit/unified-header';
import { observer } from 'mobx-react-lite';
import { useHiringStage } from './hiring-stage-controller';

interface HiringHeaderProps extends Omit<QelUnifiedHeaderProps, 'breadcrumb'> {
  /** Called after the user has gone back with the link. */
  onBack?(): void;
}

/** The header of a view, with a link back to the jobs above its title. */
export const HiringHeader = observer(function HiringHeader({
  onBack,
  ...props
}: HiringHeaderProps) {
  const { steps, open } = useHiringStage();
  const isJobList = !steps.currentStep || steps.currentStep.id === 'jobs';
  const goBack = async () => {
    await open('jobs');
    // Users with unsaved changes may have decided to stay.
    if (steps.place.step === 'jobs') onBack?.();
  };
  return (
    <QelUnifiedHeader
      {...props}
      breadcrumb={
        isJobList ? (
          <QelBackLink onClick={onBack} />
        ) : (
          <BackLink text="hiring.jobs" onClick={goBack} />
        )
      }
    />
  );
});
