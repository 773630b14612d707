import type { ReactNode } from 'react';
import { Phrase } from '../messages/phrase';
import { type KitProps, outerProps } from './kit-props';

export interface QelLocalizeProps extends Omit<KitProps, 'children'> {
  /** A key or a ready text. */
  text: string;
  /** What stands for `{0}`, `{1}` … */
  args?: readonly unknown[];
}

export function QelLocalize({ text, args, ...outer }: QelLocalizeProps) {
  return (
    <span {...outerProps('qel-localize', outer)}>
      <Phrase text={text} args={args} />
    </span>
  );
}

/** For views that take other content, too: a string is a key or a ready text. */
export const translatedContent = (content: ReactNode) => (typeof content === 'string' ? <Phrase text={content} /> : content);
