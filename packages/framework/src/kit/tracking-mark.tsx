import { useEffect, useEffectEvent } from 'react';
import { type MarkRecord, Tracker } from '../tracking/tracking';

export interface QelTrackingMarkProps {
  mark: string;
  record: MarkRecord;
}

/**
 * Stops a time measurement when it is rendered. Place it after the content whose rendering is
 * measured.
 */
export function QelTrackingMark({ mark, record }: QelTrackingMarkProps) {
  const stop = useEffectEvent(() => Tracker.marks.stop(mark, { action: 'attach', ...record }));
  useEffect(() => stop(), []);
  return null;
}
