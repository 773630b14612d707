import { autoIdProps } from '@vandrel/framework/auto-id';
import { logAndSwallow } from '@vandrel/framework/errors';
import { followLink } from '@vandrel/framework/follow-link';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import { withLazyloadBoundary } from '@vandrel/quon/view/lazyload-boundary';
import { timeAccount } from '@vandrel/time/account';
import type { AdminShift } from '@vandrel/time/admin-time-card';
import type { TimePreference, UserId } from '@vandrel/time/records';
import { rightsIn } from '@vandrel/time/rights';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { showDayDetails } from './day-details';
import type { EntryRecord, ExceptionRecord } from './entry-record';
import { showHistory } from './history';
import type { Key } from './texts/en';

const nothing = () => null;
const log = logAndSwallow('The dialog about a time card was not opened.');

export interface AdditionalDayDetailsArgs {
  openDialog: boolean;
  /** The day as a ready text. */
  date: string;
  /** The entries as the service sends them, or as ready texts. */
  dayDetails?: readonly (AdminShift | EntryRecord)[];
  forecastDayDetails?: readonly (AdminShift | EntryRecord)[];
  /** The exceptions of the day itself, not of its entries. */
  dayExceptions?: readonly ExceptionRecord[] | null;
}

/** Opens a dialog with all details of a day, for other time card screens. It draws nothing else. */
export const AdditionalDayDetails = withLazyloadBoundary<object, [AdditionalDayDetailsArgs]>(
  nothing,
  {
    mapLoadToProps: async (given) => {
      const {
        openDialog,
        date: title,
        dayDetails = [],
        forecastDayDetails = [],
        dayExceptions: exceptions,
      } = given;
      const [preference, access] = await Promise.all([
        timeAccount().preference(),
        timeAccount()
          .access()
          .catch(logAndSwallow('The rights of the user are not known, so pay rates are hidden.')),
      ]);
      const entries = [...dayDetails, ...forecastDayDetails];
      const showsRates = rightsIn(access ?? undefined).section('PAY_RATES').view;
      if (openDialog)
        showDayDetails({ title, entries, exceptions, preference, showsRates }).catch(log);
      return {};
    },
    BusyComponent: nothing,
  },
);

export interface TimeCardHistoryLoadArgs {
  openDialog: boolean;
  /** The title: the day and times of the entry. */
  date: string;
  userPreference: TimePreference;
  getTimeCardHistoryDataContext: {
    timeSlicePreIDs: number[];
    userID: UserId;
    timeSlicePostID: number;
  };
}

/** Opens a dialog with every change of an entry, for other time card screens. */
export const TimeCardHistoryCollapsible = withLazyloadBoundary<object, [TimeCardHistoryLoadArgs]>(
  nothing,
  {
    mapLoadToProps: (given) => {
      const {
        openDialog,
        date: title,
        userPreference: preference,
        getTimeCardHistoryDataContext: entryIds,
      } = given;
      if (openDialog)
        showHistory({ ...entryIds, title, preference, account: timeAccount() }).catch(log);
      return {};
    },
    BusyComponent: nothing,
  },
);

export interface TimeCardTileProps {
  testIdPrefix: string;
  /** The address where employees of this company fill in their time cards. */
  loginUrl: URL | string;
  /** The user's role. Administrators open the time cards of others. */
  mode?: string;
}

function LinkOut({ testIdPrefix, loginUrl, mode }: TimeCardTileProps) {
  const text = useText<Key>();
  const open = () => followLink(`${loginUrl}`);
  return (
    <section data-testid={`${testIdPrefix}.linkout`}>
      <ZrtButton role="link" {...autoIdProps(`${testIdPrefix}.linkout.link`)} onClick={open}>
        {text(`vandrel.app.time.card.${mode === 'admin' ? 'admin' : 'employee'}LinkText`)}
        <QelIcon name="link-out" />
      </ZrtButton>
    </section>
  );
}
/** The link to time cards on an external site. */
export const KytTimeCardTile = withLazyloadBoundary<TimeCardTileProps, [TimeCardTileProps]>(
  LinkOut,
  { mapLoadToProps: (given) => given },
);
