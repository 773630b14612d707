import './marked.css';
import { escapeRegExp } from 'es-toolkit';

interface MarkedProps {
  text: string;
  /** What somebody looks for. */
  words: readonly string[];
}

export function Marked({ text, words }: MarkedProps) {
  const sought = words.filter(Boolean).map(escapeRegExp);
  if (sought.length === 0) return text;
  return text.split(new RegExp(`(${sought.join('|')})`, 'i')).map((part, at) =>
    at % 2 ? (
      <mark key={at} className="documents-mark">
        {part}
      </mark>
    ) : (
      part
    ),
  );
}
