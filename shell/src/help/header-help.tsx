import { HelpButton } from './help-button';
import { HelpContactsButton } from './help-contacts-button';

/** Whom to call, and help beside the page. */
export const HeaderHelp = () => (
  <>
    <HelpContactsButton />
    <HelpButton />
  </>
);
