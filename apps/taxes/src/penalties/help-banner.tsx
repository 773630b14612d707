import { QelCard } from '@vandrel/framework/kit/card';
import { useText } from '@vandrel/framework/locale';
import { ids } from './ids';
import { contact, form } from './settings';
import { SubmitButton } from './submit-button';
import type { Key } from './texts/en';

/** How the firm learns of a notice, and whom to ask about one that it knows. */
export function HelpBanner() {
  const text = useText<Key>();
  if (!form && !contact) return null;
  return (
    <QelCard className="taxes-penalties-help" collapsible header="taxes.penalties.help" autoId={ids.help}>
      {form && (
        <div data-testid={`${ids.help}.content`}>
          <strong>{text('taxes.penalties.new')}</strong>
          <p>{text('taxes.penalties.newText')}</p>
          <SubmitButton isInline />
        </div>
      )}
      {contact && (
        <div>
          <strong>{text('taxes.penalties.known')}</strong>
          <p>
            {text('taxes.penalties.knownText')} <a href={`mailto:${contact}`}>{contact}</a>
          </p>
        </div>
      )}
    </QelCard>
  );
}
