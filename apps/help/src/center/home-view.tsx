import { useController } from '@vandrel/framework/controller';
import { QelFold } from '@vandrel/framework/kit/fold';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelLoad } from '@vandrel/framework/kit/load';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useId, useState } from 'react';
import { ContactCard } from '../contacts/contact-card';
import { supportCardOf } from '../contacts/contacts';
import type { Key } from '../texts/en';
import { TicketsButton } from '../tickets/tickets-button';
import { categoriesOf } from './categories';
import { CenterFrame } from './center-frame';
import { canChat } from './chat';
import { ChatForm } from './chat-form';
import { loadForAllCompanies } from './load-for-all-companies';
import { hasArticlesFor, newFilters } from './search-filters';
import { SearchForm } from './search-form';
import { TEST_ID_CATEGORY_CARD } from './test-ids';
import { type HomeProps, useNavigateToComponent } from './views';

export const HomeView = observer(function HomeView({ clientId, mode, categoryMap }: HomeProps) {
  const text = useText<Key>();
  const navigateToComponent = useNavigateToComponent();
  const { load: categories } = useController(() =>
    loadForAllCompanies(() => categoriesOf(categoryMap)),
  );
  const { load: support } = useController(() => loadOnce((company) => supportCardOf(company)));
  return (
    <CenterFrame title={text('help.title')}>
      <SearchForm clientId={clientId} mode={mode} categoryMap={categories.value} />
      {canChat() && <ChatForm />}
      <QelLoad load={categories} header="help.categoriesFailed">
        {(map) => (
          <ExpandCollapse
            expandText={text('help.topicsShow')}
            collapseText={text('help.topicsHide')}
          >
            <ul className="help-categories">
              {Object.values(map)
                // Some services return categories without their articles. The topic is then
                // searched for by its name.
                .filter(({ articles }) => !articles || hasArticlesFor(mode, articles))
                .map(({ id, name, icon, articles }) => (
                  <li key={id}>
                    <CategoryCard
                      id={id}
                      name={name}
                      icon={icon}
                      onClick={() => {
                        const existingFilters = newFilters(Object.keys(map), mode, id);
                        navigateToComponent('SearchResultsViewStandalone', {
                          ...(!articles && { initialSearchText: name ?? id }),
                          clientId,
                          mode,
                          categoryMap: map,
                          existingFilters,
                        });
                      }}
                    />
                  </li>
                ))}
            </ul>
          </ExpandCollapse>
        )}
      </QelLoad>
      {support.value && (
        <section className="help-support">
          <QelIcon name="quon-g-app-glyph-support" />
          <ContactCard contact={support.value} />
        </section>
      )}
      <TicketsButton />
    </CenterFrame>
  );
});

/**
 * Icons that are named after an application. All other names are those of the glyphs themselves.
 */
const icons = [
  'company',
  'documents',
  'help',
  'hiring',
  'payroll',
  'people',
  'reports',
  'retirement',
  'switch',
  'taxes',
  'time',
];

interface CategoryCardProps {
  id: string;
  name: string | undefined;
  icon: string | undefined;
  onClick(): void;
}

function CategoryCard({ id, name, icon, onClick }: CategoryCardProps) {
  return (
    <button
      type="button"
      className="zrt-container"
      data-vndlautoid={`${TEST_ID_CATEGORY_CARD}.${id}`}
      onClick={onClick}
    >
      <QelIcon name={icon && icons.includes(icon) ? `quon-g-app-glyph-${icon}` : icon} />
      {name ?? id}
    </button>
  );
}

interface ExpandCollapseProps {
  expandText: string;
  collapseText: string;
  open?: boolean;
  children: ReactNode;
}

function ExpandCollapse({ expandText, collapseText, open = true, children }: ExpandCollapseProps) {
  const id = useId();
  const [isOpen, setIsOpen] = useState(open);
  return (
    <section>
      <QelFold className="help-toggle" aria-controls={id} open={isOpen} onToggle={setIsOpen}>
        {isOpen ? collapseText : expandText}
      </QelFold>
      <div id={id} hidden={!isOpen}>
        {children}
      </div>
    </section>
  );
}
