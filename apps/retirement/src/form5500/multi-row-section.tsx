import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useText } from '@vandrel/framework/locale';
import { agreedTo } from '@vandrel/framework/notifications';
import { toast } from '@vandrel/framework/toasts';
import { testId } from '@vandrel/quon/test-ids';
import { observer } from 'mobx-react-lite';
import { EditButtons, EditFocusArea } from './edit-focus-area';
import { GroupingView } from './grouping-view';
import { HelpText } from './help-text';
import { form5500TestIds } from './ids';
import type { FormSection, RowDialog } from './records';
import { disableAddNewRow, mapRows } from './rows';
import type { SectionProps } from './section-view';
import { mayEdit } from './shown';
import { answerTextOf } from './summary';
import type { Key } from './texts/en';
import { useForm5500 } from './wizard';

/**
 * Asks before rows are removed. If the service has no text for the question, they are removed
 * immediately.
 */
const askToRemove = async (dialog: RowDialog | undefined, yes: Key): Promise<boolean> =>
  !dialog || agreedTo({ header: dialog.title, text: dialog.body ?? '', yes, isDestructive: true });

/** A section with repeated rows, such as one for each service provider. */
export const MultiRowSection = observer(function MultiRowSection({ section }: SectionProps) {
  const text = useText<Key>();
  const form = useForm5500();
  const { sectionId, displayName, helpText, dialogOptions } = section;
  const repeat = form.questionnaire.repeatOf(section)!;
  const place = form.answerPlaceOf(section);
  const rows = mapRows(form, repeat, place);
  const canEdit = mayEdit(form, section);
  const add = () => {
    if (form.refuseSecondEdit()) return;
    const row = form.sheet.addRow(repeat, place);
    form.openSection(`${sectionId}.${row}`);
  };
  const remove = async (
    removedRows: readonly string[],
    dialog: RowDialog | undefined,
    yes: Key,
  ) => {
    if (removedRows.length === 0 || form.isSavePending || form.refuseSecondEdit()) return;
    const isAgreed = await askToRemove(dialog, yes);
    if (!isAgreed) return;
    const isDone = await form.removeRows(section, repeat, removedRows);
    if (isDone) void toast('retirement.compliance.5500.toasts.successfullyRemoved');
  };
  return (
    <QelCard
      header={displayName}
      headerActions={
        canEdit && (
          <span className="form5500-tools">
            {rows.length > 1 && (
              <QelButton
                kind="tertiary"
                destructive
                text="form5500.removeAll"
                autoId={testId(form5500TestIds.SECTION.REMOVE_ALL, `${sectionId}`)}
                onClick={() =>
                  void remove(rows, dialogOptions?.removeAllOption, 'form5500.removeAll')
                }
              />
            )}
            <QelButton
              icon="cross-plus"
              text="form5500.addRow"
              autoId={testId(form5500TestIds.SECTION.ADD, `${sectionId}`)}
              disabled={disableAddNewRow(form, repeat, place)}
              onClick={add}
            />
          </span>
        )
      }
    >
      <div className="form5500-section">
        {helpText && <HelpText>{helpText}</HelpText>}
        {rows.length === 0 && <p>{text('form5500.noRows')}</p>}
        {rows.map((row, index) => (
          <RowView
            key={row}
            section={section}
            row={row}
            position={index + 1}
            onRemove={
              canEdit
                ? () => void remove([row], dialogOptions?.removeOption, 'form5500.removeRow')
                : undefined
            }
          />
        ))}
      </div>
    </QelCard>
  );
});

interface RowProps {
  section: FormSection;
  row: string;
  position: number;
  onRemove?(): void;
}

const RowView = observer(function RowView({ section, row, position, onRemove }: RowProps) {
  const text = useText<Key>();
  const form = useForm5500();
  const { sectionId, groupings, sectionNameFallback, noRecipientSummary } = section;
  const repeat = form.questionnaire.repeatOf(section)!;
  const place = form.answerPlaceOf(section, row);
  // The answers to the first two questions are the heading of the row.
  const [heading, subheading] = groupings[0] ? form.questionnaire.questionsOf(groupings[0]) : [];
  const name =
    (heading && answerTextOf(form, heading, place)) ||
    sectionNameFallback ||
    text('form5500.row', position);
  const isInEdit = !form.isSectionDisabled(sectionId, row);
  const isEmpty = !isInEdit && noRecipientSummary && form.sheet.isEmptyRow(repeat, place);
  return (
    <EditFocusArea editId={`${sectionId}.${row}`}>
      <section className="form5500-row" aria-label={name}>
        <header>
          <div>
            <h3>{name}</h3>
            {!isInEdit && subheading && <p>{answerTextOf(form, subheading, place)}</p>}
          </div>
          {onRemove && !isInEdit && (
            <span className="form5500-tools">
              <QelButton
                kind="tertiary"
                text="form5500.edit"
                onClick={() => form.openSection(`${sectionId}.${row}`)}
              >
                <span className="sr-only">{name}</span>
              </QelButton>
              <QelButton
                kind="tertiary"
                destructive
                text="form5500.removeRow"
                disabled={form.isSavePending}
                onClick={onRemove}
              >
                <span className="sr-only">{name}</span>
              </QelButton>
            </span>
          )}
        </header>
        {isEmpty ? (
          <p>{noRecipientSummary}</p>
        ) : (
          groupings.map((grouping) => (
            <GroupingView
              key={grouping.groupingId}
              section={section}
              grouping={grouping}
              row={row}
            />
          ))
        )}
        {isInEdit && (
          <footer className="form5500-tools">
            <EditButtons sectionId={sectionId} />
          </footer>
        )}
      </section>
    </EditFocusArea>
  );
});
