import { QelForm } from '@vandrel/framework/kit/form';
import type { ReactNode } from 'react';
import type { StepId } from './codes-guide';

/** The guide keeps the values of each step, so nothing is lost when the user leaves the step. */
const neverDirty = () => false;

export const GuideForm = ({
  step,
  autoId,
  children,
}: {
  step: StepId;
  autoId: string;
  children: ReactNode;
}) => (
  <QelForm
    autoId={autoId}
    id={`occupation-codes-${step}`}
    className="taxes-codes-step"
    isDirty={neverDirty}
  >
    {children}
  </QelForm>
);
