import type { ReactNode } from 'react';
import { Phrase } from '../messages/phrase';
import { type KitProps, outerProps } from './kit-props';

export interface QelLocalizeProps extends Omit<KitProps, 'children'> {
  /** A text key, or the text itself. */
  text: string;
  /** The values for `{0}`, `{1}` and so on in the text. */
  args?: readonly unknown[];
}

export function QelLocalize({ text, args, ...outer }: QelLocalizeProps) {
  return (
    <span {...outerProps('qel-localize', outer)}>
      <Phrase text={text} args={args} />
    </span>
  );
}

/**
 * Translates the content if it is a string, which can be a text key or the text itself. Other
 * content is returned unchanged.
 */
export const translatedContent = (content: ReactNode) =>
  typeof content === 'string' ? <Phrase text={content} /> : content;
