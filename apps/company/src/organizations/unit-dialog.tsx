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
import { labelOf, structureUnitOf } from './structure-units';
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

const words: Record<UnitChangeKind, Record<'title' | 'save' | 'done', OrgKey>> = {
  ADD: { title: 'entOrg.addBelow', save: 'entOrg.add', done: 'entOrg.addDone' },
  EDIT: { title: 'entOrg.editOf', save: 'entOrg.saveChange', done: 'entOrg.editDone' },
  MOVE: { title: 'entOrg.moveOf', save: 'entOrg.move', done: 'entOrg.moveDone' },
  COPY: { title: 'entOrg.copyOf', save: 'entOrg.copy', done: 'entOrg.copyDone' },
  END: { title: 'entOrg.endOf', save: 'entOrg.end', done: 'entOrg.endDone' },
};

class UnitChangeController {
  readonly edit: EditForm<UnitChangeForm>;
  /** The search for the unit above. */
  readonly search: ParentUnitSearch;

  constructor({
    data: { kind, unit, company },
    hide,
  }: DialogProps<UnitChangeDialogData, StructureUnit | undefined>) {
    const { caid } = company;
    const sending = structureChangeSave(caid, kind === 'ADD' || kind === 'COPY');
    const start = formFor(kind, unit);
    this.search = new ParentUnitSearch(company, kind === 'MOVE' ? unit!.id : undefined);
    this.edit = new EditForm<UnitChangeForm>({
      start,
      now: async () => {
        if (kind !== 'EDIT') return undefined;
        // Loads the names as they are on that day, so that changes planned before it are kept.
        const { unitNumber = '', unitName = '' } = (
          await structureUnitOf(caid, unit!.id, this.edit.value.day)
        ).unit;
        return { ...start, unitNumber, unitName };
      },
      save: async (form) => {
        const parentId = kind === 'MOVE' || kind === 'COPY' ? this.parentIn(form) : '';
        hide(await sending.save(structureChangeIn(kind, { ...form, parentId }, unit)));
      },
      toast: words[kind].done,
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
  const { title, save } = words[kind];
  const isNew = kind === 'ADD' || kind === 'COPY';
  return (
    <EditDialog
      edit={edit}
      title={text(title, unit ? labelOf(unit) : company.displayName)}
      save={save}
      onCancel={props.leave}
    >
      {(form) => (
        <>
          {(isNew || kind === 'EDIT') && (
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
          <DayField
            edit={edit}
            name="day"
            label={isNew ? 'entOrg.startDate' : kind === 'END' ? 'entOrg.endDate' : 'entOrg.from'}
            earliest={unit?.startDate}
          />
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
