import { analytics } from '@vandrel/framework/analytics';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { UserInfoHelper } from '@vandrel/framework/user';
import { clientTypeOf } from '../packages/package-service';

/** Where the job is edited. */
export interface JobPlace {
  isFromPayroll: boolean;
  payrollAreaLocation?: string;
  /** True for a new job or a copy. */
  isNew: boolean;
}

function placeOf({ isFromPayroll, payrollAreaLocation, isNew }: JobPlace) {
  if (!isFromPayroll)
    return { where: isNew ? 'ADD_JOB_DRAWER' : 'EDIT_JOB_DRAWER', inside: 'COMPANY_SETTINGS' };
  return payrollAreaLocation === 'ADD_NEW_JOB_FROM_CHECK_DRAWER'
    ? { where: 'PAYROLLENTRY_CHECKVIEW_DRAWER', inside: 'PAYROLL_CHECKVIEW_DRAWER' }
    : { where: 'PAYROLLENTRY', inside: 'PAYROLL_EDITABLE_GRID' };
}

function leaveActionOf({ isNew }: JobPlace, isSaved: boolean) {
  if (isSaved) return 'Save Changes';
  return isNew ? 'Cancel Add Job' : 'Cancel Edit Job';
}

export const jobAnalytics = analytics(
  { category: 'Company' },
  {
    load: { start: 'Load Jobs' },
    loaded: { stop: 'Load Jobs' },
    search: { action: 'Search Jobs' },
    filter: { action: 'Filter Jobs: Apply' },
    turn: { action: 'Pagination' },
    leave: (place: JobPlace, isSaved: boolean, isDuplicateJob = false) => ({
      action: leaveActionOf(place, isSaved),
      ...placeOf(place),
      isDuplicateJob,
    }),
    end: (step: 'Initiate' | 'Confirm' | 'Cancel') => ({ action: `End Job: ${step}` }),
    endSeveral(company: ClientSelectionItem) {
      const clientType = clientTypeOf(company);
      return {
        action: 'End Multiple Jobs: Initiate',
        displayId: company.displayId,
        allClients: UserInfoHelper.helper.getAllClients().length,
        clientType: clientType === 'CORE' ? 'Core' : clientType,
      };
    },
    pickFile: { action: 'Import Jobs: Pick File', chosen: 1 },
    /** `outcome` is sent as dimension 33. */
    upload: (outcome: 'Success' | 'Fail', importStatus?: string) => ({
      action: 'Import Jobs: Upload File',
      outcome,
      importStatus,
    }),
    /** `fileSize`: in megabytes. */
    viewErrors: (fileSize: number, importStatus: string) => ({
      action: 'Import Jobs: View Error Details',
      fileCount: importStatus === 'FAILED' ? 1 : 0,
      fileSize,
      importStatus,
    }),
  },
);
