import { useController } from '@vandrel/framework/controller';
import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { EditForm } from '@vandrel/framework/edit-form';
import { useDates } from '@vandrel/framework/kit/dates';
import { EditDialog } from '@vandrel/framework/kit/edit-dialog';
import { useText } from '@vandrel/framework/locale';
import { dayIn } from '@vandrel/time/clock';
import type { PointsTrackingRecord } from '@vandrel/time/points';
import { NoteField } from '../person-records/note-field';
import { type Points, readCurrentPoints } from './points';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.card.points';

interface ExcuseDialogData {
  points: Points;
  row: PointsTrackingRecord;
}

/** Asks whether the points count, and for the reason. */
export const askToExcuse = (data: ExcuseDialogData) =>
  openDialog(ExcuseDialog, data, { width: 440 });

const noteOf = ({ Note }: PointsTrackingRecord) => ({ note: Note ?? '' });

const excuseForm = ({ data: { points, row }, hide }: DialogProps<ExcuseDialogData, true>) =>
  new EditForm({
    start: noteOf(row),
    loadCurrent: async () => {
      const current = await readCurrentPoints(points.context!, row);
      return noteOf(current ?? row);
    },
    save: async ({ note }) => {
      await points.excuse(row, { isExcused: !row.IsExcused, note: note.trim() });
      hide(true);
    },
    toast: row.IsExcused ? `${textPrefix}.unexcuseDone` : `${textPrefix}.excuseDone`,
  });

function ExcuseDialog(props: DialogProps<ExcuseDialogData, true>) {
  const text = useText<Key>();
  const dates = useDates();
  const edit = useController(() => excuseForm(props));
  const { points, row } = props.data;
  const day = dates.day(dayIn(row.ApplyToDate), 'shortWeekday');
  return (
    <EditDialog
      edit={edit}
      title={text(
        row.IsExcused ? `${textPrefix}.unexcuseTitle` : `${textPrefix}.excuseTitle`,
        row.RuleName,
        day,
      )}
      save={row.IsExcused ? `${textPrefix}.unexcuse` : `${textPrefix}.excuse`}
      autoId="points.excuse"
      onCancel={props.cancel}
    >
      {() => (
        <>
          <p>
            {row.IsExcused
              ? text(`${textPrefix}.unexcuseText`, row.ActualPoints)
              : text(`${textPrefix}.excuseText`, row.ExcusedPoints)}
          </p>
          <NoteField
            {...edit.field('note')}
            label={`${textPrefix}.note`}
            required={points.rights.isNoteRequired}
            error={`${textPrefix}.noteWrong`}
          />
        </>
      )}
    </EditDialog>
  );
}
