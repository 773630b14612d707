import { ZrtStatus } from '@vandrel/zarnet/react/status';
import { Phrase } from '../messages/phrase';
import { type KitProps, outerProps } from './kit-props';

/** The names under which services and applications know the looks. */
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
  /** "SUCCESS", "WARNING", "ERROR", "INFORMATION"; every other one, such as "WAITING", is neutral. */
  statusType: string | undefined;
  /** Without one there is nothing to show. */
  text: string | undefined;
}

export function QelStatusIndicator({ statusType, text, ...outer }: QelStatusIndicatorProps) {
  if (!text) return null;
  return (
    <ZrtStatus {...outerProps('qel-status-indicator', outer)} data-variant={variants.get(statusType?.toUpperCase() ?? '')}>
      <Phrase text={text} />
    </ZrtStatus>
  );
}
