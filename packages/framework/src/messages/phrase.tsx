import DOMPurify from 'dompurify';
import { escape as escapeMarkup } from 'es-toolkit';
import { inject } from '../injector/injector';
import { LocaleService } from '../locale/locale';
import { useOwnText } from '../texts/texts';

export interface PhraseProps {
  /** A text key, or the text itself. */
  text: string;
  args?: readonly unknown[];
  /** True if `text` itself is HTML from the portal's own code. */
  isMarkup?: boolean;
}

/**
 * Shows a text. The portal's own translations can contain HTML. Other texts and all arguments come
 * from users and services, so they are shown as plain text.
 */
export function Phrase({ text, args = [], isMarkup = false }: PhraseProps) {
  useOwnText();
  const locale = inject(LocaleService);
  if (!isMarkup && !locale.has(text)) return locale.text(text, args);
  const markup = locale.text(
    text,
    args.map((value) => escapeMarkup(String(value))),
  );
  return /[<&]/.test(markup) ? (
    <span dangerouslySetInnerHTML={{ __html: DOMPurify.sanitize(markup) }} />
  ) : (
    markup
  );
}
