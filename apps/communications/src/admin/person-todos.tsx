import './person-todos.css';
import { useController } from '@vandrel/framework/controller';
import { httpStatusOf } from '@vandrel/framework/errors';
import {
  appContext,
  isAppAvailable,
  openApp,
  type StateChange,
} from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelList } from '@vandrel/framework/kit/list';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { useText } from '@vandrel/framework/locale';
import { placeOf, usePlace } from '@vandrel/framework/place';
import { goBack, keepScreenState, keptScreenState, trailTo } from '@vandrel/framework/way-back';
import { loadPerson } from '@vandrel/people/client';
import { callNameOf, nameOf, type Person } from '@vandrel/people/person';
import { withLazyloadBoundary } from '@vandrel/quon/view/lazyload-boundary';
import { ZrtBreadcrumb } from '@vandrel/zarnet/react/breadcrumb';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { todoPersonOf } from '../records';
import type { Key } from '../texts/en';
import type { TodosPageContext } from './open-todos';
import { TodoLists } from './todo-lists';

interface PersonTodosProps {
  /** Missing if the page was opened by a direct link. */
  person?: Person;
  isExpanded: boolean;
  assigned?: string;
}

/**
 * The breadcrumb from the directory to the person. It restores the person's dashboard if the user
 * came from there.
 */
function Breadcrumb({ person }: { person?: Person }) {
  const text = useText<Key>();
  const place = usePlace();
  const [trail] = useState(() => trailTo(place));
  const openPerson = () =>
    trail ? goBack(trail) : openApp('TALENT_DASHBOARD_ADM', { weid: person!.key.weid });
  return (
    <ZrtBreadcrumb aria-label={text('todos.way')}>
      <ol>
        {isAppAvailable('COMPANY_DIR_ADM') && (
          <li>
            <ZrtButton
              role="link"
              data-testid={`${id}.breadcrumbs.comp-dir`}
              onClick={() => openApp('COMPANY_DIR_ADM')}
            >
              {text('todos.people')}
            </ZrtButton>
          </li>
        )}
        {person && (
          <li>
            <ZrtButton role="link" data-testid={`${id}.breadcrumbs.user`} onClick={openPerson}>
              {nameOf(person.names)}
            </ZrtButton>
          </li>
        )}
      </ol>
    </ZrtBreadcrumb>
  );
}

const NoPerson = () => (
  <>
    <QelUnifiedHeader titleKey="todos.title" breadcrumb={<Breadcrumb />} />
    <QelEmptyStateMessage
      icon="search_people"
      title="todos.nobody"
      description="todos.nobodyText"
    />
  </>
);

const id = 'vandrel.app.todos.all';
/** The test ids that both lists share. */
const partIds = { foot: `${id}.todos-container-pagination`, error: `${id}.todos-container-error` };

const Todos = observer(function Todos({
  person,
  isExpanded,
  assigned,
}: PersonTodosProps & { person: Person }) {
  const text = useText<Key>();
  const lists = useController(
    () => new TodoLists(todoPersonOf(person.key), { isExpanded, assigned }),
  );
  const { unfinished, completed, actions } = lists;
  if (lists.isForbidden) {
    return (
      <>
        <QelUnifiedHeader titleKey="todos.title" breadcrumb={<Breadcrumb person={person} />} />
        <QelEmptyStateMessage
          icon="lock-locked"
          title="todos.closed"
          description="todos.closedText"
        />
      </>
    );
  }
  const hasCompleted =
    completed.isNew || completed.unfilteredTotal > 0 || completed.state === 'failed';
  return (
    <>
      <QelUnifiedHeader
        titleKey={text('todos.of', callNameOf(person.names))}
        autoId={`${id}.header`}
        breadcrumb={<Breadcrumb person={person} />}
        actions={
          !unfinished.isNew && (
            <QelButton
              kind="primary"
              icon="cross-plus"
              text="todos.assign"
              autoId={`${id}.todo-list-add-task-button`}
              onClick={() => lists.assign()}
            />
          )
        }
      />
      <div className="todos-lists" data-testid={`${id}.view-all-todos-app`}>
        <QelCard
          autoId={`${id}.open-todos-container`}
          header={
            unfinished.unfilteredTotal > 0
              ? text('todos.count', unfinished.unfilteredTotal)
              : 'todos.title'
          }
        >
          <QelList
            list={unfinished}
            label="todos.title"
            autoId={`${id}.todos-list-open`}
            ids={{ ...partIds, row: (index) => `${id}.todo-list-item-open-${index}` }}
            onOpen={actions.show}
            empty={
              <QelEmptyStateMessage
                title="todos.none"
                description="todos.noneText"
                autoId={`${id}.todos-container-empty`}
              />
            }
          />
        </QelCard>
        {hasCompleted && (
          <QelCard
            autoId={`${id}.closed-todos-container`}
            header={
              completed.unfilteredTotal > 0
                ? text('todos.completedCount', completed.unfilteredTotal)
                : 'todos.completed'
            }
            collapsible
            open={lists.isExpanded}
            onToggle={lists.expand}
          >
            {lists.isExpanded && (
              <QelList
                list={completed}
                label="todos.completed"
                onOpen={actions.show}
                autoId={`${id}.todos-list-closed`}
                ids={{ ...partIds, row: (index) => `${id}.todo-list-item-closed-${index}` }}
              />
            )}
          </QelCard>
        )}
      </div>
    </>
  );
});

function View({ person, isExpanded, assigned }: PersonTodosProps) {
  if (!person) return <NoPerson />;
  return <Todos person={person} isExpanded={isExpanded} assigned={assigned} />;
}

async function load({ proposed }: StateChange, context: unknown): Promise<PersonTodosProps> {
  const place = placeOf(proposed.app?.id ?? '');
  const { company } = place;
  const pageContext: Partial<TodosPageContext> =
    appContext<TodosPageContext>(context) ??
    keptScreenState<TodosPageContext>('todos.person', place) ??
    {};
  const { weid, isClosedTodosListExpanded = false, assigned } = pageContext;
  if (!weid || !company) return { isExpanded: false };
  // After a reload or the browser's back button, the page is opened without a context, so the
  // person's id is stored.
  keepScreenState('todos.person', place, { weid });
  const loading = loadPerson({ ssoCaid: company.caid, clientId: company.displayId, weid });
  const person = await loading.catch((error) => {
    if (httpStatusOf(error) === 404) return undefined;
    throw error;
  });
  return { person, isExpanded: isClosedTodosListExpanded, assigned };
}

/**
 * The page with all to-dos of one person, for the administrators and supervisors who manage them.
 */
export const InAppCommAdminViewAllTodosApp = withLazyloadBoundary(View, { mapLoadToProps: load });
