import { yearOf } from '@vandrel/core/day';
import { useMedia } from '@vandrel/framework/device';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { useText } from '@vandrel/framework/locale';
import { QuonError } from '@vandrel/quon/react/error';
import { phoneQuery } from '@vandrel/zarnet/widths';
import type { EmployeeOverview } from '../../shared/account-records';
import type { PlanAnswer } from '../../shared/remote';
import { percentText } from '../account';
import { FigureLine, FigureLines } from '../figure-line';
import { ids } from '../ids';
import type { Key } from '../texts/en';
import { ratesOfReturnOf, type YearToDate } from './rate-of-return';

const id = ids.EMPLOYEE_DETAILS_OVERVIEW;
/** Only tells `QuonError` that something has failed. The text of an error isn't shown to users. */
const failure = new Error();

interface ReturnCardProps {
  overview: EmployeeOverview;
  errors: PlanAnswer<unknown>['errors'];
}

/** Shows the return of the account since the start of the year. */
export function RateOfReturnCard({ overview, errors }: ReturnCardProps) {
  const text = useText<Key>();
  const { own, recordkeeper, hasFailed, isUnavailable } = ratesOfReturnOf(overview, errors);
  const note = text('retirement.employeeDetailsOverview.rorNotAvailable');
  return (
    <QelCard autoId={id.CARD} header="retirement.employeeDetailsOverview.title">
      <FigureLines>
        {own ? (
          <Return
            figure={own}
            label="retirement.employeeDetailsOverview.own"
            testId={id.YTD_PREFIX}
          />
        ) : (
          <FigureLine
            label={text('retirement.employeeDetailsOverview.own')}
            note={<span data-testid={id.ROR_UNAVAILABLE_ERROR}>{note}</span>}
          />
        )}
        {recordkeeper && (
          <Return
            figure={recordkeeper}
            label="retirement.employeeDetailsOverview.recordkeeper"
            testId={id.AS_OF_PREFIX}
          />
        )}
      </FigureLines>
      <QuonError
        className={hasFailed || isUnavailable ? 'retirement-return-failure' : undefined}
        data-variant="minimal"
        data-testid={id.OTHER_ERROR}
        error={hasFailed ? failure : undefined}
      >
        {isUnavailable && (
          <FigureLines>
            <FigureLine
              label={text('retirement.employeeDetailsOverview.recordkeeper')}
              note={<span data-testid={id.DOWNTIME_ERROR}>{note}</span>}
            />
          </FigureLines>
        )}
      </QuonError>
    </QelCard>
  );
}

function Return({
  figure: { day, percent },
  label,
  testId,
}: {
  figure: YearToDate;
  label: Key;
  testId: string;
}) {
  const text = useText<Key>();
  const dates = useDates();
  const isPhone = useMedia(phoneQuery);
  const until = dates.day(day);
  const period = isPhone
    ? `${text('retirement.employeeDetailsOverview.asOf')} ${until}`
    : `${dates.day(`${yearOf(day)}-01-01`)} - ${until}`;
  return (
    <FigureLine
      label={text(label)}
      note={period}
      value={<strong data-loss={percent < 0}>{percentText(percent)}</strong>}
      id={testId}
      parts={{ label: 'title', note: 'description', value: 'value' }}
    />
  );
}
