import { dayIn } from '@vandrel/time/clock';
import './templates.css';
import { addDays, type Day, earliestSelectableDay, weekStart } from '@vandrel/core/day';
import { lastNameFirst } from '@vandrel/core/person-name';
import { trackOutcome } from '@vandrel/framework/analytics';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { DayField } from '@vandrel/framework/kit/day-field';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelCheck, QelField } from '@vandrel/framework/kit/field';
import { QelFigureField } from '@vandrel/framework/kit/figure-field';
import { useText } from '@vandrel/framework/locale';
import { triggerOf } from '@vandrel/time/analytics';
import { readEmployees } from '@vandrel/time/schedule-client';
import { TimeField } from '@vandrel/time/time-field';
import { observer } from 'mobx-react-lite';
import type { Template } from '../shifts/template-shift';
import { templateAnalytics as reports } from './template-analytics';
import {
  daysIn,
  entryOf,
  longestCycle,
  newTemplate,
  newTemplateSave,
  type TemplateEntry,
  templateOf,
} from './template-editing';
import { everybodyFilter, ownUserId, readCurrentTemplate, saveTemplate } from './template-records';
import type { TemplatesController } from './templates-controller';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.admin.schedule.template';

export interface TemplateDrawerContext {
  templates: TemplatesController;
  /** Missing for a new template. */
  selectedTemplate?: Template;
}
interface Edited extends TemplateEntry {
  /** The employees who can own the template. */
  owners: readonly (readonly [id: number, name: string])[];
}

function templateDrawer() {
  let idempotentSave: ReturnType<typeof newTemplateSave>;
  /** The stored template. Undefined for a new one. */
  let storedTemplate: Template | undefined;
  const edit: EditDrawer<Edited, TemplateDrawerContext> = new EditDrawer({
    open: async ({ templates, selectedTemplate }) => {
      const { account, now } = templates.host;
      idempotentSave = newTemplateSave(account, templates.list.value ?? []);
      const [id, owners] = await Promise.all([
        ownUserId(account),
        ownersFor(templates, selectedTemplate),
      ]);
      const nextMonday = addDays(weekStart(dayIn(now)), 8);
      const entry = selectedTemplate ? entryOf(selectedTemplate) : newTemplate(id, nextMonday);
      return { ...entry, owners };
    },
    loadCurrent: async ({ templates, selectedTemplate }) => {
      if (!selectedTemplate) return undefined;
      storedTemplate = await readCurrentTemplate(templates.host.account, selectedTemplate);
      return { ...entryOf(storedTemplate), owners: edit.value!.owners };
    },
    save: async (entry, { templates, selectedTemplate }) => {
      const report = (isSaved: boolean) =>
        reports[selectedTemplate ? 'save' : 'saveNew']({
          isSaved,
          name: entry.name,
          autoPublish: entry.isAutoPublish,
          overrideAutoPublish: entry.overridesTemplates,
          overrideManualPublish: entry.overridesByHand,
          privateTemplate: entry.isPrivate,
        });
      const template = templateOf(entry, storedTemplate, templates.list.value ?? []);
      let savedId: number | undefined;
      try {
        if (selectedTemplate) {
          await trackOutcome(saveTemplate(templates.host.account, template), report);
          savedId = template.ScheduleTempID;
        } else {
          const saved = await trackOutcome(idempotentSave.save(template), report);
          savedId = saved?.ScheduleTempID;
        }
      } finally {
        // Also runs after an error, because only the response may have been lost.
        void templates.reload(savedId);
      }
    },
    toast: `${textPrefix}.saved`,
    onLeaveQuestion: ({ cause }, { selectedTemplate }) =>
      reports[selectedTemplate ? 'leaveQuestionShown' : 'leaveQuestionForNewShown'](
        triggerOf(cause),
      ),
    onLeaveAnswer: (stays, { selectedTemplate }) =>
      reports[selectedTemplate ? 'leaveQuestionAnswered' : 'leaveQuestionForNewAnswered'](stays),
    onLeave: ({ cause }, { selectedTemplate }) => {
      if (cause !== 'saved') reports[selectedTemplate ? 'cancel' : 'cancelNew']();
    },
  });
  return edit;
}
const isAdding = ({ context }: EditDrawer<Edited, TemplateDrawerContext>) =>
  !context?.selectedTemplate;

/** Returns the possible owners: the user, the current owner, and all employees with schedules. */
async function ownersFor(
  { host }: TemplatesController,
  template: Template | undefined,
): Promise<Edited['owners']> {
  const { account } = host;
  const [id, employees, currentOwner] = await Promise.all([
    ownUserId(account),
    readEmployees(account, everybodyFilter),
    template &&
      account.call('ADMIN.SCHEDULE.SCHEDULETEMPLATE.GET_ASSIGNMENTS_FOR_TEMPLATE', {
        ScheduleTemplateID: template.ScheduleTempID,
      }),
  ]);
  const names = new Map<number, string>([[id, `${textPrefix}.me` satisfies Key]]);
  if (template && template.OwnerUserID !== id) {
    const { TemplateOwnerLastName, TemplateOwnerFirstName } = currentOwner ?? {};
    names.set(template.OwnerUserID, lastNameFirst(TemplateOwnerLastName, TemplateOwnerFirstName));
  }
  for (const { UserID, LastName, FirstName } of employees)
    if (!names.has(UserID)) names.set(UserID, lastNameFirst(LastName, FirstName));
  return [...names];
}

export const TemplateDrawer = observer(function TemplateDrawer() {
  const edit = useController(templateDrawer);
  return (
    <EditDrawerFrame
      edit={edit}
      title={isAdding(edit) ? `${textPrefix}.new` : `${textPrefix}.edit`}
      canSave={isAdding(edit) || edit.isUnsaved}
    >
      {(template) => <Fields edit={edit} template={template} />}
    </EditDrawerFrame>
  );
});

const Fields = observer(function Fields({
  edit,
  template,
}: {
  edit: EditDrawer<Edited, TemplateDrawerContext>;
  template: Edited;
}) {
  const text = useText<Key>();
  const { preference, now } = edit.context!.templates.host;
  const { startDate, owners } = template;
  const firstPublishingDay = latest(startDate, dayIn(now));
  return (
    <div className="time-template-form">
      <QelField
        {...edit.field('name')}
        label={`${textPrefix}.name`}
        required
        error={`${textPrefix}.nameMissing`}
      />
      <QelFigureField
        {...edit.field('days')}
        read={daysIn}
        label={`${textPrefix}.length`}
        required
        error={text(`${textPrefix}.lengthWrong`, longestCycle)}
      />
      <DayField {...edit.field('startDate')} label={`${textPrefix}.start`} required />
      <QelField {...edit.field('owner')} label={`${textPrefix}.owner`} options={owners} />
      <Option edit={edit} name="isAutoPublish" />
      {template.isAutoPublish && (
        <>
          <TimeField
            {...edit.field('publishAt')}
            label={`${textPrefix}.publishAt`}
            preference={preference}
            required
          />
          <DayField
            {...edit.field('publishUntil')}
            label={`${textPrefix}.publishUntil`}
            min={earliestSelectableDay(edit.knownRecord.latest.publishUntil, firstPublishingDay)}
          />
        </>
      )}
      <Option edit={edit} name="overridesTemplates" />
      <Option edit={edit} name="overridesByHand" />
      <Option edit={edit} name="isPrivate" />
    </div>
  );
});

const latest = (one: Day, other: Day): Day => (one > other ? one : other);

interface OptionProps {
  edit: EditDrawer<Edited, TemplateDrawerContext>;
  name: 'isAutoPublish' | 'overridesTemplates' | 'overridesByHand' | 'isPrivate';
}

const Option = observer(function Option({ edit, name }: OptionProps) {
  const text = useText<Key>();
  return (
    <div>
      <QelCheck {...edit.field(name)} label={`${textPrefix}.${name}` satisfies Key} />
      <small>{text(`${textPrefix}.${name}.hint`)}</small>
    </div>
  );
});
