import './marked.css';
import { firstMatchRange } from '@vandrel/core/search-text';

/** Highlights the first place in the text that matches the search. If there is none, it highlights the first match of the first word. */
export function Marked({ text, sought }: { text: string; sought: string }) {
  const [from, to] = firstMatchRange(text, sought) ?? firstMatchRange(text, sought.trim().split(/\s+/)[0]!) ?? [0, 0];
  if (to === 0) return text;
  return (
    <>
      {text.slice(0, from)}
      <mark className="qel-marked">{text.slice(from, to)}</mark>
      {text.slice(to)}
    </>
  );
}
