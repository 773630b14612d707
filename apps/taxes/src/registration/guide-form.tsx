import { QelForm } from '@vandrel/framework/kit/form';
import type { ReactNode } from 'react';

/** The guide keeps the answers, so nothing is lost when the user leaves the step. */
const neverDirty = () => false;

export const GuideForm = ({ step, children }: { step: string; children: ReactNode }) => (
  <QelForm id={`registration-${step}`} className="taxes-registration-step" isDirty={neverDirty}>
    {children}
  </QelForm>
);
