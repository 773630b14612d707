import { QuonStatus } from '@vandrel/quon/react/status';
import { ZrtTooltip } from '@vandrel/zarnet/react/tooltip';
import { HelpText } from './help-text';

/**
 * Texts that start like this show a status instead of help. They are always visible, not only
 * behind an icon.
 */
const ofStatus = /^\s*status:\s*/i;

interface TipProps {
  text: string | undefined;
  slot?: string;
  /** If true, status texts are hidden. They aren't needed next to an answer. */
  isHelpOnly?: boolean;
}

/** Shows the service's additional text for a question. */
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
