/*
 * An address field with suggestions from a fixed list. The typed text is the one state: typing and
 * choosing both set it, and the matches are worked out from it on each render.
 */
import { FieldFrame } from '@vandrel/framework/kit/field';
import { QelSuggestions } from '@vandrel/framework/kit/suggestions';
import { useId, useState } from 'react';
import type { Page } from '../page';

const places = [
  { id: '1', name: '40 Main Street', detail: 'Columbus, OH' },
  { id: '2', name: '1 Harbor Market', detail: 'Columbus, OH' },
  { id: '3', name: '17 Station Road', detail: 'Delaware, OH' },
];

function Address() {
  const id = useId();
  const [typed, setTyped] = useState('');
  // An empty text matches all three places, and "main" leaves 40 Main Street. The detail is not
  // searched.
  const found = places.filter(({ name }) => name.toLowerCase().includes(typed.toLowerCase()));
  return (
    <FieldFrame className="qel-field" id={id} label="Address">
      <QelSuggestions
        field={id}
        label="Addresses"
        options={found}
        onChoose={({ name }) => setTyped(name)}
      >
        <input
          id={id}
          autoComplete="off"
          value={typed}
          onChange={({ target }) => setTyped(target.value)}
        />
      </QelSuggestions>
    </FieldFrame>
  );
}

export const page: Page = { states: { 'While the user types': () => <Address /> } };
