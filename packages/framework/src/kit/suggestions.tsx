import { ZrtAutocomplete } from '@vandrel/zarnet/react/autocomplete';
import { ZrtItem } from '@vandrel/zarnet/react/item';
import { ZrtKeyboardNavigation } from '@vandrel/zarnet/react/keyboard-navigation';
import { ZrtKeyboardRovingTabindex } from '@vandrel/zarnet/react/keyboard-roving-tabindex';
import { ZrtTriggerEvents } from '@vandrel/zarnet/react/trigger-events';
import type { ReactNode, SyntheticEvent } from 'react';

export interface Suggestion {
  id: string;
  name: string;
  /** Below the name. */
  detail?: string;
}

interface QelSuggestionsProps<S extends Suggestion> {
  /** The id of the input. */
  field: string;
  /** What is suggested, for a screen reader; or the id of what says so. */
  label?: string;
  labelledBy?: string;
  options: readonly S[];
  onChoose(option: S): void;
  testId?: string;
  /** Below the options. */
  note?: ReactNode;
  /** The input. Whoever draws it finds the options for what is typed. */
  children: ReactNode;
}

/** What somebody may mean, below the input in which they type it. */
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
                // The choice gives the focus back to the input, where the same key would send the form.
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

/** For an input in which Enter chooses, too. */
export function closeSuggestions({ currentTarget }: SyntheticEvent): void {
  currentTarget.closest('zrt-autocomplete')!.open = false;
}
