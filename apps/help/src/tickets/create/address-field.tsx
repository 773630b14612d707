import { logAndSwallow } from '@vandrel/framework/errors';
import { QelField } from '@vandrel/framework/kit/field';
import { QelSuggestions } from '@vandrel/framework/kit/suggestions';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { useEffect, useState } from 'react';
import type { Key } from '../texts/en';
import { ticketService } from '../ticket-service';
import type { TicketFormProps } from './new-ticket';

/** The delay between the last keystroke and the search, in milliseconds. */
const pause = 250;

/**
 * A field for an address with suggestions. Before the user types, it suggests the addresses to
 * which the firm already delivers.
 */
export const AddressField = observer(function AddressField({
  edit,
  caid,
}: Pick<TicketFormProps, 'edit'> & { caid: string }) {
  const text = useText<Key>();
  const [suggestions, setSuggestions] = useState<readonly string[]>([]);
  const typed = edit.value.address.trim();
  useEffect(() => {
    let isOutdated = false;
    const suggest = async () => {
      const request = typed ? ticketService.addressesLike(typed) : ticketService.addressesOf(caid);
      const addresses = await request.catch(logAndSwallow('No address can be suggested.'));
      if (!isOutdated) setSuggestions(addresses ?? []);
    };
    const timer = setTimeout(() => void suggest(), typed ? pause : 0);
    return () => {
      isOutdated = true;
      clearTimeout(timer);
    };
  }, [typed, caid]);
  return (
    <QelField
      {...edit.field('address')}
      label="tickets.address"
      required
      error="tickets.addressMissing"
    >
      {(control) => (
        <QelSuggestions
          field={control.id}
          label={text('tickets.addresses')}
          options={suggestions.map((address) => ({ id: address, name: address }))}
          onChoose={({ name }) => edit.change({ address: name })}
        >
          <input {...control} />
        </QelSuggestions>
      )}
    </QelField>
  );
});
