import { textMatcher } from '@vandrel/core/search-text';
import { isAppAvailable, openApp } from '@vandrel/framework/global-state';
import { QelSuggestions } from '@vandrel/framework/kit/suggestions';
import { useText } from '@vandrel/framework/locale';
import { ZrtInputContainer } from '@vandrel/zarnet/react/input-container';
import { useId, useState } from 'react';
import { pageOf, pages, type RetirementPageId } from './pages';
import type { Key } from './texts/en';

const findable = (Object.keys(pages) as RetirementPageId[]).filter(
  (id) => !pageOf(id).isOfPerson && !pageOf(id).isUnlisted,
);

/** A search field that opens any page of the plan by its name. */
export function PageFinder({ testId }: { testId: string }) {
  const text = useText<Key>();
  const inputId = useId();
  const [typed, setTyped] = useState('');
  const matches = textMatcher(typed);
  const options = findable
    .filter(isAppAvailable)
    .map((id) => ({ id, name: text(pageOf(id).label) }));
  return (
    <ZrtInputContainer>
      <QelSuggestions
        field={inputId}
        label={text('retirement.find')}
        options={options.filter(({ name }) => matches(name))}
        onChoose={({ id }) => openApp(id)}
        testId={testId}
      >
        <input
          id={inputId}
          type="search"
          autoComplete="off"
          aria-label={text('retirement.find')}
          placeholder={text('retirement.find')}
          value={typed}
          onChange={({ target }) => setTyped(target.value)}
        />
      </QelSuggestions>
    </ZrtInputContainer>
  );
}
