import './places.css';
import type { DayRange } from '@vandrel/core/day';
import { lastNameFirst } from '@vandrel/core/person-name';
import { useController } from '@vandrel/framework/controller';
import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelFilterDialog } from '@vandrel/framework/kit/filter-dialog';
import { MoreRows } from '@vandrel/framework/kit/more-rows';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { useText } from '@vandrel/framework/locale';
import type { TimeAccount } from '@vandrel/time/account';
import { dayIn, displayTime, withoutZone } from '@vandrel/time/clock';
import type { GeoPunchLocation } from '@vandrel/time/places';
import type { TimePerson, TimePreference } from '@vandrel/time/records';
import { observer } from 'mobx-react-lite';
import { memo, useMemo } from 'react';
import { PlacesMap } from './map';
import { PunchPlaces } from './punch-places';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.card.places';
const testIdPrefix = 'vandrel.app.time.timecardsummary.geocompany';
const metresOfFoot = 0.3048;

interface PlacesDialogData {
  account: TimeAccount;
  preference: TimePreference;
  period: DayRange;
  /** Defaults to all employees. */
  person?: TimePerson;
}

export const showPlaces = (data: PlacesDialogData) =>
  void openDialog(PlacesDialog, data, { width: 640 });

/** Opens the map with the places where employees have punched on the shown days. */
export const PunchPlacesButton = (data: PlacesDialogData) => (
  <QelButton
    icon="location-pin"
    text={`${textPrefix}.open`}
    autoId={`${testIdPrefix}.geocompanymodalbutton.punchlocationsbutton`}
    onClick={() => showPlaces(data)}
  />
);

const PlacesDialog = observer(function PlacesDialog({ data, hide }: DialogProps<PlacesDialogData>) {
  const dates = useDates();
  const { account, preference, period, person } = data;
  const controller = useController(() => new PunchPlaces(account, period, person));
  const { pages, filters } = controller;
  const { from, to } = filters.applied.days;
  const spots = useMemo(
    () =>
      pages.rows.flatMap((punch) =>
        // The coordinates 0 and 0 mean that the device sent no location.
        punch.Latitude && punch.Longitude
          ? [{ punch, latitude: punch.Latitude, longitude: punch.Longitude }]
          : [],
      ),
    [pages.rows],
  );
  return (
    <DialogFrame
      title={`${textPrefix}.title`}
      testId={`${testIdPrefix}.geocompanymodal`}
      // At the bottom, the button stays visible even if the list is long.
      actions={<QelButton text="qel.core.label.close" onClick={() => hide()} />}
    >
      <p>{dates.period({ startDate: from, endDate: to })}</p>
      <QelFilterDialog
        filters={filters}
        names={['status', 'days', 'punch', 'employee', 'unit', 'custom']}
      />
      {pages.isEmpty && (
        <QelEmptyStateMessage icon="no-search-results" title={`${textPrefix}.none`} />
      )}
      {pages.rows.length > 0 && (
        <>
          <PlacesMap
            account={account}
            spots={spots}
            nameOf={(group) => {
              const names = new Set(group.map(({ punch }) => nameOf(punch)));
              return [...names].slice(0, 10).join('; ');
            }}
          />
          <div className="places-list">
            <QelCardList>
              {pages.rows.map((punch, index) => (
                <PunchRow
                  key={punch.TimeSlicePreID || `unknown ${index}`}
                  punch={punch}
                  index={index}
                  preference={preference}
                />
              ))}
            </QelCardList>
          </div>
        </>
      )}
      <MoreRows pages={pages} failed={`${textPrefix}.failed`} />
    </DialogFrame>
  );
});

const nameOf = ({ LastName, FirstName }: GeoPunchLocation) => lastNameFirst(LastName, FirstName);

const PunchRow = memo(function PunchRow({
  punch,
  index,
  preference,
}: {
  punch: GeoPunchLocation;
  index: number;
  preference: TimePreference;
}) {
  const text = useText<Key>();
  const dates = useDates();
  const item = `${testIdPrefix}.geocompanymodal.punchlistitem`;
  const time = withoutZone(punch.PunchDateTime);
  return (
    <QelRow>
      <span className="places-punch">
        <strong data-testid={`${item}.punchtitle-${index}`}>{nameOf(punch)}</strong>
        <small data-testid={`${item}.punchdatetime-${index}`}>
          {text(
            `${textPrefix}.at`,
            dates.day(dayIn(time), 'shortWeekday'),
            displayTime(time, preference),
          )}
        </small>
        {punch.Address && <small>{punch.Address}</small>}
      </span>
      <span
        data-testid={`${item}.punchtitle-accuracy-${index}`}
        title={text(`${textPrefix}.accuracy`)}
      >
        {punch.Accuracy
          ? text(`${textPrefix}.within`, Math.round(punch.Accuracy / metresOfFoot))
          : '–'}
      </span>
    </QelRow>
  );
});
