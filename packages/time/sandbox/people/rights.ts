import type { User } from '@vandrel/sandbox/world';
import { capitalize } from 'es-toolkit';
import { serviceStatusCodes } from '../../src/codes/codes';
import type { AdminOperations } from '../../src/operations/admin';
import type { AccessTemplate } from '../../src/records/records';
import { type RequestContext, refuse, type TimeHandlers } from '../handlers';
import { searchMatcher } from './administrators';

/**
 * Supervisors manage the time of their employees, and nothing else. They can delete planned shifts,
 * but not the number of people needed.
 */
const ofSupervisors = {
  FeatureAccessTemplateDetails: [
    'TIMECARD',
    'TIMEOFF_REQUEST',
    'SCHEDULES_VISUALSCHEDULER',
    'SCHEDULES_ADVANCEDSCHEDULER',
  ].map((SectionType) => ({
    SectionType,
    AllowView: true,
    AllowAdd: true,
    AllowEdit: true,
    AllowDelete: SectionType === 'SCHEDULES_VISUALSCHEDULER',
    AllowAssign: false,
  })),
  FeatureAccessTemplateDetailSettings: [
    'TIME_CARD_APPROVALS',
    'APPROVE_REQUESTS',
    'DENY_REQUESTS',
  ].map((AdditionalSettingsType) => ({
    AdditionalSettingsType,
    IsEnabled: true,
  })),
};

const accessOf = ({ kind }: User): AccessTemplate => ({
  HasFullAccess: kind === 'admin' || kind === 'advisor' || kind === 'staff',
  ...(kind === 'supervisor'
    ? ofSupervisors
    : { FeatureAccessTemplateDetails: [], FeatureAccessTemplateDetailSettings: [] }),
});

type Right = 'view' | 'add' | 'edit' | 'delete' | 'assign';
export function hasRight({ user }: RequestContext, section: string, right: Right): boolean {
  const { HasFullAccess, FeatureAccessTemplateDetails } = accessOf(user);
  const sectionRights = FeatureAccessTemplateDetails.find(
    ({ SectionType }) => SectionType === section,
  );
  return HasFullAccess || sectionRights?.[`Allow${capitalize(right)}`] === true;
}
export function mustHaveRight(
  context: RequestContext,
  section: string,
  ...rights: readonly Right[]
): void {
  if (!rights.every((right) => hasRight(context, section, right)))
    refuse(serviceStatusCodes.ACCESS_DENIED);
}

export const adminHandlers: TimeHandlers<AdminOperations> = {
  'ADMIN.TIMETRACK.FAT.GET_FEATURE_ACCESS_TEMPLATE_ASSIGNMENT_DATA': (_, { user }) =>
    accessOf(user),
  'ADMIN.SUPPORT.GET_EMPLOYEES': ({ SearchText }, { user, book }, { skip = 0, top }) => {
    if (user.kind !== 'staff') refuse(serviceStatusCodes.ACCESS_DENIED);
    const people = book.people.filter(searchMatcher(SearchText));
    return {
      '@odata.count': people.length,
      value: people.slice(skip, top === undefined ? undefined : skip + top).map((person) => {
        const { guid, username } = book.userOf(person);
        const home = book.laborLevels.homeOf(person).DetailName;
        return {
          ...book.nameOf(person),
          UserGuid: guid,
          UserName: username,
          HomeOrgDisplayName: home,
        };
      }),
    };
  },
};
