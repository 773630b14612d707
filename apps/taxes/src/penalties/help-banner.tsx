import { QelCard } from '@vandrel/framework/kit/card';
import { useText } from '@vandrel/framework/locale';
import { ids } from './ids';
import { noticeFormUrl, noticeHelpEmail } from './settings';
import { SubmitButton } from './submit-button';
import type { Key } from './texts/en';

/** Explains how to send a tax notice to the firm, and whom to ask about a known one. */
export function HelpBanner() {
  const text = useText<Key>();
  if (!noticeFormUrl && !noticeHelpEmail) return null;
  return (
    <QelCard
      className="taxes-penalties-help"
      collapsible
      header="taxes.penalties.help"
      autoId={ids.help}
    >
      {noticeFormUrl && (
        <div data-testid={`${ids.help}.content`}>
          <strong>{text('taxes.penalties.new')}</strong>
          <p>{text('taxes.penalties.newText')}</p>
          <SubmitButton isInline />
        </div>
      )}
      {noticeHelpEmail && (
        <div>
          <strong>{text('taxes.penalties.known')}</strong>
          <p>
            {text('taxes.penalties.knownText')}{' '}
            <a href={`mailto:${noticeHelpEmail}`}>{noticeHelpEmail}</a>
          </p>
        </div>
      )}
    </QelCard>
  );
}
