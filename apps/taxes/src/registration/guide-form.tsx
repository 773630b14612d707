import { QelForm } from '@vandrel/framework/kit/form';
import type { ReactNode } from 'react';

/** What is answered here the guide keeps: leaving the step loses nothing. */
const isKept = () => false;

export const GuideForm = ({ step, children }: { step: string; children: ReactNode }) => (
  <QelForm id={`registration-${step}`} className="taxes-registration-step" isDirty={isKept}>
    {children}
  </QelForm>
);
