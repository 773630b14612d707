import DOMPurify from 'dompurify';
import { escape as escapeMarkup } from 'es-toolkit';
import { inject } from '../injector/injector';
import { LocaleService } from '../locale/locale';
import { useOwnText } from '../texts/texts';

export interface PhraseProps {
  /** A translation key or a ready text. */
  text: string;
  args?: readonly unknown[];
  /** The ready text is markup of our own, too. */
  isMarkup?: boolean;
}

/**
 * Our own translations may hold markup. A ready text, and whatever stands in for placeholders, came from people and servers:
 * it is shown as it is.
 */
export function Phrase({ text, args = [], isMarkup = false }: PhraseProps) {
  useOwnText();
  const locale = inject(LocaleService);
  if (!isMarkup && !locale.has(text)) return locale.text(text, args);
  const markup = locale.text(
    text,
    args.map((value) => escapeMarkup(String(value))),
  );
  return /[<&]/.test(markup) ? <span dangerouslySetInnerHTML={{ __html: DOMPurify.sanitize(markup) }} /> : markup;
}
