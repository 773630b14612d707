import './rich-text.css';
import DOMPurify from 'dompurify';
import { type MouseEvent, useMemo } from 'react';
import { openOutside } from '../open-outside/open-outside';
import { Tracker } from '../tracking/tracking';
import { type KitProps, outerProps } from './kit-props';

const allowed = {
  ALLOWED_TAGS: [
    ...[
      'a',
      'b',
      'blockquote',
      'br',
      'code',
      'div',
      'em',
      'h1',
      'h2',
      'h3',
      'h4',
      'h5',
      'h6',
      'hr',
      'i',
      'li',
      'ol',
      'p',
      'pre',
    ],
    ...[
      's',
      'span',
      'strong',
      'sub',
      'sup',
      'table',
      'tbody',
      'td',
      'th',
      'thead',
      'tr',
      'u',
      'ul',
    ],
  ],
  ALLOWED_ATTR: ['href'],
  ALLOW_DATA_ATTR: false,
  ALLOW_ARIA_ATTR: false,
};

export interface QelRichTextProps extends Omit<KitProps, 'children'> {
  markup: string;
  /** The level of its highest headings. Use the level below the title above the text. */
  headings: 2 | 3;
  /** Called when the user follows a link to another page of the portal. */
  onLeave?(): void;
}

/**
 * Shows HTML that users or services have written. Only formatting and links are kept, for security.
 * Links to other sites open a new window.
 */
export function QelRichText({ markup, headings, onLeave, ...outer }: QelRichTextProps) {
  const clean = useMemo(
    () => ({ __html: withHeadings(DOMPurify.sanitize(markup, allowed), headings) }),
    [markup, headings],
  );
  const follow = (event: MouseEvent) => {
    const address = (event.target as Element).closest('a')?.getAttribute('href');
    if (!address || /^(mailto|tel):/i.test(address)) return;
    if (address.startsWith('#')) {
      onLeave?.();
      return;
    }
    event.preventDefault();
    openOutside(address).catch(Tracker.errors.log);
  };
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the links in it handle keys and clicks.
    // biome-ignore lint/a11y/useKeyWithClickEvents: the same.
    <div {...outerProps('qel-rich-text', outer)} onClick={follow} dangerouslySetInnerHTML={clean} />
  );
}

/** Adjusts the heading levels to the place of the text. Its authors can't know that place. */
function withHeadings(markup: string, first: number): string {
  const levels = [...markup.matchAll(/<h([1-6])>/g)].map(([, level]) => Number(level));
  const shift = first - Math.min(...levels);
  return markup.replace(
    /(<\/?h)([1-6])(?=>)/g,
    (_, start, level) => `${start}${Math.min(Number(level) + shift, 6)}`,
  );
}
