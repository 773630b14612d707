import './marked.css';
import { firstMatchRange } from '@vandrel/core/search-text';

/** A text with the first place marked that somebody looks for; else that of the first of their words. */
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
