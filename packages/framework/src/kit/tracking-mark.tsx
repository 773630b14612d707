import { useEffect, useEffectEvent } from 'react';
import { type MarkRecord, Tracker } from '../tracking/tracking';

export interface QelTrackingMarkProps {
  mark: string;
  record: MarkRecord;
}

/** Ends a measure by appearing: what stands before it has been drawn. */
export function QelTrackingMark({ mark, record }: QelTrackingMarkProps) {
  const stop = useEffectEvent(() => Tracker.marks.stop(mark, { action: 'attach', ...record }));
  useEffect(() => stop(), []);
  return null;
}
