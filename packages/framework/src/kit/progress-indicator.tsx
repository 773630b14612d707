import './progress-indicator.css';
import { ZrtBusyIndicator } from '@vandrel/zarnet/react/busy-indicator';
import { ZrtSkeletalLoader } from '@vandrel/zarnet/react/skeletal-loader';
import { observer } from 'mobx-react-lite';
import { inject } from '../injector/injector';
import { ProgressService } from '../progress/progress';
import { useOwnText } from '../texts/texts';
import { type KitProps, outerProps } from './kit-props';

export interface QelProgressIndicatorProps extends KitProps {
  done?: boolean;
  /**
   * The id of a loading activity of `ProgressService`. The content is covered while that activity
   * runs.
   */
  activity?: string;
  /**
   * "grayBars" replaces the content while it loads. "spinner" is shown on top of the existing
   * content.
   */
  skin?: 'grayBars' | 'spinner';
}

/**
 * Covers its children until they are ready. They stay rendered below it, so user input isn't lost.
 */
export const QelProgressIndicator = observer(function QelProgressIndicator(
  props: QelProgressIndicatorProps,
) {
  const { done, activity, skin = 'grayBars', children } = props;
  const text = useOwnText();
  const isActivityRunning =
    activity !== undefined && inject(ProgressService).loading.isActive(activity);
  // With an activity, `done` is optional.
  const isUnfinished = activity === undefined ? !done : done === false;
  const isBusy = isActivityRunning || isUnfinished;
  const hasBars = isBusy && skin === 'grayBars';
  const hasRing = isBusy && skin === 'spinner';
  return (
    <div {...outerProps('qel-progress', props)} aria-busy={isBusy}>
      {hasBars && (
        <div className="qel-progress-bars" role="status">
          <ZrtSkeletalLoader />
        </div>
      )}
      <div hidden={hasBars} inert={hasRing}>
        {children}
      </div>
      {skin === 'spinner' && (
        <ZrtBusyIndicator busy={isBusy}>
          <span slot="busy" hidden>
            {text('qel.core.loading')}
          </span>
        </ZrtBusyIndicator>
      )}
    </div>
  );
});
