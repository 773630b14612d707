import { lastNameFirst } from '@vandrel/core/person-name';
import { onePress } from '@vandrel/framework/double-click-guard';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { KeyFigure, KeyFigures } from '@vandrel/framework/kit/key-figures';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelRowMenu } from '@vandrel/framework/kit/row-menu';
import { BackLink, QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { useText } from '@vandrel/framework/locale';
import type { AdminShift } from '@vandrel/time/admin-time-card';
import { dayIn, displayDuration } from '@vandrel/time/clock';
import { observer } from 'mobx-react-lite';
import { cardMessageAreaOf } from './card-actions';
import { isOpenFor } from './entry/card-context';
import { EntryFacts } from './entry-facts';
import { useEntryRecordMapper } from './entry-record';
import { useEntryTools } from './entry-tools';
import { NextDayActionButton } from './next-day-action';
import { type PunchTextKey, punchKinds } from './punch-names';
import type { CardStage } from './stage-controller';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.card';

/** The page of one day, on phones only. */
export const DayPage = observer(function DayPage({
  stage,
  date,
}: {
  stage: CardStage;
  date: string;
}) {
  const text = useText<Key | PunchTextKey>();
  const dates = useDates();
  const tools = useEntryTools(stage);
  const { details, preference, rights, approval } = stage;
  const recordOf = useEntryRecordMapper(preference);
  const day = details.card.value?.Days.find(({ ApplyToDate }) => dayIn(ApplyToDate) === date);
  const person = details.person!;
  const isShut = day !== undefined && !isOpenFor(day, rights);
  const entries = [
    ...(day?.TimeCardShiftDetails ?? []),
    ...(day?.TimeCardForecastedShiftDetails ?? []),
  ];
  const name = dates.day(date, 'weekday');
  /** Returns the types of both punches, such as "Clock in – Begin meal". */
  const punchTypesText = (entry: AdminShift) => {
    if (!entry.IsWorkType) return undefined;
    const typeText = (end: 'In' | 'Out') =>
      punchKinds(entry, end, day!)
        .map((kind) => text(kind))
        .join(' | ');
    return [typeText('In'), typeText('Out')].filter(Boolean).join(' – ');
  };
  return (
    <>
      <QelUnifiedHeader
        breadcrumb={
          <BackLink
            text={lastNameFirst(person.LastName, person.FirstName)}
            onClick={() => void details.closeDay()}
          />
        }
        titleKey={name}
        information={
          day?.IsTimeCardClosed
            ? text(`${textPrefix}.closed`)
            : day?.IsTimeCardLocked && text(`${textPrefix}.locked`)
        }
        actions={
          day && (
            <>
              {rights.add && rights.edit && !day.IsTimeCardClosed && (
                <QelButton
                  kind="primary"
                  text={`${textPrefix}.add`}
                  disabled={isShut}
                  onClick={() => void details.edit({ day: date })}
                />
              )}
              <NextDayActionButton day={day} tools={tools} />
              {entries.length > 0 && (
                <QelRowMenu
                  label={text(`${textPrefix}.dayMenu`, name)}
                  options={() => tools.dayMenuOptions(day)}
                />
              )}
            </>
          )
        }
      />
      <QelMessages id={cardMessageAreaOf(person)} />
      {day && entries.length === 0 && <p>{text(`${textPrefix}.day.empty`)}</p>}
      {day &&
        entries.map((entry, index) => (
          <QelCard
            key={entry.TimeSlicePostID}
            header={tools.nameOf(entry)}
            description={punchTypesText(entry)}
          >
            <EntryFacts
              entry={recordOf(entry)}
              preference={preference}
              index={index}
              showsRates={rights.canSeePayRates}
            />
            <div className="card-day-actions">
              {tools.canEdit(day, entry) && (
                <QelButton
                  text={`${textPrefix}.edit`}
                  onClick={() =>
                    tools.edit(day, entry, entry.HasMissingPunchShiftOutType ? 'out' : 'in')
                  }
                />
              )}
              {approval.approver.canApproveTime &&
                !day.IsTimeCardClosed &&
                !entry.IsForecastedEntry && (
                  <QelButton
                    text={
                      `${textPrefix}.menu.${entry.IsApproved ? 'unapprove' : 'approve'}` satisfies Key
                    }
                    loading={approval.togglingEntry.isRunningFor(stage.context, day, entry)}
                    waiting={approval.togglingEntry.isRunning}
                    onClick={onePress(() => approval.togglingEntry.run(stage.context, day, entry))}
                  />
                )}
              {!entry.IsForecastedEntry && !entry.IsPremiumType && (
                <QelRowMenu
                  label={text(`${textPrefix}.entryMenu`, tools.nameOf(entry))}
                  options={() => tools.entryMenuOptions(day, entry)}
                />
              )}
            </div>
          </QelCard>
        ))}
      {day && entries.length > 0 && (
        <KeyFigures>
          <KeyFigure label={`${textPrefix}.paidHours`}>
            {displayDuration(day.PaidSecs, preference)}
          </KeyFigure>
        </KeyFigures>
      )}
    </>
  );
});
