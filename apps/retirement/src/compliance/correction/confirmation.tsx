import type { Day } from '@vandrel/core/day';
import { useDates } from '@vandrel/framework/kit/dates';
import { useText } from '@vandrel/framework/locale';
import { useEffect } from 'react';
import { retirementApps } from '../../shared/codes';
import { SentConfirmation } from '../../shared/sent-confirmation';
import { ids } from '../ids';

interface ConfirmationProps {
  /** The method of the correction. */
  displayType: string;
  qnecOptionDeadline: Day | undefined;
  /** Called when the user leaves the confirmation. */
  onRead(): void;
}

export function CorrectionConfirmation({
  displayType,
  qnecOptionDeadline,
  onRead,
}: ConfirmationProps) {
  const text = useText();
  const dates = useDates();
  useEffect(() => onRead, [onRead]);
  const page = `retirement.confirmationPage.${displayType}`;
  return (
    <SentConfirmation
      title={text(`${page}.header`)}
      text={
        qnecOptionDeadline
          ? text(`${page}.message`, dates.day(qnecOptionDeadline, 'long'))
          : text('retirement.test.onItsWay')
      }
      back={{ text: 'retirement.correction.back', app: retirementApps.compliance }}
      testId={ids.COMPLIANCE_APP.CONFIRMATION_PAGE.BOX}
    />
  );
}
