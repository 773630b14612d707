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
  /** Called for each change, for analytics. */
  onTick?(tag: NoteTag, isIn: boolean): void;
}

export function TagField({
  label = 'vandrel.app.humanresources.hrLog.tags',
  value,
  onChange,
  onTick,
}: TagFieldProps) {
  const text = useText<Key>();
  // Tags that only the service knows. They stay in the list, so that the user can choose them again
  // after removing them.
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
            <input
              type="checkbox"
              checked={value.includes(tag)}
              onChange={({ target }) => tick(tag, target.checked)}
            />
            {tagText(tag)}
          </label>
        ))}
      </div>
    </fieldset>
  );
}

/** Returns the text of a tag. Services may have other tags, which are shown unchanged. */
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
