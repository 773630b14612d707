import { addressText } from '@vandrel/company/address';
import type { AddressCleanseInfo, PlaceAddress } from '@vandrel/company/places';
import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { QelButton } from '@vandrel/framework/kit/button';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { QelVisualPickerGroup } from '@vandrel/framework/kit/visual-picker-group';
import { useText } from '@vandrel/framework/locale';
import { useState } from 'react';
import type { Key } from '../texts/en';

interface Question {
  typed: PlaceAddress;
  found: AddressCleanseInfo;
}

/**
 * Asks what to do if the postal service doesn't know the address as it was typed. Resolves to
 * undefined if the user wants to correct it.
 */
export function askForAddress(
  typed: PlaceAddress,
  found: AddressCleanseInfo,
): Promise<PlaceAddress | undefined> {
  const hasSuggestion = !found.invalidAddress && found.normalizedAddress !== undefined;
  return openDialog(
    hasSuggestion ? Corrected : Unverified,
    { typed, found },
    { variant: hasSuggestion ? 'info' : 'warning', width: 520 },
  );
}

function Corrected({ data: { typed, found }, hide }: DialogProps<Question, PlaceAddress>) {
  const addresses = { found: found.normalizedAddress!, typed };
  const [chosen, setChosen] = useState<keyof typeof addresses>('found');
  const actions = (
    <>
      <QelButton kind="tertiary" text="company.place.changeAddress" onClick={() => hide()} />
      <QelButton
        kind="primary"
        text="company.address.use"
        onClick={() => hide(addresses[chosen])}
      />
    </>
  );
  return (
    <DialogFrame title="company.place.corrected" actions={actions}>
      <QelVisualPickerGroup
        name="address"
        label="company.place.corrected"
        columns={1}
        value={chosen}
        onChange={(value) => setChosen(value as keyof typeof addresses)}
        options={[
          {
            value: 'found',
            header: 'company.place.suggested',
            description: addressText(addresses.found),
          },
          { value: 'typed', header: 'company.place.typed', description: addressText(typed) },
        ]}
      />
    </DialogFrame>
  );
}

function Unverified({ data: { typed, found }, hide }: DialogProps<Question, PlaceAddress>) {
  const text = useText<Key>();
  const actions = (
    <>
      <QelButton kind="tertiary" text="company.place.changeAddress" onClick={() => hide()} />
      <QelButton kind="primary" text="company.place.keepAddress" onClick={() => hide(typed)} />
    </>
  );
  return (
    <DialogFrame title="company.place.unverified" actions={actions}>
      <p>
        <strong>{addressText(typed)}</strong>
      </p>
      {found.messages?.map(({ messageText }) => (
        <p key={messageText}>{messageText}</p>
      ))}
      <p>{text('company.place.unverifiedText')}</p>
    </DialogFrame>
  );
}
