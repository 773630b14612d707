import { statusCodes } from '../src/codes/codes';
import type { AdminOperations } from '../src/operations/admin';
import { isMeant } from './administrators';
import { refuse, type TimeHandlers } from './handlers';

/** They see to their people’s time, and to nothing else. */
const ofSupervisors = {
  FeatureAccessTemplateDetails: ['TIMECARD', 'TIMEOFF_REQUEST', 'SCHEDULES_VISUALSCHEDULER'].map((SectionType) => ({
    SectionType,
    AllowView: true,
    AllowAdd: true,
    AllowEdit: true,
    AllowDelete: false,
  })),
  FeatureAccessTemplateDetailSettings: [{ AdditionalSettingsType: 'TIME_CARD_APPROVALS', IsEnabled: true }],
};

export const admin: TimeHandlers<AdminOperations> = {
  'ADMIN.TIMETRACK.FAT.GET_FEATURE_ACCESS_TEMPLATE_ASSIGNMENT_DATA': (_, { user: { kind } }) => ({
    HasFullAccess: kind === 'admin' || kind === 'advisor' || kind === 'staff',
    ...(kind === 'supervisor' ? ofSupervisors : { FeatureAccessTemplateDetails: [], FeatureAccessTemplateDetailSettings: [] }),
  }),
  'ADMIN.SUPPORT.GET_EMPLOYEES': ({ SearchText }, { user, book }, { skip = 0, top }) => {
    if (user.kind !== 'staff') refuse(statusCodes.ACCESS_DENIED);
    const found = book.people.filter(isMeant(SearchText));
    return {
      '@odata.count': found.length,
      value: found.slice(skip, top === undefined ? undefined : skip + top).map((person) => {
        const { guid, username } = book.userOf(person);
        const home = book.laborLevels.homeOf(person).DetailName;
        return { ...book.nameOf(person), UserGuid: guid, UserName: username, HomeOrgDisplayName: home };
      }),
    };
  },
};
