import { HelpButton } from './help-button';
import { HelpContactsButton } from './help-contacts-button';

export const HeaderHelp = () => (
  <>
    <HelpContactsButton />
    <HelpButton />
  </>
);
