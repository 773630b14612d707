import { useText } from '@vandrel/framework/locale';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtInputContainer } from '@vandrel/zarnet/react/input-container';
import { type FormEvent, useState } from 'react';
import type { Key } from '../texts/en';
import { TEST_ID_SEARCH_BUTTON, TEST_ID_SEARCH_INPUT } from './test-ids';
import { type HomeProps, useNavigateToComponent } from './views';

interface SearchFormProps extends HomeProps {
  initialText?: string;
}

export function SearchForm({ initialText = '', clientId, mode, categoryMap }: SearchFormProps) {
  const text = useText<Key>();
  const navigateToComponent = useNavigateToComponent();
  const [typed, setTyped] = useState(initialText);
  const isBlank = typed.trim() === '';
  const search = (event: FormEvent) => {
    event.preventDefault();
    if (!isBlank)
      navigateToComponent('SearchResultsViewStandalone', {
        initialSearchText: typed,
        clientId,
        mode,
        categoryMap,
      });
  };
  return (
    <form className="help-search" onSubmit={search}>
      <ZrtInputContainer>
        <input
          id="searchParams"
          name="searchParams"
          type="search"
          autoComplete="off"
          aria-label={text('help.searchText')}
          placeholder={text('help.searchText')}
          data-vndlautoid={TEST_ID_SEARCH_INPUT}
          value={typed}
          onChange={({ target }) => setTyped(target.value)}
        />
      </ZrtInputContainer>
      <ZrtButton
        id="searchButton"
        type="submit"
        data-variant="secondary"
        data-vndlautoid={TEST_ID_SEARCH_BUTTON}
        aria-disabled={isBlank}
      >
        {text('help.search')}
      </ZrtButton>
    </form>
  );
}
