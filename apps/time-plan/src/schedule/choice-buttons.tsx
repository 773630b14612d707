import { useText } from '@vandrel/framework/locale';
import { ZrtButton } from '@vandrel/zarnet/react/button';

interface ChoiceButtonsProps<Id extends string> {
  /** A key, like those of the choices. */
  legend: string;
  choices: Readonly<Record<Id, string>>;
  value: Id;
  /** For tests and automation. */
  autoId?(id: Id): string;
  onChange(id: Id): void;
}

/** Ways to look at one thing, of which one is chosen. */
export function ChoiceButtons<Id extends string>({ legend, choices, value, autoId, onChange }: ChoiceButtonsProps<Id>) {
  const text = useText();
  return (
    <fieldset className="qel-filter-quick">
      <legend className="sr-only">{text(legend)}</legend>
      {(Object.keys(choices) as Id[]).map((id) => (
        <ZrtButton key={id} data-size="small" data-vndlautoid={autoId?.(id)} aria-pressed={value === id} onClick={() => onChange(id)}>
          {text(choices[id])}
        </ZrtButton>
      ))}
    </fieldset>
  );
}
