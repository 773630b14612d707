import { useText } from '@vandrel/framework/locale';
import { ZrtButton } from '@vandrel/zarnet/react/button';

interface ChoiceButtonsProps<Id extends string> {
  /** A text key, like the choices. */
  legend: string;
  choices: Readonly<Record<Id, string>>;
  value: Id;
  autoId?(id: Id): string;
  onChange(id: Id): void;
}

export function ChoiceButtons<Id extends string>({
  legend,
  choices,
  value,
  autoId,
  onChange,
}: ChoiceButtonsProps<Id>) {
  const text = useText();
  return (
    <fieldset className="qel-filter-quick">
      <legend className="sr-only">{text(legend)}</legend>
      {(Object.keys(choices) as Id[]).map((id) => (
        <ZrtButton
          key={id}
          data-size="small"
          data-vndlautoid={autoId?.(id)}
          aria-pressed={value === id}
          onClick={() => onChange(id)}
        >
          {text(choices[id])}
        </ZrtButton>
      ))}
    </fieldset>
  );
}
