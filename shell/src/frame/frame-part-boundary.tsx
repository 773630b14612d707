import { FailureBoundary } from '@vandrel/framework/screens';
import { Tracker } from '@vandrel/framework/tracking';
import type { ReactNode } from 'react';

/**
 * Catches errors in a part of the frame. A part that fails is left out, and the others stay
 * visible.
 */
export const FramePartBoundary = ({
  children,
  fallback = null,
}: {
  children: ReactNode;
  fallback?: ReactNode;
}) => (
  <FailureBoundary onFailure={Tracker.errors.log} fallback={fallback}>
    {children}
  </FailureBoundary>
);
