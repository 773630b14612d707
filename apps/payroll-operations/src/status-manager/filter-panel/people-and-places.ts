import { lastNameFirst } from '@vandrel/core/person-name';
import type { Page, PageQuery } from '@vandrel/framework/pages';
import { userInfo } from '@vandrel/framework/user';
import type { ChoiceItem, Pagination } from '../records';
import { rethrowRemoteError, type StaffUserRecord, statusManagerService } from '../remote';

/** Returns for example "Doe, Jay Q." */
export const labelOf = ({
  lastName,
  firstName,
  nickname,
  middleInitial,
}: StaffUserRecord['name'] = {}) =>
  lastNameFirst(lastName, nickname || firstName, middleInitial && `${middleInitial}.`);

const pageOf = (
  page: number,
  rows: readonly ChoiceItem[],
  { totalElements, totalPages = 0 }: Pagination = {},
): Page<ChoiceItem> => ({
  rows,
  total: totalElements,
  hasMore: page + 1 < totalPages,
});

export async function searchInternalUsers({
  page,
  search: personName,
}: PageQuery): Promise<Page<ChoiceItem>> {
  const { data, metaData } = await statusManagerService
    .staff({ userGuid: userInfo().guid, personName, page })
    .catch(rethrowRemoteError('Failed to search internal users from psm remote'));
  const people = data?.internalUsers ?? [];
  return pageOf(
    page,
    people.map(({ ldapId, name }) => ({ value: ldapId, label: labelOf(name) || ldapId })),
    metaData?.pagination,
  );
}

export async function searchServiceLocations({
  page,
  search: serviceLocationName,
}: PageQuery): Promise<Page<ChoiceItem>> {
  const { data, metaData } = await statusManagerService
    .locations({ userGuid: userInfo().guid, serviceLocationName, page })
    .catch(rethrowRemoteError('Failed to search service locations from psm remote'));
  return pageOf(page, data?.serviceLocations ?? [], metaData?.pagination);
}
