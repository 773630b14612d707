import './steps.css';
import { QelCard } from '@vandrel/framework/kit/card';
import type { ReactNode } from 'react';

/** The fields of a step, above its buttons. */
export const StepCard = ({ children }: { children: ReactNode }) => (
  <QelCard>
    <div className="setup-fields">{children}</div>
  </QelCard>
);
