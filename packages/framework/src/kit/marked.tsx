import './marked.css';
import { folded } from '@vandrel/core/folded';

/** Where something is found first, with or without its accents, as a list searches. */
export function firstMatch(text: string, sought: string): [from: number, to: number] | undefined {
  const words = folded(sought.trim());
  if (!words) return undefined;
  for (let from = 0; from < text.length; from++) {
    if (!folded(text.slice(from)).startsWith(words)) continue;
    let to = from + 1;
    while (folded(text.slice(from, to)).length < words.length) to++;
    return [from, to];
  }
  return undefined;
}

/** A text with the first place marked that somebody looks for; else that of the first of their words. */
export function Marked({ text, sought }: { text: string; sought: string }) {
  const [from, to] = firstMatch(text, sought) ?? firstMatch(text, sought.trim().split(/\s+/)[0]!) ?? [0, 0];
  if (to === 0) return text;
  return (
    <>
      {text.slice(0, from)}
      <mark className="qel-marked">{text.slice(from, to)}</mark>
      {text.slice(to)}
    </>
  );
}
