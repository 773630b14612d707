import './skeleton.css';
import { ZrtSkeletalBone } from '@vandrel/zarnet/react/skeletal-bone';
import { range } from 'es-toolkit';
import { type KitProps, outerProps } from './kit-props';

export interface QelSkeletonProps extends Omit<KitProps, 'children'> {
  rows?: number;
  /** The number of tabs above the rows, with the look of `QelTabs`. */
  tabs?: number;
}

/**
 * A placeholder with the layout of the rows that are being loaded. For a list in a card: `<QelLoad
 * skeleton={<QelSkeleton className="zrt-container" />}>`.
 */
export function QelSkeleton({ rows = 6, tabs = 0, ...outer }: QelSkeletonProps) {
  return (
    <div {...outerProps('qel-skeleton', outer)}>
      {tabs > 0 && (
        <div className="qel-skeleton-tabs">
          {range(tabs).map((index) => (
            <ZrtSkeletalBone key={index} data-size="xs" />
          ))}
        </div>
      )}
      {range(rows).map((index) => (
        <div key={index} className="qel-skeleton-row">
          <ZrtSkeletalBone data-size="s" />
          <ZrtSkeletalBone data-size="s" data-variant="light" />
        </div>
      ))}
    </div>
  );
}
