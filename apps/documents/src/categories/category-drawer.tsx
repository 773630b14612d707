import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { UserCancellationError } from '@vandrel/framework/errors';
import { EditFrame } from '@vandrel/framework/kit/edit-frame';
import { textBy } from '@vandrel/framework/locale';
import { showMessage } from '@vandrel/framework/notifications';
import { observer } from 'mobx-react-lite';
import { categoryReports } from '../analytics';
import { baseNameFault } from '../data/name';
import { categoryInUse, categoryIsGone } from '../messages';
import { headOf } from '../parts/drawer-head';
import { NameField } from '../parts/name-field';
import { Setting, Tick } from '../sharing/setting';
import type { Key } from '../texts/en';
import { askAnew, changeCategory, type Everywhere, type Filed, filed, isGone, isInUse, newCategory } from './category-changes';

const textOf = textBy<Key>();

export interface CategoryContext {
  caid: string;
  /** All that there are: no two have one name. */
  known: readonly Everywhere[];
  /** Left out, a new one. */
  category?: Everywhere;
}

interface Edited extends Record<Filed, boolean> {
  name: string;
}
const formOf = (category?: Everywhere): Edited => ({
  name: category?.displayName ?? '',
  COMPANY: category?.counts.COMPANY !== undefined,
  WORKER: category?.counts.WORKER !== undefined,
});
const typesIn = (edited: Edited) => filed.filter((type) => edited[type]);

const categoryDrawer = () => {
  let added: ReturnType<typeof newCategory>;
  return new EditDrawer<Edited, CategoryContext>({
    onAsked: (_leave, { category }) => categoryReports.asked(category !== undefined),
    onAnswered: (stays, { category }) => categoryReports.answered(category !== undefined, stays),
    onLeft: ({ cause }, { category }) => cause !== 'saved' && categoryReports.cancel(category?.displayName, cause),
    open: ({ caid, category }: CategoryContext): Edited => {
      added = newCategory(caid);
      return formOf(category);
    },
    async now({ caid, category }) {
      const found = category && (await askAnew(caid)).find(({ id }) => id === category.id);
      return found && formOf(found);
    },
    async save(edited, { caid, category }) {
      const name = edited.name.trim();
      try {
        const input = { displayName: name, types: typesIn(edited) };
        await (category ? changeCategory(caid, category, input) : added.save(input));
      } catch (error) {
        if (category && (await isGone(error, caid, category))) {
          void showMessage(categoryIsGone(category.displayName));
          return undefined;
        }
        if (!isInUse(error)) throw error;
        void showMessage(categoryInUse(name));
        throw new UserCancellationError('The category stays as it is.');
      }
      if (name !== category?.displayName) categoryReports.name(category !== undefined);
      categoryReports.save(name, typesIn(edited), category !== undefined);
      return 'documents.categories.saved' satisfies Key;
    },
    toast: (said: Key | undefined) => said && textOf(said),
  });
};

const autoId = 'vandrel.app.docmanagement.customCategoriesDrawer.modify';
const toggles: Record<Filed, string> = { COMPANY: `${autoId}.toggleCompany`, WORKER: `${autoId}.togglePeople` };
const reasons: Record<Filed, string> = { COMPANY: `${autoId}.companyDisabledWarning`, WORKER: `${autoId}.peopleDisabledWarning` };

/** One of a company's own categories: what it is called, and which documents are filed there. */
export const CategoryDrawer = observer(function CategoryDrawer() {
  const edit = useController(categoryDrawer);
  const { category, known = [] } = edit.context ?? {};
  const faultOf = (name: string): Key | undefined => {
    const isTaken = known.some(({ id, displayName }) => id !== category?.id && displayName.toUpperCase() === name.trim().toUpperCase());
    return isTaken ? 'documents.categories.taken' : baseNameFault(name);
  };
  const { value } = edit;
  return (
    <EditFrame
      edit={edit}
      {...headOf(autoId, { title: category ? 'documents.categories.change' : 'documents.categories.add' })}
      canSave={value !== undefined && edit.isUnsaved && typesIn(value).length > 0}
      ids={{ save: `${autoId}.uploadButton`, cancel: `${autoId}.secondaryButton` }}
    >
      {(edited) => (
        <>
          <NameField {...edit.field('name')} fault={faultOf(edited.name)} autoId={`${autoId}.categoryName`} />
          <Setting title="documents.categories.for" required>
            {filed.map((type) => (
              <Tick
                key={type}
                text={`documents.categories.${type}`}
                value={edited[type]}
                closed={Boolean(category?.counts[type]) && 'documents.categories.stays'}
                autoId={toggles[type]}
                closedId={reasons[type]}
                onChange={(isOn) => {
                  edit.change({ [type]: isOn });
                  categoryReports.tick(type, isOn, category !== undefined, typesIn({ ...edited, [type]: isOn }).length);
                }}
              />
            ))}
          </Setting>
        </>
      )}
    </EditFrame>
  );
});
