import { ZrtAutocomplete } from '@vandrel/zarnet/react/autocomplete';
import { ZrtItem } from '@vandrel/zarnet/react/item';
import { ZrtKeyboardNavigation } from '@vandrel/zarnet/react/keyboard-navigation';
import { ZrtKeyboardRovingTabindex } from '@vandrel/zarnet/react/keyboard-roving-tabindex';
import { ZrtTriggerEvents } from '@vandrel/zarnet/react/trigger-events';
import type { ReactNode, SyntheticEvent } from 'react';

export interface Suggestion {
  id: string;
  name: string;
  detail?: string;
}

interface QelSuggestionsProps<S extends Suggestion> {
  /** The id of the input. */
  field: string;
  /**
   * Tells screen readers what is suggested. Alternatively, `labelledBy` is the id of an element
   * that does.
   */
  label?: string;
  labelledBy?: string;
  options: readonly S[];
  onChoose(option: S): void;
  testId?: string;
  note?: ReactNode;
  /** The input. The component that renders it also has to find the options for the typed text. */
  children: ReactNode;
}

/** A list of suggestions below an input, which match the typed text. */
export function QelSuggestions<S extends Suggestion>(props: QelSuggestionsProps<S>) {
  const { field, label, labelledBy, options, onChoose, testId, note, children } = props;
  const choose = (option: S) => (event: SyntheticEvent) => {
    closeSuggestions(event);
    onChoose(option);
  };
  return (
    <ZrtAutocomplete data-testid={testId}>
      {children}
      <section slot="overlay">
        <ZrtKeyboardNavigation hidden selector="zrt-item" />
        <ZrtKeyboardRovingTabindex hidden selector="zrt-item" />
        <ZrtTriggerEvents hidden for={field} events="click" no-focus />
        <div role="listbox" aria-label={label} aria-labelledby={labelledBy}>
          {options.map((option) => (
            <ZrtItem
              key={option.id}
              role="option"
              onClick={choose(option)}
              onKeyDown={(event) => {
                if (event.key !== 'Enter') return;
                // Choosing an option returns the focus to the input. There, the same key press
                // would submit the form.
                event.preventDefault();
                choose(option)(event);
              }}
            >
              <span slot="caption">{option.name}</span>
              {option.detail && <span slot="description">{option.detail}</span>}
            </ZrtItem>
          ))}
        </div>
        {note}
      </section>
    </ZrtAutocomplete>
  );
}

/**
 * Closes the list of suggestions. Inputs call it if the Enter key selects an option in them, too.
 */
export function closeSuggestions({ currentTarget }: SyntheticEvent): void {
  currentTarget.closest('zrt-autocomplete')!.open = false;
}
