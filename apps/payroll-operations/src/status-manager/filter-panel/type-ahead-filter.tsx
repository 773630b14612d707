import { useController } from '@vandrel/framework/controller';
import { FieldFrame } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import { type Page, type PageQuery, Pages } from '@vandrel/framework/pages';
import { ZrtAutocomplete } from '@vandrel/zarnet/react/autocomplete';
import { ZrtTriggerEvents } from '@vandrel/zarnet/react/trigger-events';
import { debounce } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { isSameValue } from '../criteria';
import type { ChoiceFilterId, ChoiceItem } from '../records';
import { useStatusManager } from '../status-manager-context';
import type { Key } from '../texts/en';
import { ChosenItems } from './chosen-items';
import { InfiniteScrollMenu } from './infinite-scroll-menu';

interface TypeAheadFilterProps {
  id: ChoiceFilterId;
  label: string;
  placeholder: Key;
  search(query: PageQuery): Promise<Page<ChoiceItem>>;
}

/** How long the search waits after the user has typed, in milliseconds. */
const typingPause = 200;
const shortestSearch = 2;

class TypeAhead {
  readonly found: Pages<ChoiceItem>;
  readonly find = debounce((typed: string) => void this.found.find(typed), typingPause);
  constructor(search: TypeAheadFilterProps['search']) {
    this.found = new Pages(search);
  }
  readonly type = (typed: string) => {
    this.find.cancel();
    void this.found.find('');
    if (typed.trim().length >= shortestSearch) this.find(typed.trim());
  };
  connect() {
    return [this.found.end, this.find.cancel];
  }
}

/** A filter for people or places. There are thousands, so the user searches for them by name. */
export const TypeAheadFilter = observer(function TypeAheadFilter({
  id,
  label,
  placeholder,
  search,
}: TypeAheadFilterProps) {
  const text = useText<Key>();
  const manager = useStatusManager();
  const typeAhead = useController(() => new TypeAhead(search));
  const [typed, setTyped] = useState('');
  const chosenItems = manager.criteria[id].criteria;
  const choose = (criteria: readonly ChoiceItem[]) =>
    manager.setSearchCriteria({ [id]: { criteria } });
  const changeTyped = (text: string) => {
    setTyped(text);
    typeAhead.type(text);
  };
  const add = (item: ChoiceItem) => {
    changeTyped('');
    choose([...chosenItems, item]);
  };
  const inputId = `psm-${id}`;
  return (
    <>
      <FieldFrame className="qel-field" id={inputId}>
        <ZrtAutocomplete>
          <input
            id={inputId}
            type="search"
            autoComplete="off"
            aria-label={label}
            placeholder={text(placeholder)}
            value={typed}
            onChange={({ target }) => changeTyped(target.value)}
          />
          <section slot="overlay">
            <ZrtTriggerEvents hidden for={inputId} events="click" no-focus />
            <InfiniteScrollMenu
              id={id}
              label={label}
              pages={typeAhead.found}
              selected={chosenItems}
              onApply={add}
            />
          </section>
        </ZrtAutocomplete>
      </FieldFrame>
      <ChosenItems
        id={id}
        items={chosenItems}
        onDelete={(item) =>
          choose(chosenItems.filter(({ value }) => !isSameValue(value, item.value)))
        }
      />
    </>
  );
});
