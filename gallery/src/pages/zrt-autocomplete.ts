/*
 * Shows a search field with suggestions, once usable and once disabled. Typing renders the
 * matching names into a list box in the overlay; a click or Enter on one copies its text into the
 * field and dismisses the overlay. The page does the filtering, and the elements in the overlay
 * add keyboard and focus handling.
 */
import '@vandrel/zarnet/autocomplete';
import '@vandrel/zarnet/input-container';
import '@vandrel/zarnet/item';
import '@vandrel/zarnet/keyboard-navigation';
import '@vandrel/zarnet/keyboard-roving-tabindex';
import '@vandrel/zarnet/trigger-events';
import { html, nothing, render } from 'lit';
import type { Page } from '../page';

const trainings = [
  'Food safety',
  'First aid',
  'Fire safety',
  'Forklift licence',
  'Working with flour dust',
];

const choose = ({ currentTarget }: Event) => {
  const item = currentTarget as HTMLElement;
  // Setting the value from code fires no input event, so the list isn't filtered again. The text
  // is trimmed because the template may add white space.
  item.closest('zrt-autocomplete')!.querySelector('input')!.value = item.textContent.trim();
  // Has to bubble, since it starts at the item and is meant for the elements around it.
  item.dispatchEvent(new Event('dismiss', { bubbles: true }));
};
const chooseWithEnter = (event: KeyboardEvent) => {
  if (event.key === 'Enter') choose(event);
};

/** Returns suggestions for the typed text, as a page has to do it itself. */
const suggest = (text: string) =>
  trainings
    .filter((name) => text && name.toLowerCase().includes(text.toLowerCase()))
    .map(
      (name) =>
        html`<zrt-item role="option" @click=${choose} @keydown=${chooseWithEnter}><span slot="caption">${name}</span></zrt-item>`,
    );

/**
 * An empty field gives an empty list, although every name includes the empty text. Typing f finds
 * all five names, fi only First aid and Fire safety.
 */
const showSuggestions = ({ target }: Event) => {
  const input = target as HTMLInputElement;
  // Relies on the id that the template below gives to the list box, so the suffix must be the same
  // in both places.
  render(suggest(input.value), document.getElementById(`${input.id}-found`)!);
};
/**
 * The id ties label, field, trigger and list box together, so it must be unique in the document.
 * With nothing, lit leaves aria-disabled out instead of writing false.
 */
const search = (id: string, { isDisabled = false } = {}) => html`
  <zrt-input-container class="zrt-flex">
    <label slot="label" for=${id}>Search training by name</label>
    <zrt-autocomplete aria-disabled=${isDisabled || nothing}>
      <input
        id=${id}
        type="search"
        autocomplete="off"
        ?disabled=${isDisabled}
        @input=${showSuggestions}
      />
      <section slot="overlay">
        <zrt-keyboard-navigation hidden selector="zrt-item"></zrt-keyboard-navigation>
        <zrt-keyboard-roving-tabindex hidden selector="zrt-item"></zrt-keyboard-roving-tabindex>
        <zrt-trigger-events hidden for=${id} events="click" no-focus></zrt-trigger-events>
        <div id="${id}-found" role="listbox" aria-label="Trainings"></div>
      </section>
    </zrt-autocomplete>
  </zrt-input-container>
`;

export const page: Page = {
  states: {
    'Type "f"': () => search('trainings'),
    Disabled: () => search('no-trainings', { isDisabled: true }),
  },
};
