import type { Day } from '@vandrel/core/day';
import { type DialogProps, IVandrelDialogService } from '@vandrel/framework/dialogs';
import { inject } from '@vandrel/framework/injector';
import { withLazyloadBoundary } from '@vandrel/quon/view/lazyload-boundary';
import { type TimeAccount, timeAccount } from '@vandrel/time/account';
import type { WallClock } from '@vandrel/time/records';
import { type ComponentType, Fragment } from 'react';

/** With what a page asks for a report of its days. */
interface EmailedReportLoadArgs {
  openDialog: boolean;
  data: {
    StartDate: Day | WallClock;
    EndDate: Day | WallClock;
    /** Whose address it goes to at first. */
    EmailID?: string;
    /** By which time knows the company. */
    CAID?: string;
  };
}
export interface ReportProps extends Pick<EmailedReportLoadArgs['data'], 'StartDate' | 'EndDate'> {
  account: TimeAccount;
  address: string;
}

/** A piece of a page that shows nothing but its dialog, each time that it is loaded to do so. */
export const reportDialog = (name: string, view: ComponentType<DialogProps<ReportProps>>) =>
  withLazyloadBoundary<object, [EmailedReportLoadArgs?]>(
    () => null,
    Fragment,
    (given) => {
      const { openDialog, data } = given ?? {};
      const account = timeAccount();
      // The user may have gone on to another company: its hours were not asked for.
      if (!openDialog || !data || (data.CAID && data.CAID !== account.caid)) return {};
      const dialogs = inject(IVandrelDialogService);
      for (const former of dialogs.dialogs) if (former.definition.name === name) former.end({ by: 'dismissal' });
      const { StartDate, EndDate, EmailID: address = '' } = data;
      dialogs.open({ name, view, data: { account, StartDate, EndDate, address }, width: 520, closeByEscape: true });
      return {};
    },
    { BusyComponent: () => null },
  );
