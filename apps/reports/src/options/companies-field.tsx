import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { timed } from '../data/timings';
import type { OptionsController } from './options-controller';
import { SelectorField } from './selector-field';
import { idOf, isMember } from './submission';
import type { Key } from './texts/en';

export const CompaniesField = observer(function CompaniesField({
  options,
}: {
  options: OptionsController;
}) {
  const text = useText<Key>();
  const { form, inputs, clients } = options;
  const isSingle = form.companies === 'one';
  const areGroupsSeparate = form.companies === 'alike' && inputs.clients.some(isMember);
  const companies = inputs.clients.map((client) => ({
    id: idOf(client),
    displayName: client.displayName ?? client.companyName ?? idOf(client),
    secondaryText: client.companyId,
    isMember: isMember(client),
  }));
  const choose = async (ids: ReadonlySet<unknown>) =>
    options.chooseClients(inputs.clients.filter((client) => ids.has(idOf(client))));
  return (
    <SelectorField
      name="clients"
      label={isSingle ? 'reports.options.company' : 'reports.options.companies'}
      required
      multiple={!isSingle}
      options={companies}
      value={companies.filter(({ id }) => clients.some((client) => idOf(client) === id))}
      hint={areGroupsSeparate && text('reports.options.companies.alike')}
      autoId="reporting.options.companies"
      excludes={(option, chosen) => areGroupsSeparate && option['isMember'] !== chosen['isMember']}
      onApply={(chosen) => {
        const ids = new Set(chosen.map(({ id }) => id));
        void (isSingle ? choose(ids) : timed('APPLY_MULTI_CLIENT_SELECTOR', () => choose(ids)));
      }}
    />
  );
});
