import type { Choice } from '@vandrel/framework/filters';
import { useText } from '@vandrel/framework/locale';
import { ids } from './ids';
import type { Key } from './texts/en';

interface OptionBoxesProps {
  /** Of the filter. */
  name: string;
  options: readonly Choice[];
  /** Ids, in the order in which they are offered. */
  value: readonly string[];
  excludes?: Readonly<Record<string, string>>;
  onChange(value: readonly string[]): void;
}

/** Few enough to stand there all at once. */
export function OptionBoxes({ name, options, value, excludes = {}, onChange }: OptionBoxesProps) {
  const text = useText();
  const tick = (id: string, isIn: boolean) => {
    const ticked = new Set(value);
    if (isIn) ticked.add(id).delete(excludes[id] ?? '');
    else ticked.delete(id);
    onChange(options.flatMap((option) => (ticked.has(option.id) ? [option.id] : [])));
  };
  return (
    <div className="time-filter-boxes">
      {options.map((option) => (
        <label key={option.id}>
          <input
            type="checkbox"
            id={`option-${option.id}`}
            data-parent={name}
            value={option.id}
            aria-label={text('vandrel.app.time.cards.filter.select' satisfies Key, option.name)}
            data-testid={ids.box(option.name, option.id)}
            checked={value.includes(option.id)}
            onChange={({ target }) => tick(option.id, target.checked)}
          />
          <span data-testid={`span.${ids.box(option.name, option.id)}`}>{option.name}</span>
        </label>
      ))}
    </div>
  );
}
