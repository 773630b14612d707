import './notes.css';
import { inject } from '@vandrel/framework/injector';
import { LocaleService, useText } from '@vandrel/framework/locale';
import { difference } from 'es-toolkit';
import { useState } from 'react';
import { noteTags } from '../data/note-codes';
import type { NoteTag } from '../data/notes';
import type { Key } from './texts/en';

interface TagFieldProps {
  label?: Key;
  value: readonly NoteTag[];
  onChange(value: readonly NoteTag[]): void;
  /** For those who want to know what people do with them. */
  onTick?(tag: NoteTag, isIn: boolean): void;
}

/** By which notes and goals are found again. */
export function TagField({ label = 'vandrel.app.humanresources.hrLog.tags', value, onChange, onTick }: TagFieldProps) {
  const text = useText<Key>();
  // Those that only the service has, too: once taken off they can be ticked again.
  const [others] = useState(() => difference(value, noteTags));
  const offered = [...noteTags, ...others];
  const tick = (tag: NoteTag, isIn: boolean) => {
    onChange(offered.filter((one) => (one === tag ? isIn : value.includes(one))));
    onTick?.(tag, isIn);
  };
  return (
    <fieldset className="notes-group">
      <legend>{text(label)}</legend>
      <div className="notes-boxes">
        {offered.map((tag) => (
          <label key={tag} className="qel-check">
            <input type="checkbox" checked={value.includes(tag)} onChange={({ target }) => tick(tag, target.checked)} />
            {tagText(tag)}
          </label>
        ))}
      </div>
    </fieldset>
  );
}

/** Services may have others, which read as they are. */
const tagText = (tag: string): string => {
  const { has, text } = inject(LocaleService);
  const key = `notes.tag.${tag}`;
  return has(key) ? text(key) : tag;
};

export function Tags({ tags }: { tags: readonly NoteTag[] }) {
  const text = useText<Key>();
  if (tags.length === 0) return null;
  return (
    <ul className="notes-tags" aria-label={text('vandrel.app.humanresources.hrLog.tags')}>
      {tags.map((tag) => (
        <li key={tag}>{tagText(tag)}</li>
      ))}
    </ul>
  );
}
