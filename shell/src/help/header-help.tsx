import { HelpButton } from './help-button';
import { HelpIcon } from './help-icon';

/** Whom to call, and help beside the page. */
export const HeaderHelp = () => (
  <>
    <HelpIcon />
    <HelpButton />
  </>
);
