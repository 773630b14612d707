import './posting.css';
import DOMPurify from 'dompurify';
import { useMemo } from 'react';

/** People write plain text, in which "<12 hours>" is what it says. What was written elsewhere may be markup. */
const markup = /<\/?(p|br|div|span|ul|ol|li|b|strong|i|em|u|h[1-6]|a|table)(\s[^<>]*)?\/?>/i;

export const isFormatted = (text: string): boolean => markup.test(text);

/** What a posting says of its job. */
export function Description({ text }: { text: string }) {
  const cleaned = useMemo(
    () => (isFormatted(text) ? DOMPurify.sanitize(text, { FORBID_TAGS: ['style', 'form', 'input', 'button'] }) : ''),
    [text],
  );
  return cleaned ? (
    <div className="hiring-description" dangerouslySetInnerHTML={{ __html: cleaned }} />
  ) : (
    <div className="hiring-description" data-plain>
      {text}
    </div>
  );
}
