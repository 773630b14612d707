import './templates.css';
import { standardFormatName } from '@vandrel/core/person-name';
import { textMatcher } from '@vandrel/core/search-text';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { PersonPicker } from '@vandrel/framework/kit/person-picker';
import { joinNames, useText } from '@vandrel/framework/locale';
import { union, xor } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { type FormEvent, useEffect } from 'react';
import type { Template } from '../shifts/template-shift';
import { templateAnalytics as reports } from './template-analytics';
import { type AssignableEmployee, readAssignableEmployees } from './template-records';
import type { TemplatesController } from './templates-controller';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.admin.schedule.template';

export interface AssignDrawerContext {
  templates: TemplatesController;
  selectedTemplate: Template;
}
interface Assigning {
  everybody: readonly AssignableEmployee[];
  people: readonly AssignableEmployee[];
  /** All employees whom the user has selected or cleared, even if they changed it back. */
  touched: readonly AssignableEmployee[];
  /** The search text. It is an object, so that it doesn't count as an unsaved change. */
  search: { text: string };
}

const matchingPeople = ({ everybody, search }: Assigning): readonly AssignableEmployee[] => {
  const isMatching = textMatcher(search.text);
  return everybody.filter(({ name, detail }) => isMatching(`${name} ${detail}`));
};
/** The search and its number of results, for analytics. */
const searchReportOf = (value: Assigning) => ({
  filter: value.search.text,
  found: matchingPeople(value).length,
  all: value.everybody.length,
});

function assignDrawer() {
  const edit = new EditDrawer<Assigning, AssignDrawerContext>({
    open: async ({ templates, selectedTemplate }): Promise<Assigning> => {
      const everybody = await readAssignableEmployees(
        templates.host.account,
        templates.list.value ?? [],
      );
      const people = everybody.filter(
        ({ templateId }) => templateId === selectedTemplate.ScheduleTempID,
      );
      return { everybody, people, touched: [], search: { text: '' } };
    },
    save: async (value, { templates, selectedTemplate: { ScheduleTempID: scheduleTempID } }) => {
      const { people, touched } = value;
      const isChosen = (one: AssignableEmployee): boolean => people.some(({ id }) => id === one.id);
      const isAssigned = ({ templateId }: AssignableEmployee) => templateId === scheduleTempID;
      reports.savePeople(searchReportOf(value), touched.filter(isChosen).length);
      const { account } = templates.host;
      const scheduleTemplateAssignments = touched.map((one) => ({
        userID: one.employee.UserID,
        isEmpAssignedToCurrentTemplate: isChosen(one),
        scheduleTempID,
      }));
      const send = () =>
        account.call('ADMIN.SCHEDULE.SCHEDULETEMPLATE.ADD_SCHEDULE_TEMPLATE_ASSIGNMENT', {
          scheduleTemplateAssignments,
        });
      // If the response was lost, checks whether the change was saved. Otherwise the affected
      // employees might never be notified.
      const isSaved = async () => {
        const storedEmployees = await readAssignableEmployees(account, []);
        return touched.every((one) => {
          const isAsChosen = (other: AssignableEmployee) =>
            other.id === one.id && isAssigned(other) === isChosen(one);
          return storedEmployees.some(isAsChosen);
        });
      };
      try {
        await new IdempotentRequest().send(send, isSaved);
      } finally {
        // Also runs after an error, because only the response may have been lost.
        void templates.assignableEmployees.reload();
      }
      const added = touched.filter((one) => isChosen(one) && !isAssigned(one));
      const removed = touched.filter((one) => !isChosen(one) && isAssigned(one));
      templates.changedAssignments.addChanges({
        added: added.map(({ employee }) => employee.UserID),
        removed: removed.map(({ employee }) => employee.UserID),
      });
    },
    toast: `${textPrefix}.assign.saved`,
    onLeave: ({ cause }) => {
      if (cause !== 'saved' && edit.value) reports.cancelPeople(searchReportOf(edit.value));
    },
  });
  return edit;
}

/** Chooses the employees who work according to a template. */
export const AssignDrawer = observer(function AssignDrawer() {
  const edit = useController(assignDrawer);
  const { selectedTemplate } = edit.context ?? {};
  return (
    <EditDrawerFrame
      edit={edit}
      title={`${textPrefix}.assign`}
      subtitle={selectedTemplate?.ScheduleTempName}
      save={`${textPrefix}.assign.apply`}
      canSave={(edit.value?.touched.length ?? 0) > 0}
    >
      {(value) => <People edit={edit} value={value} />}
    </EditDrawerFrame>
  );
});

const People = observer(function People({
  edit,
  value,
}: {
  edit: ReturnType<typeof assignDrawer>;
  value: Assigning;
}) {
  const text = useText<Key>();
  const { people, touched, everybody, search } = value;
  const { ScheduleTempID } = edit.context!.selectedTemplate;
  const hasOtherTemplate = ({ templateId }: AssignableEmployee) =>
    templateId !== undefined && templateId !== ScheduleTempID;
  const reassigned = touched.filter((one) => people.includes(one) && hasOtherTemplate(one));
  const warning = reassignmentWarning(reassigned, text);
  useEffect(() => {
    if (warning) reports.overlapShown(warning);
  }, [warning]);
  const change = (newPeople: readonly AssignableEmployee[]) => {
    const changed = xor(people, newPeople);
    edit.change({ people: newPeople, touched: union(touched, changed) });
  };
  const updateSearch = ({ target }: FormEvent) => {
    const field = target as HTMLInputElement;
    if (field.type !== 'search') return;
    if (field.value === '' && search.text !== '')
      reports.searchPeople(search.text, matchingPeople(value).length);
    search.text = field.value;
  };
  return (
    <div className="time-template-form" onInput={updateSearch}>
      {warning && <QelAlert className="time-template-warning" status="WARNING" text={warning} />}
      <PersonPicker
        multiple
        label={`${textPrefix}.assign`}
        value={people}
        load={async () => everybody}
        empty={<QelEmptyStateMessage title={`${textPrefix}.assign.nobody`} />}
        onChange={change}
      />
    </div>
  );
});

type TranslateText = (key: Key, ...args: unknown[]) => string;

/** Returns an empty text if there is nobody. */
function reassignmentWarning(people: readonly AssignableEmployee[], text: TranslateText): string {
  if (people.length === 0) return '';
  const names = namesOf(people, text);
  return text(`${textPrefix}.assign.elsewhere${people.length > 1 ? 'Many' : ''}`, names);
}

const maxNames = 3;

/** Returns text such as "Ana Ruiz, Ben Ortiz, Carl Stone, and 2 others". */
function namesOf(people: readonly AssignableEmployee[], text: TranslateText): string {
  const names = people
    .map(({ employee: { FirstName, LastName } }) => standardFormatName(FirstName, LastName))
    .sort();
  const others = names.length - maxNames;
  if (others <= 0) return joinNames(names);
  const othersText = text(`${textPrefix}.assign.other${others > 1 ? 's' : ''}`, others);
  return joinNames([...names.slice(0, maxNames), othersText]);
}
