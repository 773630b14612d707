import type { EditedField } from '@vandrel/framework/edit-form';
import { QelCheck, QelField } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import type { ManyPeopleEnvironment } from '@vandrel/time/many-people-frame';
import { timeOffTypesIn } from '@vandrel/time/operations';
import { longestNote, notePattern } from '@vandrel/time/timesheets';
import { ZrtCharcount } from '@vandrel/zarnet/react/charcount';
import type { PayType } from '../person/type-field';
import type { Key as TimeOffKey } from '../texts/en';

export async function readTypes({ account }: ManyPeopleEnvironment): Promise<readonly PayType[]> {
  return timeOffTypesIn(await account.call('GETALLTIMEOFFPAYTYPES', {}));
}
export const firstType = (types: readonly PayType[]): string =>
  types.length === 1 ? `${types[0]!.PayTypeID}` : '';
export const typeName = (types: readonly PayType[], type: string): string =>
  types.find(({ PayTypeID }) => PayTypeID === Number(type))?.PayTypeName ?? '';

export const NoteField = ({
  testId,
  ...field
}: EditedField<'note', string> & { testId: string }) => (
  <QelField
    {...field}
    label="vandrel.app.time.admin.tasks.yourNote"
    error="vandrel.app.time.admin.tasks.noteWrong"
    autoId={`${testId}.note`}
  >
    {(control) => (
      <>
        <input {...control} maxLength={longestNote} pattern={notePattern} />
        <ZrtCharcount slot="end" max={longestNote} />
      </>
    )}
  </QelField>
);

/**
 * A checkbox that sets the balance to the entered hours, instead of adding them. It has the same
 * label as in the review.
 */
export function AnchorField({
  testId,
  ...field
}: EditedField<'isAnchor', boolean> & { testId: string }) {
  const text = useText<TimeOffKey>();
  return (
    <div>
      <QelCheck
        {...field}
        name="anchorpoint"
        label="vandrel.app.time.admin.timeOff.batch.anchor"
        autoId={`${testId}.checkbox`}
      />
      <p className="days-off-mark" data-testid={`${testId}.description`}>
        {text('vandrel.app.time.admin.timeOff.anchor')}
      </p>
    </div>
  );
}
