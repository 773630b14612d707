import './posting.css';
import { QelRichText } from '@vandrel/framework/kit/rich-text';

/**
 * Matches known tags. Users write plain text, in which "<12 hours>" is no markup, but descriptions
 * from other systems can contain markup.
 */
const markup = /<\/?(p|br|div|span|ul|ol|li|b|strong|i|em|u|h[1-6]|a|table)(\s[^<>]*)?\/?>/i;

export const isFormatted = (text: string): boolean => markup.test(text);

export const Description = ({ text }: { text: string }) =>
  isFormatted(text) ? (
    <QelRichText className="hiring-description" markup={text} headings={3} />
  ) : (
    <div className="hiring-description" data-plain>
      {text}
    </div>
  );
