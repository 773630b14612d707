import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { UserCancellationError } from '@vandrel/framework/errors';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { translator } from '@vandrel/framework/locale';
import { showMessage } from '@vandrel/framework/notifications';
import { observer } from 'mobx-react-lite';
import { categoryAnalytics } from '../analytics';
import { baseNameFault } from '../data/name';
import { categoryGoneMessage, categoryInUseMessage } from '../messages';
import { drawerHeadProps } from '../parts/drawer-head';
import { NameField } from '../parts/name-field';
import { Setting, Tick } from '../sharing/setting';
import type { Key } from '../texts/en';
import {
  type CategoryWithCounts,
  type CompanyCategoryType,
  changeCategory,
  companyCategoryTypes,
  isCategoryDeleted,
  isInUse,
  newCategory,
  reloadCategories,
} from './category-changes';

const textOf = translator<Key>();

export interface CategoryDrawerContext {
  caid: string;
  /** All existing categories. The name of a category has to be unique. */
  allCategories: readonly CategoryWithCounts[];
  /** The category to edit. Missing for a new one. */
  category?: CategoryWithCounts;
}

interface Edited extends Record<CompanyCategoryType, boolean> {
  name: string;
}
const formOf = (category?: CategoryWithCounts): Edited => ({
  name: category?.displayName ?? '',
  COMPANY: category?.counts.COMPANY !== undefined,
  WORKER: category?.counts.WORKER !== undefined,
});
const typesIn = (edited: Edited) => companyCategoryTypes.filter((type) => edited[type]);

const categoryDrawer = () => {
  let creation: ReturnType<typeof newCategory>;
  return new EditDrawer<Edited, CategoryDrawerContext>({
    onLeaveQuestion: (_leave, { category }) => categoryAnalytics.asked(category !== undefined),
    onLeaveAnswer: (stays, { category }) =>
      categoryAnalytics.answered(category !== undefined, stays),
    onLeave: ({ cause }, { category }) => {
      if (cause !== 'saved') categoryAnalytics.cancel(category?.displayName, cause);
    },
    open: ({ caid, category }: CategoryDrawerContext): Edited => {
      creation = newCategory(caid);
      return formOf(category);
    },
    async loadCurrent({ caid, category }) {
      if (!category) return undefined;
      const categories = await reloadCategories(caid);
      const current = categories.find(({ id }) => id === category.id);
      return current && formOf(current);
    },
    async save(edited, { caid, category }) {
      const name = edited.name.trim();
      try {
        const input = { displayName: name, types: typesIn(edited) };
        await (category ? changeCategory(caid, category, input) : creation.save(input));
      } catch (error) {
        if (category && (await isCategoryDeleted(error, caid, category))) {
          void showMessage(categoryGoneMessage(category.displayName));
          return undefined;
        }
        if (!isInUse(error)) throw error;
        void showMessage(categoryInUseMessage(name));
        throw new UserCancellationError('The category stays as it is.');
      }
      if (name !== category?.displayName) categoryAnalytics.name(category !== undefined);
      categoryAnalytics.save(name, typesIn(edited), category !== undefined);
      return 'documents.categories.saved' satisfies Key;
    },
    toast: (savedText: Key | undefined) => savedText && textOf(savedText),
  });
};

const autoId = 'vandrel.app.docmanagement.customCategoriesDrawer.modify';
const toggles: Record<CompanyCategoryType, string> = {
  COMPANY: `${autoId}.toggleCompany`,
  WORKER: `${autoId}.togglePeople`,
};
const reasons: Record<CompanyCategoryType, string> = {
  COMPANY: `${autoId}.companyDisabledWarning`,
  WORKER: `${autoId}.peopleDisabledWarning`,
};

/** Edits one of the company's own categories: its name, and the lists that offer it. */
export const CategoryDrawer = observer(function CategoryDrawer() {
  const edit = useController(categoryDrawer);
  const { category, allCategories = [] } = edit.context ?? {};
  const faultOf = (name: string): Key | undefined => {
    const isTaken = allCategories.some(
      ({ id, displayName }) =>
        id !== category?.id && displayName.toUpperCase() === name.trim().toUpperCase(),
    );
    return isTaken ? 'documents.categories.taken' : baseNameFault(name);
  };
  const { value } = edit;
  return (
    <EditDrawerFrame
      edit={edit}
      {...drawerHeadProps(autoId, {
        title: category ? 'documents.categories.change' : 'documents.categories.add',
      })}
      canSave={value !== undefined && edit.isUnsaved && typesIn(value).length > 0}
      ids={{ save: `${autoId}.uploadButton`, cancel: `${autoId}.secondaryButton` }}
    >
      {(edited) => (
        <>
          <NameField
            {...edit.field('name')}
            fault={faultOf(edited.name)}
            autoId={`${autoId}.categoryName`}
          />
          <Setting title="documents.categories.for" required>
            {companyCategoryTypes.map((type) => (
              <Tick
                key={type}
                text={`documents.categories.${type}`}
                value={edited[type]}
                disabledReason={Boolean(category?.counts[type]) && 'documents.categories.stays'}
                autoId={toggles[type]}
                reasonAutoId={reasons[type]}
                onChange={(isOn) => {
                  edit.change({ [type]: isOn });
                  categoryAnalytics.tick(
                    type,
                    isOn,
                    category !== undefined,
                    typesIn({ ...edited, [type]: isOn }).length,
                  );
                }}
              />
            ))}
          </Setting>
        </>
      )}
    </EditDrawerFrame>
  );
});
