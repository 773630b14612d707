import type { Day } from '@vandrel/core/day';
import { type DialogProps, IVandrelDialogService } from '@vandrel/framework/dialogs';
import { inject } from '@vandrel/framework/injector';
import { withLazyloadBoundary } from '@vandrel/quon/view/lazyload-boundary';
import { type TimeAccount, timeAccount } from '@vandrel/time/account';
import type { WallClock } from '@vandrel/time/records';
import type { ComponentType } from 'react';

/** The arguments with which a page opens a report dialog. */
interface EmailedReportLoadArgs {
  openDialog: boolean;
  data: {
    StartDate: Day | WallClock;
    EndDate: Day | WallClock;
    /** The e-mail address that is filled in at first. */
    EmailID?: string;
    /** The company's id in the time service. */
    CAID?: string;
  };
}
export interface ReportProps extends Pick<EmailedReportLoadArgs['data'], 'StartDate' | 'EndDate'> {
  account: TimeAccount;
  address: string;
}

/**
 * Creates a component that shows nothing itself. It opens the dialog each time it is loaded with
 * `openDialog`.
 */
export const reportDialog = (name: string, view: ComponentType<DialogProps<ReportProps>>) =>
  withLazyloadBoundary<object, [EmailedReportLoadArgs?]>(() => null, {
    mapLoadToProps: (given) => {
      const { openDialog, data } = given ?? {};
      if (!openDialog || !data) return {};
      const account = timeAccount();
      // The user may have changed to another company in the meantime. The dialog then doesn't open,
      // as it would send that company's hours.
      if (data.CAID && data.CAID !== account.caid) return {};
      const dialogs = inject(IVandrelDialogService);
      for (const openedBefore of dialogs.dialogs)
        if (openedBefore.definition.name === name) openedBefore.end({ by: 'dismissal' });
      const { StartDate, EndDate, EmailID: address = '' } = data;
      dialogs.open({
        name,
        view,
        data: { account, StartDate, EndDate, address },
        width: 520,
        closeByEscape: true,
      });
      return {};
    },
    BusyComponent: () => null,
  });
