import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { OptionsController } from './options-controller';
import { Selection } from './selection';
import { idOf, isMember } from './submission';
import type { Key } from './texts/en';

/** For which companies a report runs. */
export const CompaniesField = observer(function CompaniesField({ options }: { options: OptionsController }) {
  const text = useText<Key>();
  const { form, inputs, clients } = options;
  /** What is ticked before anybody applies it. */
  const [ticked, setTicked] = useState<ReadonlySet<unknown>>();
  const isOne = form.companies === 'one';
  const isByKind = form.companies === 'alike' && inputs.clients.some(isMember);
  const ids = ticked ?? new Set<unknown>(clients.map(idOf));
  const first = inputs.clients.find((client) => ids.has(idOf(client)));
  const all = inputs.clients.map((client) => ({
    id: idOf(client),
    displayName: client.displayName ?? client.companyName ?? idOf(client),
    secondaryText: client.companyId,
    disabled: isByKind && first !== undefined && isMember(client) !== isMember(first),
  }));
  return (
    <Selection
      name="clients"
      label={isOne ? 'reports.options.company' : 'reports.options.companies'}
      required
      multiple={!isOne}
      options={all}
      value={all.filter(({ id }) => clients.some((client) => idOf(client) === id))}
      hint={isByKind && text('reports.options.companies.alike')}
      autoId="reporting.options.companies"
      onTick={({ id }) => {
        const next = new Set(ids);
        if (!next.delete(id)) next.add(id);
        setTicked(next);
      }}
      onCancel={() => setTicked(undefined)}
      onApply={(chosen) => {
        setTicked(undefined);
        options.chooseClients(inputs.clients.filter((client) => chosen.some(({ id }) => id === idOf(client))));
      }}
    />
  );
});
