import { useController } from '@vandrel/framework/controller';
import { type DialogProps, IVandrelDialogService } from '@vandrel/framework/dialogs';
import type { EditBase } from '@vandrel/framework/edit-form';
import { inject } from '@vandrel/framework/injector';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { dates } from '@vandrel/framework/kit/dates';
import { DayField } from '@vandrel/framework/kit/day-field';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelField } from '@vandrel/framework/kit/field';
import { FigureInput } from '@vandrel/framework/kit/figure-field';
import { QelFilterDialog } from '@vandrel/framework/kit/filter-dialog';
import { QelList } from '@vandrel/framework/kit/list';
import { useText } from '@vandrel/framework/locale';
import { dayIn, hoursInputMode, localMidnightInUtc } from '@vandrel/time/clock';
import type { ImportedAccrual } from '@vandrel/time/many-people';
import { type DetailsProps, manyAction, nameOf } from '@vandrel/time/many-people-frame';
import { partition, pick, sumBy } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { type PayType, PlainTypeField } from '../person/type-field';
import { measureTimeOffStep } from '../steps';
import type { Key as TimeOffKey } from '../texts/en';
import {
  AccrualPeople,
  type Accruals,
  AccrualsEditContext,
  filterNames,
  withTypedHours,
} from './accrual-people';
import { firstType, NoteField, readTypes } from './fields';
import { accruedHours } from './figures';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.admin.timeOff';
const testIdPrefix = 'vandrel.app.time.timeoff.importaccrualdata';

interface Options {
  types: readonly PayType[];
  people: AccrualPeople;
}

/** Adds different hours for each employee, all on one page. */
export const importAccrualsAction = manyAction<Accruals, Options>({
  title: `${textPrefix}.batch.import`,
  text: `${textPrefix}.batch.import.text`,
  doneText: `${textPrefix}.batch.import.done`,
  icon: 'quon-i-document-doclistpen-01',
  testId: testIdPrefix,
  way: ['details'],
  load: async (host) => ({ types: await readTypes(host), people: new AccrualPeople(host) }),
  initialDetails({ types, people }, { now }) {
    const type = firstType(types);
    people.chooseType(type);
    return { type, day: dayIn(now), note: '', hours: {}, people };
  },
  Fields: ImportFields,
  people: async () => [],
  chosenPeople: ({ people, hours }) => people.peopleWithHours(hours),
  detailsForPeople: ({ hours }, people) => ({
    hours: pick(
      hours,
      people.map(({ UserID }) => UserID),
    ),
  }),
  reviewLines: () => [],
  confirm: (details) =>
    inject(IVandrelDialogService).show({
      view: Confirm,
      data: details,
      width: 520,
      closeByEscape: true,
    }),
  send({ RequestID, UserIDs }, { type, day, note, hours }, _, { account }) {
    const ImportAccrualData = UserIDs.map(
      (UserID): ImportedAccrual => ({ UserID, AccrualHours: accruedHours(hours[UserID])! }),
    );
    const singleAccrual = ImportAccrualData.length === 1 ? ImportAccrualData[0] : undefined;
    const FormData = {
      PayTypeID: Number(type),
      FromDate: localMidnightInUtc(day),
      ImportAccrualData,
      Note: note.trim(),
      ...(singleAccrual && { Hours: singleAccrual.AccrualHours }),
    };
    const params = {
      RequestID,
      BatchActionType: 'IMPORT_ACCRUAL_DATA',
      FormData,
      UserIDs: singleAccrual ? [singleAccrual.UserID] : [],
    } as const;
    return measureTimeOffStep('import', (step) =>
      account.call('SUBMITIMPORTACCRUALDATAREQUESTS', params, step),
    );
  },
});

const totalOf = ({ people, hours }: Accruals) =>
  sumBy(people.peopleWithHours(hours), ({ UserID }) => accruedHours(hours[UserID])!).toFixed(2);

function ImportFields({
  edit,
  details,
  options: { types, people },
}: DetailsProps<Accruals, Options>) {
  const chooseType = (type: string) => {
    people.chooseType(type);
    edit.field('type').onChange(type);
  };
  return (
    <AccrualsEditContext value={edit}>
      <div className="days-off-batch-row">
        <PlainTypeField
          {...edit.field('type')}
          types={types}
          autoId={`${testIdPrefix}.type`}
          onChange={chooseType}
        />
        <DayField
          {...edit.field('day')}
          label={`${textPrefix}.batch.since`}
          required
          autoId={`${testIdPrefix}.day`}
        />
        <NoteField {...edit.field('note')} testId={testIdPrefix} />
      </div>
      {details.type !== '' && (
        <>
          <PeopleWithoutType details={details} />
          <SameHours edit={edit} />
          <Total details={details} />
          <People people={people} />
        </>
      )}
    </AccrualsEditContext>
  );
}

/**
 * Shows how many employees get hours, and the total. It updates when the employees of another type
 * of time off have loaded.
 */
const Total = observer(function Total({ details }: { details: Accruals }) {
  const text = useText<Key>();
  const { length } = details.people.peopleWithHours(details.hours);
  return (
    <p className="days-off-batch-total">
      {text(`${textPrefix}.batch.import.total`, length, totalOf(details))}
    </p>
  );
});

/** This is a separate component, so that the list isn't drawn again with each typed letter. */
const People = observer(function People({ people }: { people: AccrualPeople }) {
  const list = useController(() => people.list);
  return (
    <QelList
      list={list}
      label={`${textPrefix}.batch.people`}
      tools={<QelFilterDialog filters={list.filters} names={filterNames} />}
      empty={<QelEmptyStateMessage title={`${textPrefix}.batch.import.nobody`} />}
      autoId={`${testIdPrefix}.people`}
    />
  );
});

/** Warns if hours were entered for employees who don't have the chosen type of time off. */
const PeopleWithoutType = observer(function PeopleWithoutType({
  details: { people, hours },
}: {
  details: Accruals;
}) {
  const text = useText<Key>();
  if (people.list.state !== 'loaded') return null;
  const peopleWithType = people.allPeople.filter(({ UserID }) => hours[UserID]);
  const count = Object.keys(hours).length - peopleWithType.length;
  return (
    count > 0 && (
      <QelAlert
        status="WARNING"
        text={text(`${textPrefix}.batch.import.gone`, count)}
        autoId={`${testIdPrefix}.gone`}
      />
    )
  );
});

/** How many names a message lists. */
const maxNames = 3;

/**
 * Returns why the hours can't be saved. This includes errors in rows that aren't visible, and hours
 * that the user has typed for many employees but not filled in yet.
 */
function faultIn(
  { people, hours }: Accruals,
  typed: string,
  text: (key: Key, ...args: unknown[]) => string,
): string | undefined {
  if (typed.trim() !== '') {
    const isValid = accruedHours(typed, people.preference);
    return text(
      isValid ? `${textPrefix}.batch.import.fillFirst` : `${textPrefix}.batch.hoursWrong`,
    );
  }
  const peopleWithFaults = people.peopleWithFaults(hours);
  if (peopleWithFaults.length > 0) {
    const names = peopleWithFaults.slice(0, maxNames).map(nameOf).join('; ');
    return text(`${textPrefix}.batch.import.wrong`, names, peopleWithFaults.length);
  }
  const hasHours = people.peopleWithHours(hours).length > 0;
  return hasHours ? undefined : text(`${textPrefix}.batch.import.none`);
}

/** Fills the same hours into all listed rows that are empty. */
const SameHours = observer(function SameHours({ edit }: { edit: EditBase<Accruals> }) {
  const text = useText<Key>();
  const [typed, setTyped] = useState('');
  const { hours, people } = edit.value!;
  const { list } = people;
  const listedPeople = list.state === 'loaded' ? list.tickable : [];
  const [withEntry, withoutEntry] = partition(listedPeople, ({ UserID }) => Boolean(hours[UserID]));
  const fault = faultIn(edit.value!, typed, text);
  const fill = () => {
    if (!accruedHours(typed, people.preference)) return;
    edit.change({ hours: withTypedHours(hours, withoutEntry, typed) });
    setTyped('');
  };
  return (
    <div className="days-off-batch-same">
      <QelField
        name="same"
        label={`${textPrefix}.batch.import.same`}
        value={typed}
        onChange={setTyped}
        error={fault}
        autoId={`${testIdPrefix}.samehours`}
      >
        {(control) => (
          <FigureInput
            {...control}
            isWrong={fault !== undefined}
            inputMode={hoursInputMode(people.preference)}
            onKeyDown={(event) => {
              if (event.key !== 'Enter' || typed.trim() === '') return;
              event.preventDefault();
              fill();
            }}
          />
        )}
      </QelField>
      <QelButton
        text={text(`${textPrefix}.batch.import.fill`, withoutEntry.length)}
        disabled={withoutEntry.length === 0}
        autoId={`${testIdPrefix}.fill`}
        onClick={fill}
      />
      {withEntry.length > 0 && (
        <QelButton
          kind="tertiary"
          text={text(`${textPrefix}.batch.import.clear`, withEntry.length)}
          autoId={`${testIdPrefix}.clear`}
          onClick={() => edit.change({ hours: withTypedHours(hours, withEntry, '') })}
        />
      )}
    </div>
  );
});

function Confirm({ data: details, hide, cancel }: DialogProps<Accruals, true>) {
  const text = useText<Key | TimeOffKey>();
  const { people, hours, day } = details;
  const peopleWithHours = people.peopleWithHours(hours);
  return (
    <DialogFrame
      title={`${textPrefix}.batch.import.confirm`}
      autoId={`${testIdPrefix}.confirm`}
      actions={
        <>
          <QelButton kind="tertiary" text="qel.core.label.cancel" onClick={() => cancel()} />
          <QelButton
            kind="primary"
            text={`${textPrefix}.batch.import.confirm.do`}
            onClick={() => hide(true)}
          />
        </>
      }
    >
      <p>{text(`${textPrefix}.batch.import.total`, peopleWithHours.length, totalOf(details))}</p>
      <Facts>
        <Fact label={`${textPrefix}.batch.since`}>{dates.day(day)}</Fact>
      </Facts>
      <section
        className="days-off-batch-given"
        aria-label={text(`${textPrefix}.batch.import.confirm`)}
        // biome-ignore lint/a11y/noNoninteractiveTabindex: it scrolls.
        tabIndex={0}
      >
        <Facts align="end">
          {peopleWithHours.map((person) => (
            <Fact key={person.UserID} label={nameOf(person)}>
              {text(`${textPrefix}.hours`, accruedHours(hours[person.UserID])!.toFixed(2))}
            </Fact>
          ))}
        </Facts>
      </section>
    </DialogFrame>
  );
}
