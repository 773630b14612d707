import './categories.css';
import '../parts/drawer.css';
import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { IconButton } from '@vandrel/framework/kit/icon-button';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { Load } from '@vandrel/framework/load';
import { translator, useText } from '@vandrel/framework/locale';
import { agreedToDelete, showMessage } from '@vandrel/framework/notifications';
import { observed } from '@vandrel/framework/observed';
import type { PlaceInCompany } from '@vandrel/framework/place';
import { ServerMessageService } from '@vandrel/framework/server-messages';
import { toast } from '@vandrel/framework/toasts';
import { observer } from 'mobx-react-lite';
import { categoryAnalytics } from '../analytics';
import { onDocumentChange } from '../data/changes';
import { categoryInUseMessage } from '../messages';
import { drawerHeadProps } from '../parts/drawer-head';
import type { Key } from '../texts/en';
import {
  type CategoryWithCounts,
  type CompanyCategoryType,
  companyCategoryTypes,
  isInUse,
  reloadCategories,
  removeCategory,
  typesOf,
} from './category-changes';

const textOf = translator<Key>();

export interface CategoryListDrawerContext {
  /**
   * True if the user may delete a category completely. Otherwise they can only remove it from one
   * of its lists.
   */
  userCanFullyDeleteCategories: boolean;
}

const autoId = 'vandrel.app.docmanagement.customCategoriesDrawer';
const categoryDrawerId = 'vandrel.app.docmanagement.customCategoriesDrawer.modify';

class Categories {
  readonly drawer = new DrawerBase<CategoryListDrawerContext>();
  /** Always loaded anew, as colleagues may have added categories or documents. */
  readonly allCategories = new Load(reloadCategories);
  /** The category that is being removed. */
  categoryToRemove: CategoryWithCounts | undefined = undefined;
  private caid = '';

  constructor() {
    observed(this);
  }

  connect({ id, company }: PlaceInCompany) {
    this.caid = company.caid;
    void this.drawer.register(this, { id, unload: () => categoryAnalytics.leave() });
    // The counts change whenever a document is added or moved.
    return [
      this.allCategories.start(this.caid),
      onDocumentChange('COMPANY', () => void this.allCategories.reload(), this.caid),
    ];
  }

  /** Returns why a category can't be removed, or undefined if it can. */
  whyNotRemovable(category: CategoryWithCounts, type: CompanyCategoryType): Key | undefined {
    if (category.counts[type]) return 'documents.categories.used';
    const mayDelete = this.drawer.context?.userCanFullyDeleteCategories;
    const staysInOtherList = typesOf(category).length > 1;
    return mayDelete || staysInOtherList ? undefined : 'documents.categories.noRight';
  }

  async edit(category?: CategoryWithCounts, type?: CompanyCategoryType): Promise<void> {
    const allCategories = this.allCategories.value ?? [];
    const countsOf = (list: CompanyCategoryType) => {
      const listed = allCategories.filter(({ counts }) => counts[list] !== undefined);
      return {
        all: listed.length,
        own: listed.filter(({ customCategory }) => customCategory).length,
      };
    };
    const counts = { COMPANY: countsOf('COMPANY'), WORKER: countsOf('WORKER') };
    if (category && type) categoryAnalytics.edit(category.displayName, type, counts);
    else categoryAnalytics.add(counts);
    await this.drawer.open(categoryDrawerId, { caid: this.caid, allCategories, category });
  }

  async remove(category: CategoryWithCounts, type: CompanyCategoryType): Promise<void> {
    const { displayName } = category;
    const staysInOtherList = typesOf(category).length > 1;
    const question = staysInOtherList ? 'documents.categories.take' : 'documents.categories.delete';
    const header: Key = `${question}.header`;
    const text: Key = `${question}.text`;
    if (this.categoryToRemove) return;
    const isConfirmed = await agreedToDelete({ header, text, args: displayName });
    if (!isConfirmed) return;
    this.categoryToRemove = category;
    inject(ServerMessageService).areas.clear(autoId);
    try {
      await removeCategory(this.caid, category, type);
      const doneText: Key = staysInOtherList
        ? 'documents.categories.take.done'
        : 'documents.categories.deleted';
      void toast(textOf(doneText, displayName));
    } catch (error) {
      if (isInUse(error)) void showMessage(categoryInUseMessage(displayName));
      else inject(ServerMessageService).reportFailure(autoId, error, displayName);
    } finally {
      this.categoryToRemove = undefined;
    }
  }
}

/** Shows the categories for the company's documents and for those of its employees. */
export const CategoriesDrawer = observer(function CategoriesDrawer() {
  const categories = useController(() => new Categories());
  const { allCategories } = categories;
  return (
    <DrawerFrame
      {...drawerHeadProps(autoId, {
        title: 'documents.categories.title',
        subtitle: 'documents.categories.subtitle',
      })}
      actions={
        <QelButton
          kind="primary"
          icon="cross-plus"
          text="documents.categories.add"
          disabled={allCategories.value === undefined}
          autoId={`${autoId}.uploadButton`}
          onClick={() => void categories.edit()}
        />
      }
    >
      <QelMessages id={autoId} />
      <QelLoad
        load={allCategories}
        header="documents.categories.notLoaded"
        className="documents-drawer documents-categories"
        autoId={`${autoId}.error`}
      >
        {(known) =>
          companyCategoryTypes.map((type) => (
            <Cards key={type} type={type} categories={categories} allCategories={known} />
          ))
        }
      </QelLoad>
    </DrawerFrame>
  );
});

const prefixes: Record<CompanyCategoryType, string> = {
  COMPANY: `${autoId}.company`,
  WORKER: `${autoId}.people`,
};

interface CardsProps {
  type: CompanyCategoryType;
  categories: Categories;
  allCategories: readonly CategoryWithCounts[];
}

const Cards = observer(function Cards({ type, categories, allCategories }: CardsProps) {
  const visibleCategories = allCategories.filter(
    ({ counts, isCategoryRestrictedByAccess }) =>
      counts[type] !== undefined && !isCategoryRestrictedByAccess,
  );
  return (
    <QelCard
      header={`documents.categories.${type}` satisfies Key}
      autoId={`${prefixes[type]}.card.title`}
    >
      <QelCardList>
        {visibleCategories.map((category) => (
          <Row key={category.id} type={type} categories={categories} category={category} />
        ))}
      </QelCardList>
    </QelCard>
  );
});

interface RowProps extends Omit<CardsProps, 'allCategories'> {
  category: CategoryWithCounts;
}

const Row = observer(function Row({ type, categories, category }: RowProps) {
  const text = useText<Key>();
  const { id, displayName, customCategory } = category;
  const prefix = prefixes[type];
  const reason = customCategory ? categories.whyNotRemovable(category, type) : undefined;
  return (
    <li>
      <span>
        {displayName}{' '}
        {reason && (
          <small data-vndlautoid={`${prefix}NoDeleteButton.${id}`}>
            {text(reason, category.counts[type])}
          </small>
        )}
      </span>
      {customCategory && (
        <>
          <QelStatusIndicator statusType="NEUTRAL" text="documents.categories.own" />
          <QelButton
            kind="tertiary"
            size="small"
            autoId={`${prefix}EditButton.${id}`}
            onClick={() => void categories.edit(category, type)}
          >
            {text('documents.edit')} <span className="sr-only">{displayName}</span>
          </QelButton>
          {!reason && (
            <IconButton
              icon="cross-close"
              label={text('documents.categories.remove', displayName)}
              data-vndlautoid={`${prefix}DeleteButton.${id}`}
              aria-busy={categories.categoryToRemove === category || undefined}
              onClick={() => void categories.remove(category, type)}
            />
          )}
        </>
      )}
    </li>
  );
});
