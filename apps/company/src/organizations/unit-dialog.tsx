import './organizations.css';
import type { StructureUnit } from '@vandrel/company/structure';
import type { Day } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { EditForm } from '@vandrel/framework/edit-form';
import { objection } from '@vandrel/framework/errors';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { useDates } from '@vandrel/framework/kit/dates';
import { EditDialog } from '@vandrel/framework/kit/edit-dialog';
import { QelCheck, QelField } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { labelOf, loadStructureUnit } from './structure-units';
import type { OrgKey } from './texts/en';
import {
  formFor,
  structureChangeIn,
  structureChangeSave,
  type UnitChangeForm,
  type UnitChangeKind,
} from './unit-change';
import { ParentChoice, ParentUnitSearch } from './unit-picker';

export interface UnitChangeDialogData {
  kind: UnitChangeKind;
  /**
   * For a new unit, this is the unit above it. Missing if the new one is right below the company.
   */
  unit?: StructureUnit;
  company: ClientSelectionItem;
}

/** Opens the dialog, and resolves to the changed unit. */
export const openUnitChange = (data: UnitChangeDialogData) =>
  openDialog(ChangeDialog, data, { width: 560 });

const texts: Record<UnitChangeKind, Record<'title' | 'day' | 'save' | 'done', OrgKey>> = {
  ADD: {
    title: 'entOrg.addBelow',
    day: 'entOrg.startDate',
    save: 'entOrg.add',
    done: 'entOrg.addDone',
  },
  EDIT: {
    title: 'entOrg.editOf',
    day: 'entOrg.from',
    save: 'entOrg.saveChange',
    done: 'entOrg.editDone',
  },
  MOVE: {
    title: 'entOrg.moveOf',
    day: 'entOrg.from',
    save: 'entOrg.move',
    done: 'entOrg.moveDone',
  },
  COPY: {
    title: 'entOrg.copyOf',
    day: 'entOrg.startDate',
    save: 'entOrg.copy',
    done: 'entOrg.copyDone',
  },
  END: {
    title: 'entOrg.endOf',
    day: 'entOrg.endDate',
    save: 'entOrg.end',
    done: 'entOrg.endDone',
  },
};
const isNewUnit = (kind: UnitChangeKind) => kind === 'ADD' || kind === 'COPY';

class UnitChangeController {
  readonly edit: EditForm<UnitChangeForm>;
  /** The search for the unit above. */
  readonly search: ParentUnitSearch;

  constructor({
    data: { kind, unit, company },
    hide,
  }: DialogProps<UnitChangeDialogData, StructureUnit | undefined>) {
    const { caid } = company;
    const sending = structureChangeSave(caid, { isNewUnit: isNewUnit(kind) });
    const start = formFor(kind, unit);
    this.search = new ParentUnitSearch(company, kind === 'MOVE' ? unit!.id : undefined);
    this.edit = new EditForm<UnitChangeForm>({
      start,
      loadCurrent: async () => {
        if (kind !== 'EDIT') return undefined;
        // Loads the names as they are on that day, so that changes planned before it are kept.
        const record = await loadStructureUnit(caid, unit!.id, this.edit.value.day);
        const { unitNumber = '', unitName = '' } = record.unit;
        return { ...start, unitNumber, unitName };
      },
      save: async (form) => {
        const parentId = kind === 'MOVE' || kind === 'COPY' ? this.parentIn(form) : '';
        const changed = await sending.save(structureChangeIn(kind, { ...form, parentId }, unit));
        hide(changed);
      },
      toast: texts[kind].done,
    });
  }

  /** Returns the chosen unit, or else the first search result. */
  private parentIn({ parentId }: UnitChangeForm): string {
    const chosen = parentId || this.search.proposed?.id;
    if (!chosen) throw objection('entOrg.parentMissing');
    return chosen;
  }
}

const ChangeDialog = observer(function ChangeDialog(
  props: DialogProps<UnitChangeDialogData, StructureUnit | undefined>,
) {
  const { kind, unit, company } = props.data;
  const text = useText<OrgKey>();
  const { edit, search } = useController(() => new UnitChangeController(props));
  const { title, day, save } = texts[kind];
  return (
    <EditDialog
      edit={edit}
      title={text(title, unit ? labelOf(unit) : company.displayName)}
      save={save}
      onCancel={props.leave}
    >
      {(form) => (
        <>
          {(isNewUnit(kind) || kind === 'EDIT') && (
            <>
              <QelField
                {...edit.field('unitNumber')}
                label="entOrg.number"
                required
                error="entOrg.numberMissing"
              />
              <QelField
                {...edit.field('unitName')}
                label="entOrg.name"
                required
                error="entOrg.nameMissing"
              />
            </>
          )}
          {kind === 'MOVE' && <ParentChoice edit={edit} search={search} />}
          {kind === 'END' && <p>{text('entOrg.endText')}</p>}
          <DayField edit={edit} name="day" label={day} earliest={unit?.startDate} />
          {kind === 'ADD' && (
            <QelField {...edit.field('endDate')} label="entOrg.endDate" error="entOrg.endDateWrong">
              {(control) => <input {...control} type="date" min={form.day} />}
            </QelField>
          )}
          {kind === 'COPY' && (
            <>
              <ParentChoice edit={edit} search={search} present={unit} />
              <QelCheck {...edit.field('withChildren')} label="entOrg.withChildren" />
            </>
          )}
        </>
      )}
    </EditDialog>
  );
});

interface DayFieldProps {
  edit: EditForm<any>;
  name: string;
  label: OrgKey;
  earliest?: Day;
}
export const DayField = observer(function DayField({ edit, name, label, earliest }: DayFieldProps) {
  const text = useText<OrgKey>();
  const dates = useDates();
  return (
    <QelField
      {...edit.field(name)}
      label={label}
      required
      error={earliest ? text('entOrg.dayMissing', dates.day(earliest)) : 'entOrg.dayAny'}
    >
      {(control) => <input {...control} type="date" min={earliest} />}
    </QelField>
  );
});
