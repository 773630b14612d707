import './marked.css';
import { firstMatchRange } from '@vandrel/core/search-text';

/**
 * Highlights the first place in the text that matches the search. If there is none, it highlights
 * the first match of the first word.
 */
export function Marked({ text, sought }: { text: string; sought: string }) {
  const [firstWord = ''] = sought.trim().split(/\s+/);
  const match = firstMatchRange(text, sought) ?? firstMatchRange(text, firstWord);
  if (!match) return text;
  const [from, to] = match;
  return (
    <>
      {text.slice(0, from)}
      <mark className="qel-marked">{text.slice(from, to)}</mark>
      {text.slice(to)}
    </>
  );
}
