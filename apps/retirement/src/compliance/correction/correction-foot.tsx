import { mayHaveArrived } from '@vandrel/framework/idempotent-requests';
import { QelButton } from '@vandrel/framework/kit/button';
import { useText } from '@vandrel/framework/locale';
import { ZrtStepperButtonGroup } from '@vandrel/zarnet/react/stepper-button-group';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import type { Key } from '../texts/en';
import { useCorrection } from './wizard';

interface CorrectionFootProps {
  /** The name of the previous step. */
  back?: Key;
  backId?: string;
  /** The name of the next step. */
  next?: Key;
  /** The button for the next step. */
  children: ReactNode;
}

/** The navigation at the bottom of a step. */
export const CorrectionFoot = observer(function CorrectionFoot({
  back,
  backId,
  next,
  children,
}: CorrectionFootProps) {
  const text = useText<Key>();
  const { steps, phase } = useCorrection();
  return (
    <ZrtStepperButtonGroup className="correction-foot">
      {back && (
        <>
          <span slot="caption-prev">{text('retirement.correction.returnToLabel')}</span>
          <span slot="description-prev">{text(back)}</span>
          <div slot="bottom-prev">
            <QelButton
              kind="tertiary"
              autoId={backId}
              text="retirement.correctComplianceTest.button.back"
              disabled={mayHaveArrived(phase)}
              onClick={() => void steps.back()}
            />
          </div>
        </>
      )}
      {next && (
        <>
          <span slot="caption-next">{text('retirement.correction.nextUpLabel')}</span>
          <span slot="description-next">{text(next)}</span>
        </>
      )}
      <div slot="bottom-next">{children}</div>
    </ZrtStepperButtonGroup>
  );
});
