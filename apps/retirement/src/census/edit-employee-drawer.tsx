import './census.css';
import { useController } from '@vandrel/framework/controller';
import type { EditForm } from '@vandrel/framework/edit-form';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { EditFields, SaveButton } from '@vandrel/framework/kit/edit-fields';
import { QelLoad } from '@vandrel/framework/kit/load';
import { useText } from '@vandrel/framework/locale';
import { type Place, usePlace } from '@vandrel/framework/place';
import type { PersonDrawerContext } from '@vandrel/people/drawers';
import { observer } from 'mobx-react-lite';
import { useLayoutEffect, useState } from 'react';
import type { CensusEmployee } from '../shared/census-records';
import { clientIdAt } from '../shared/client';
import type { EmployeeDrawerContext } from '../shared/drawers';
import { CensusFacts } from './census-facts';
import { type CensusField, type CensusForm, formOf, missingFieldsIn } from './census-form';
import { type EmployeeWithMissingInfo, mayOnlyLook } from './census-service';
import { type CensusCard, cards, EmployeeEditor, reasonForReadOnly, rowsOf } from './edit-employee';
import { Fields } from './fields';
import { censusTestIds } from './ids';
import { RetirementFields } from './retirement-fields';
import { StaffNote } from './staff-note';
import type { Key } from './texts/en';

/** The drawer for an employee in the plan. Each card is edited separately. */
export const EditEmployeeDrawer = observer(function EditEmployeeDrawer() {
  const text = useText<Key>();
  const editor = useController(() => new EmployeeEditor());
  return (
    <DrawerFrame title="census.edit" subtitle={editor.name}>
      <QelLoad load={editor.load}>
        {(employee) => {
          const readOnlyReason = reasonForReadOnly(editor.context.company, employee);
          return (
            <div className="census">
              {readOnlyReason ? <p>{text(readOnlyReason)}</p> : <StaffNote />}
              {cards.map((card) => (
                <Card
                  key={card.id}
                  card={card}
                  editor={editor}
                  employee={employee}
                  isReadOnly={readOnlyReason !== undefined}
                />
              ))}
            </div>
          );
        }}
      </QelLoad>
    </DrawerFrame>
  );
});

interface CardProps {
  card: CensusCard;
  editor: EmployeeEditor;
  employee: EmployeeWithMissingInfo;
  isReadOnly: boolean;
}

const Card = observer(function Card({ card, editor, employee, isReadOnly }: CardProps) {
  const text = useText<Key>();
  const place = usePlace();
  const { id } = card;
  const rows = rowsOf(card, editor.context.company, employee);
  const title = text(`census.step.${id}`);
  const edit = editor.edits.get(id);
  const form = formOf(employee);
  const missing = missingFieldsIn(form, employee.missingInfo);
  const change = (
    <QelButton
      kind="tertiary"
      text="census.change"
      autoId={`${censusTestIds.CARD}.${id}.edit`}
      onClick={() => editor.edit(id)}
    >
      <span className="sr-only"> {title}</span>
    </QelButton>
  );
  return (
    <QelCard
      header={title}
      autoId={`${censusTestIds.CARD}.${id}`}
      headerActions={!edit && !isReadOnly && change}
    >
      {edit ? (
        <Editing
          id={id}
          rows={rows}
          edit={edit}
          missing={missing}
          person={personOf(place, editor.context, employee)}
          onEnd={() => editor.close(id)}
        />
      ) : (
        <CensusFacts form={form} rows={rows} missing={missing} />
      )}
    </QelCard>
  );
});

interface EditingProps extends CensusCard {
  edit: EditForm<CensusForm>;
  missing: readonly CensusField[];
  person: PersonDrawerContext | undefined;
  onEnd(): void;
}

/** Returns the employee's editor in the portal. It is only available for the selected company. */
function personOf(
  place: Place,
  { company }: EmployeeDrawerContext,
  { bisId }: CensusEmployee,
): PersonDrawerContext | undefined {
  const isHere = clientIdAt(place) === `${company.companyId}`;
  return bisId && isHere ? { ssoCaid: place.company!.caid, weid: bisId } : undefined;
}

/** Moves the focus to the first missing field, if it can be edited. */
function useFocusOnMissingField(formId: string, missing: readonly CensusField[]) {
  const [initiallyMissing] = useState<readonly string[]>(missing);
  useLayoutEffect(() => {
    const frame = requestAnimationFrame(() => {
      const form = document.getElementById(formId)!;
      const inputs = form.querySelectorAll<HTMLInputElement>('input:enabled, select:enabled');
      const missingInput = [...inputs].find(({ name }) => initiallyMissing.includes(name));
      missingInput?.focus();
    });
    return () => cancelAnimationFrame(frame);
  }, [formId, initiallyMissing]);
}

/** The form of one card. Fields that had a value when it was opened can't be emptied. */
const Editing = observer(function Editing({
  id,
  rows,
  edit,
  missing,
  person,
  onEnd,
}: EditingProps) {
  const [saved] = useState(edit.value);
  useFocusOnMissingField(edit.formId, missing);
  const isRetirement = id === 'retirement';
  const actions = (
    <>
      <QelButton
        kind="tertiary"
        text="qel.core.label.cancel"
        disabled={edit.isSending}
        autoId={censusTestIds.CANCEL}
        onClick={onEnd}
      />
      <SaveButton
        edit={edit}
        text="qel.core.label.save"
        autoId={censusTestIds.SAVE}
        disabled={mayOnlyLook()}
      />
    </>
  );
  return (
    <EditFields
      edit={edit}
      className={isRetirement ? 'census-step' : 'census-fields'}
      actions={actions}
    >
      {() =>
        isRetirement ? (
          <RetirementFields edit={edit} savedForm={saved} />
        ) : (
          <Fields edit={edit} rows={rows} savedForm={saved} person={person} />
        )
      }
    </EditFields>
  );
});
