import { ZrtStatus } from '@vandrel/zarnet/react/status';
import { Phrase } from '../messages/phrase';
import { type KitProps, outerProps } from './kit-props';

/** Maps the status names of services and applications to the styles of the component library. */
const variants = new Map([
  ['SUCCESS', 'affirmative'],
  ['AFFIRMATIVE', 'affirmative'],
  ['WARNING', 'warning'],
  ['ERROR', 'danger'],
  ['DANGER', 'danger'],
  ['INFORMATION', 'info'],
  ['NOTIFICATION', 'info'],
  ['INFO', 'info'],
]);

export interface QelStatusIndicatorProps extends Omit<KitProps, 'children'> {
  /**
   * "SUCCESS", "WARNING", "ERROR" or "INFORMATION". Any other status, such as "WAITING", has a
   * neutral colour.
   */
  statusType: string | undefined;
  /** Without a text, nothing is shown. */
  text: string | undefined;
}

export function QelStatusIndicator({ statusType, text, ...outer }: QelStatusIndicatorProps) {
  if (!text) return null;
  return (
    <ZrtStatus
      {...outerProps('qel-status-indicator', outer)}
      data-variant={variants.get(statusType?.toUpperCase() ?? '')}
    >
      <Phrase text={text} />
    </ZrtStatus>
  );
}
