import { analytics } from '@vandrel/framework/analytics';

export const importAnalytics = analytics(
  { category: 'Company', area: 'Company Details', where: 'Import Addresses' },
  {
    /** `outcome` is sent as dimension 33. */
    upload: (outcome: 'Success' | 'Fail') => ({ action: 'Import Addresses: Upload File', outcome }),
    begin: (isMapped: boolean) => ({
      action: 'Import Addresses: Start',
      label: isMapped ? 'Columns Matched' : 'Saved Mapping',
    }),
    review: (errorCount: number) => ({ action: 'Import Addresses: Review', metric16: errorCount }),
    repair: { action: 'Import Addresses: Correct Row' },
  },
);
