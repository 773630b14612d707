import { IconButton } from '@vandrel/framework/kit/icon-button';
import { useText } from '@vandrel/framework/locale';
import { testId } from '@vandrel/quon/test-ids';
import { observer } from 'mobx-react-lite';
import type { ClientOption } from './client-options';
import type { ClientSelector } from './client-selector';
import { ids } from './ids';
import type { Key } from './texts/en';

const id = ids.CLIENT_SELECTOR;

/** The rows of the current page. */
export const ClientSelectorRows = observer(function ClientSelectorRows({
  selector,
}: {
  selector: ClientSelector;
}) {
  const text = useText<Key>();
  return selector.pager.items.map((option) => {
    const { plan, company, ownership } = option;
    return (
      <tr
        key={testId(plan.id, `${company.companyId}`)}
        data-testid={testId(id.SELECT_OPTION, plan.id, `${company.companyId}`)}
        data-child={ownership === 'CHILD' || undefined}
        onClick={() => selector.select(option)}
      >
        {/* biome-ignore lint/a11y/useKeyWithClickEvents: a click beside the arrow opens nothing. */}
        <td onClick={(event) => event.stopPropagation()}>
          <Arrow option={option} selector={selector} />
        </td>
        <th scope="row">
          <button type="button">{company.companyName}</button>
          <small>{text('retirement.clients.planOf', plan.id)}</small>
        </th>
        <td>{company.clientPrNumber ?? '—'}</td>
        <td>{plan.id}</td>
      </tr>
    );
  });
});

function Arrow({
  option: { plan, company, ownership },
  selector,
}: {
  option: ClientOption;
  selector: ClientSelector;
}) {
  const text = useText<Key>();
  if (ownership === 'PARENT_EXPANDED')
    return (
      <IconButton
        icon="arrow-line-down"
        label={text('retirement.clients.collapse', company.companyName)}
        data-testid={id.COLLAPSE_SINGLE}
        onClick={() => selector.setIsCollapsed(plan.id, true)}
      />
    );
  if (ownership === 'PARENT_COLLAPSED')
    return (
      <IconButton
        icon="arrow-line-right"
        label={text('retirement.clients.expand', company.companyName)}
        data-testid={id.EXPAND_SINGLE}
        onClick={() => selector.setIsCollapsed(plan.id, false)}
      />
    );
  return null;
}
