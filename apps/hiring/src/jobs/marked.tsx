import { folded } from '@vandrel/core/folded';
import type { List } from '@vandrel/framework/list';
import { observer } from 'mobx-react-lite';
import { createContext, useContext } from 'react';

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

/** The list whose search the names in it are marked for. */
export const Sought = createContext<Pick<List<any>, 'search'>>({ search: '' });

/** What names a row, with the first place marked that somebody looks for; else that of the first of their words. */
export const Name = observer(function Name({ text }: { text: string }) {
  const { search } = useContext(Sought);
  const [from, to] = firstMatch(text, search) ?? firstMatch(text, search.trim().split(/\s+/)[0]!) ?? [0, 0];
  return (
    <span className="qel-list-name">
      {text.slice(0, from)}
      {to > 0 && <mark className="jobs-mark">{text.slice(from, to)}</mark>}
      {text.slice(to)}
    </span>
  );
});
