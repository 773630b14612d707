import { forUser, type Routes } from '@vandrel/sandbox/area';
import { jsonPartOf } from '@vandrel/sandbox/uploads';
import { countBy, remove } from 'es-toolkit';
import type { CategoryInfo, DocumentType } from '../src/data/records';
import { type AreaRequest, answer, notAllowed, refuse } from './asked';
import { type Category, categoryRecord, guidOf, isOffered, standardCategories } from './categories';
import { permissionsOf } from './rights';

const countsIn = ({ book }: AreaRequest): Partial<Record<string, number>> =>
  countBy(book.documents, ({ type, category }) => `${type} ${category}`);

async function infoIn({ request }: AreaRequest): Promise<Pick<Category, 'name' | 'types'>> {
  const form = await request.formData();
  const info = (await jsonPartOf(form, 'categoryInfo')) as CategoryInfo;
  const { displayName, documentCategoryTypeInfo } = info;
  const name = displayName.trim();
  if (!name || documentCategoryTypeInfo.length === 0)
    return refuse(400, 'A category needs a name and a type.');
  return {
    name,
    types: documentCategoryTypeInfo.map(({ categoryType }) => categoryType as DocumentType),
  };
}

/** Wraps a handler that changes one of the company's own categories. */
const aboutOwn =
  (handle: (asked: AreaRequest, category: Category) => unknown) => (asked: AreaRequest) => {
    if (!permissionsOf(asked.user).enabled) return notAllowed();
    const category = asked.book.categories.find((one) => guidOf(one) === asked.parameters['guid']);
    if (!category) return refuse(404, 'There is no such category.');
    return category.isCustom ? handle(asked, category) : notAllowed();
  };
const refuseAsUsed = () => refuse(400, 'There are documents in this category.');

export const categoryRoutes: Routes<'documents'> = {
  'GET /docmgmt/api/categories/company/:caid/:type': (asked) => {
    const { user, book, parameters } = asked;
    const counts = countsIn(asked);
    const offered = book.categories.filter((category) => isOffered(category, parameters['type']!));
    const records = offered.map((category) =>
      categoryRecord(category, user, (type) => counts[`${type} ${category.id}`] ?? 0),
    );
    return answer(records);
  },
  'GET /docmgmt/api/categories/standard/:type': forUser(({ user, parameters }) =>
    answer(
      standardCategories
        .filter((category) => isOffered(category, parameters['type']!))
        .map((category) => categoryRecord(category, user, () => 0)),
    ),
  ),

  'POST /docmgmt/api/categories/company/:caid': async (asked) => {
    const { user, book } = asked;
    if (!permissionsOf(user).enabled) return notAllowed();
    const info = await infoIn(asked);
    return answer([categoryRecord(book.addCategory(info), user, () => 0)]);
  },
  'PUT /docmgmt/api/categories/company/:caid/:guid': aboutOwn(async (asked, category) => {
    const info = await infoIn(asked);
    const counts = countsIn(asked);
    const isInUse = category.types.some(
      (type) => !info.types.includes(type) && counts[`${type} ${category.id}`],
    );
    if (isInUse) return refuseAsUsed();
    Object.assign(category, info);
  }),
  'DELETE /docmgmt/api/categories/company/:caid/:guid': aboutOwn(({ user, book }, category) => {
    if (!permissionsOf(user).enableFull) return notAllowed();
    if (book.documents.some((document) => document.category === category.id)) return refuseAsUsed();
    remove(book.categories, (one) => one === category);
  }),
};
