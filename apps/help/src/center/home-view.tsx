import { useController } from '@vandrel/framework/controller';
import { QelFold } from '@vandrel/framework/kit/fold';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelLoad } from '@vandrel/framework/kit/load';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useId, useState } from 'react';
import { ContactCard } from '../contacts/contact-card';
import { loadSupportCard } from '../contacts/contacts';
import type { HelpCategory } from '../records/center';
import type { Key } from '../texts/en';
import { TicketsButton } from '../tickets/tickets-button';
import { loadCategories } from './categories';
import { CenterFrame } from './center-frame';
import { canChat } from './chat';
import { ChatForm } from './chat-form';
import { loadForAllCompanies } from './load-for-all-companies';
import { hasArticlesFor, newFilters } from './search-filters';
import { SearchForm } from './search-form';
import { TEST_ID_CATEGORY_CARD } from './test-ids';
import { type CategoryMap, type HomeProps, useNavigateToComponent } from './views';

export const HomeView = observer(function HomeView({ clientId, mode, categoryMap }: HomeProps) {
  const text = useText<Key>();
  const { load: categories } = useController(() =>
    loadForAllCompanies(() => loadCategories(categoryMap)),
  );
  const { load: support } = useController(() => loadOnce((company) => loadSupportCard(company)));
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
            <CategoryList clientId={clientId} mode={mode} categoryMap={map} />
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

interface CategoryListProps extends HomeProps {
  categoryMap: CategoryMap;
}

function CategoryList({ clientId, mode, categoryMap }: CategoryListProps) {
  const navigateToComponent = useNavigateToComponent();
  const shownCategories = Object.values(categoryMap).filter(
    ({ articles }) => !articles || hasArticlesFor(mode, articles),
  );
  const open = ({ id, name, articles }: HelpCategory) =>
    navigateToComponent('SearchResultsViewStandalone', {
      // Some services return categories without their articles. The topic is then searched for by
      // its name.
      ...(!articles && { initialSearchText: name ?? id }),
      clientId,
      mode,
      categoryMap,
      existingFilters: newFilters(Object.keys(categoryMap), mode, id),
    });
  return (
    <ul className="help-categories">
      {shownCategories.map((category) => (
        <li key={category.id}>
          <CategoryCard category={category} onClick={() => open(category)} />
        </li>
      ))}
    </ul>
  );
}

/**
 * Icons that are named after an application. All other names are those of the glyphs themselves.
 */
const applicationIcons = [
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
  category: HelpCategory;
  onClick(): void;
}

function CategoryCard({ category: { id, name, icon }, onClick }: CategoryCardProps) {
  return (
    <button
      type="button"
      className="zrt-container"
      data-vndlautoid={`${TEST_ID_CATEGORY_CARD}.${id}`}
      onClick={onClick}
    >
      <QelIcon name={icon && applicationIcons.includes(icon) ? `quon-g-app-glyph-${icon}` : icon} />
      {name ?? id}
    </button>
  );
}

interface ExpandCollapseProps {
  expandText: string;
  collapseText: string;
  children: ReactNode;
}

function ExpandCollapse({ expandText, collapseText, children }: ExpandCollapseProps) {
  const id = useId();
  const [isOpen, setIsOpen] = useState(true);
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
