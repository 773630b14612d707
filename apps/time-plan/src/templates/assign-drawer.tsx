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
import { listed, useText } from '@vandrel/framework/locale';
import { xor } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { type FormEvent, useEffect } from 'react';
import type { Template } from '../shifts/template-shift';
import { templateAnalytics as reports } from './template-analytics';
import { type Follower, readFollowers } from './template-records';
import type { TemplatesController } from './templates-controller';
import type { Key } from './texts/en';

const idPrefix = 'vandrel.app.time.admin.schedule.template';

export interface AssignDrawerContext {
  templates: TemplatesController;
  selectedTemplate: Template;
}
interface Assigning {
  everybody: readonly Follower[];
  people: readonly Follower[];
  /** All employees whom the user has selected or cleared, even if they changed it back. */
  touched: readonly Follower[];
  /** The search text. It is an object, so that it doesn't count as an unsaved change. */
  search: { text: string };
}

const found = ({ everybody, search }: Assigning): readonly Follower[] => {
  const isFound = textMatcher(search.text);
  return everybody.filter(({ name, detail }) => isFound(`${name} ${detail}`));
};
const shownIn = (value: Assigning) => ({
  filter: value.search.text,
  found: found(value).length,
  all: value.everybody.length,
});

function assigning() {
  const edit = new EditDrawer<Assigning, AssignDrawerContext>({
    open: async ({ templates, selectedTemplate }): Promise<Assigning> => {
      const everybody = await readFollowers(templates.host.account, templates.list.value ?? []);
      const people = everybody.filter(
        ({ templateId }) => templateId === selectedTemplate.ScheduleTempID,
      );
      return { everybody, people, touched: [], search: { text: '' } };
    },
    save: async (value, { templates, selectedTemplate: { ScheduleTempID: scheduleTempID } }) => {
      const { people, touched } = value;
      const isIn = (one: Follower): boolean => people.some(({ id }) => id === one.id);
      const follows = ({ templateId }: Follower) => templateId === scheduleTempID;
      reports.savePeople(shownIn(value), touched.filter(isIn).length);
      const { account } = templates.host;
      const scheduleTemplateAssignments = touched.map((one) => ({
        userID: one.employee.UserID,
        isEmpAssignedToCurrentTemplate: isIn(one),
        scheduleTempID,
      }));
      try {
        await new IdempotentRequest().send(
          () =>
            account.call('ADMIN.SCHEDULE.SCHEDULETEMPLATE.ADD_SCHEDULE_TEMPLATE_ASSIGNMENT', {
              scheduleTemplateAssignments,
            }),
          // If the response was lost, checks whether the change was saved. Otherwise the affected
          // employees might never be notified.
          async () => {
            const now = await readFollowers(account, []);
            return touched.every((one) =>
              now.some(
                ({ id, templateId }) =>
                  id === one.id && (templateId === scheduleTempID) === isIn(one),
              ),
            );
          },
        );
      } finally {
        // Also runs after an error, because only the response may have been lost.
        void templates.followers.again();
      }
      const idsOf = (some: readonly Follower[]) => some.map(({ employee }) => employee.UserID);
      templates.changedFollowers.addChanges({
        added: idsOf(touched.filter((one) => isIn(one) && !follows(one))),
        removed: idsOf(touched.filter((one) => !isIn(one) && follows(one))),
      });
    },
    toast: `${idPrefix}.assign.saved`,
    onLeft: ({ cause }) => {
      if (cause !== 'saved' && edit.value) reports.cancelPeople(shownIn(edit.value));
    },
  });
  return edit;
}

/** Chooses the employees who work according to a template. */
export const AssignDrawer = observer(function AssignDrawer() {
  const edit = useController(assigning);
  const { selectedTemplate } = edit.context ?? {};
  return (
    <EditDrawerFrame
      edit={edit}
      title={`${idPrefix}.assign`}
      subtitle={selectedTemplate?.ScheduleTempName}
      save={`${idPrefix}.assign.apply`}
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
  edit: ReturnType<typeof assigning>;
  value: Assigning;
}) {
  const text = useText<Key>();
  const { people, touched, everybody, search } = value;
  const { ScheduleTempID } = edit.context!.selectedTemplate;
  const elsewhere = touched.filter(
    (one) =>
      people.includes(one) && one.templateId !== undefined && one.templateId !== ScheduleTempID,
  );
  const warning =
    elsewhere.length > 0
      ? text(
          `${idPrefix}.assign.elsewhere${elsewhere.length > 1 ? 'Many' : ''}`,
          namesOf(elsewhere, text),
        )
      : '';
  useEffect(() => {
    if (warning) reports.showOverlap(warning);
  }, [warning]);
  const change = (now: readonly Follower[]) =>
    edit.change({ people: now, touched: [...new Set([...touched, ...xor(people, now)])] });
  const look = ({ target }: FormEvent) => {
    const field = target as HTMLInputElement;
    if (field.type !== 'search') return;
    if (field.value === '' && search.text !== '')
      reports.searchPeople(search.text, found(value).length);
    search.text = field.value;
  };
  return (
    <div className="time-template-form" onInput={look}>
      {warning && <QelAlert className="time-template-warning" status="WARNING" text={warning} />}
      <PersonPicker
        multiple
        label={`${idPrefix}.assign`}
        value={people}
        load={async () => everybody}
        empty={<QelEmptyStateMessage title={`${idPrefix}.assign.nobody`} />}
        onChange={change}
      />
    </div>
  );
});

const most = 3;

/** Returns text such as "Ana Ruiz, Ben Ortiz, Carl Stone, and 2 others". */
function namesOf(
  people: readonly Follower[],
  text: (key: Key, ...args: unknown[]) => string,
): string {
  const names = people
    .map(({ employee: { FirstName, LastName } }) => standardFormatName(FirstName, LastName))
    .sort();
  const others = names.length - most;
  const shown =
    others > 0
      ? [...names.slice(0, most), text(`${idPrefix}.assign.other${others > 1 ? 's' : ''}`, others)]
      : names;
  return listed(shown);
}
