import { type Day, today } from '@vandrel/core/day';
import { lastNameFirst } from '@vandrel/core/person-name';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { objection } from '@vandrel/framework/errors';
import { useDates } from '@vandrel/framework/kit/dates';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelField } from '@vandrel/framework/kit/field';
import { PersonPicker, type PickedPerson } from '@vandrel/framework/kit/person-picker';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import type { NoteEmployee, NoteTag } from '../data/notes';
import { areReversed, DayRangeFields } from './day-range-fields';
import { type NoteSubject, notes } from './notes-service';
import { TagField } from './tags';
import type { Key } from './texts/en';

export interface PrintDrawerContext extends NoteSubject {
  personName: string;
}

interface PrintForm {
  people: readonly PickedPerson[];
  range: 'CURRENT_CALENDAR' | 'ALL_TIME' | 'CUSTOM_RANGE';
  from: Day;
  to: Day;
  tags: readonly NoteTag[];
}

/** The limit exists because the page's address contains the ID of each employee. */
const maxPeople = 50;

const thisYear = () => {
  const year = today().slice(0, 4);
  return { from: `${year}-01-01`, to: `${year}-12-31` };
};
const daysOf = ({ range, from, to }: PrintForm) => {
  if (range === 'ALL_TIME') return { from: '', to: '' };
  return range === 'CURRENT_CALENDAR' ? thisYear() : { from, to };
};

const createPrintForm = () => {
  const edit: EditDrawer<PrintForm, PrintDrawerContext> = new EditDrawer({
    open: ({ weid, personName }) => ({
      people: weid ? [{ id: weid, name: personName }] : [],
      range: 'CURRENT_CALENDAR',
      from: '',
      to: '',
      tags: [],
    }),
    save(form, { ssoCaid }) {
      const { people, tags } = form;
      if (people.length === 0) throw objection('notes.printed.nobody');
      if (people.length > maxPeople) throw objection('notes.printed.tooMany', maxPeople);
      const weids = people.map(({ id }) => id);
      return notes.printAll(ssoCaid, weids, { ...daysOf(form), tags });
    },
    // The choice stays in the form, so that the user can print another page.
    nextRecord: () => edit.value,
  });
  return edit;
};

const pickedPersonOf = ({
  workerId,
  employeeId,
  isCompanyContractor,
  companyName,
  familyName,
  givenName,
  middleName,
}: NoteEmployee): PickedPerson => ({
  id: workerId,
  name: (isCompanyContractor && companyName) || lastNameFirst(familyName, givenName, middleName),
  detail: `ID ${employeeId ?? 'NA'}`,
});

const option =
  'vandrel.app.humanresources.drawers.hlPrintMultipleConversationsDrawer.dateRange.option';

/** Prints the notes about several employees on one page, which opens in a new window. */
export const PrintDrawer = observer(function PrintDrawer() {
  const text = useText<Key>();
  const dates = useDates();
  const edit = useController(createPrintForm);
  const year = thisYear();
  const ranges = [
    ['CURRENT_CALENDAR', text(`${option}.currentYear`, dates.day(year.from), dates.day(year.to))],
    ['ALL_TIME', `${option}.allTime`],
    ['CUSTOM_RANGE', `${option}.custom`],
  ] as const;
  return (
    <EditDrawerFrame
      edit={edit}
      title="notes.printSeveral"
      save="notes.print"
      canSave={!edit.value || !areReversed(daysOf(edit.value))}
    >
      {(form) => (
        <div className="notes-form">
          <QelField
            {...edit.field('range')}
            label="vandrel.app.humanresources.hrLog.dateRange"
            options={ranges}
          />
          {form.range === 'CUSTOM_RANGE' && (
            <DayRangeFields value={form} onChange={(days) => edit.change(days)} />
          )}
          <TagField {...edit.field('tags')} label="notes.printed.onlyTags" />
          <fieldset className="notes-group">
            <legend>{text('notes.printed.people')}</legend>
            <PersonPicker
              {...edit.field('people')}
              multiple
              label="notes.printed.people"
              load={async () => {
                const employees = await notes.employees(edit.context!.ssoCaid);
                return employees.map(pickedPersonOf);
              }}
            />
          </fieldset>
        </div>
      )}
    </EditDrawerFrame>
  );
});
