import { QuonStatus } from '@vandrel/quon/react/status';
import { ZrtTooltip } from '@vandrel/zarnet/react/tooltip';
import { HelpText } from './help-text';

/** What begins so is no help, but says how something stands: it isn’t hidden behind an icon. */
const ofStatus = /^\s*status:\s*/i;

interface TipProps {
  text: string | undefined;
  slot?: string;
  /** Beside an answer nobody needs to know how its question stands. */
  isHelpOnly?: boolean;
}

/** What the service adds to a question. */
export function Tip({ text, slot, isHelpOnly }: TipProps) {
  if (!text) return null;
  if (!ofStatus.test(text))
    return (
      <ZrtTooltip slot={slot}>
        <HelpText>{text}</HelpText>
      </ZrtTooltip>
    );
  if (isHelpOnly) return null;
  return (
    <QuonStatus slot={slot} data-variant="informational">
      <HelpText>{text.replace(ofStatus, '')}</HelpText>
    </QuonStatus>
  );
}
