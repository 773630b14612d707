import { FailureBoundary } from '@vandrel/framework/screens';
import { Tracker } from '@vandrel/framework/tracking';
import type { ReactNode } from 'react';

/** A piece of the frame. One that cannot be drawn is left out, and takes nothing else with it. */
export const FramePartBoundary = ({ children, fallback = null }: { children: ReactNode; fallback?: ReactNode }) => (
  <FailureBoundary onFailure={Tracker.errors.log} fallback={fallback}>
    {children}
  </FailureBoundary>
);
