import './lists.css';
import { type FilterEvent, QelFilterDialog } from '@vandrel/framework/kit/filter-dialog';
import { QelList } from '@vandrel/framework/kit/list';
import { QelReusableError } from '@vandrel/framework/kit/reusable-error';
import type { List } from '@vandrel/framework/list';
import { useText } from '@vandrel/framework/locale';
import { countText } from '@vandrel/framework/money';
import { useNarrow } from '@vandrel/framework/narrow';
import { isEqual } from 'es-toolkit';
import { reaction } from 'mobx';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useLayoutEffect, useMemo, useRef } from 'react';
import { type DocumentActions, openLinkedDocument } from '../actions/document-actions';
import { isLink } from '../actions/links';
import { documentsAnalytics } from '../analytics';
import { figuresOf, listDescriptionOf } from '../data/list-figures';
import type { DocumentRecord } from '../data/records';
import { useDocumentsStage } from '../stage/stage';
import { BatchActions, UnfinishedTask } from './batch-actions';
import { ListContext, type ListContextValue, NarrowDocumentRow } from './cells';

interface DocumentListProps extends Pick<ListContextValue, 'mayRead' | 'menuOptionsOf'> {
  list: List<any, any>;
  actions: DocumentActions;
  /** A text key that says what the list shows. */
  label: string;
  /** The message area for errors when the categories are loaded. */
  messageArea: string;
  empty: ReactNode;
  mayChange?: boolean;
  mayDelete?: boolean;
  /** True if the user may move several documents at once. If missing, `mayChange` applies. */
  mayMove?: boolean;
  /** True if the user may delete several documents at once. If missing, `mayDelete` applies. */
  mayDeleteMany?: boolean;
  /** Opens a document in places that have no document viewer. */
  onOpen?(row: any): unknown;
}

export const DocumentList = observer(function DocumentList(props: DocumentListProps) {
  const {
    list,
    actions,
    label,
    messageArea,
    empty,
    mayChange,
    mayDelete,
    mayRead,
    menuOptionsOf,
    onOpen,
  } = props;
  const { mayMove = mayChange, mayDeleteMany = mayDelete } = props;
  const { view } = actions.shelf;
  const openDocument = useOpen(view, list);
  const open = onOpen ?? openDocument;
  const reportFilterEvent = useMemo(() => filterReporter(list, view), [list, view]);
  useLayoutEffect(() => reportUse(list, view), [list, view]);
  const stage = useDocumentsStage();
  useLayoutEffect(() => stage?.setFigures(() => figuresOf(list)), [stage, list]);
  const containerRef = useRef<HTMLDivElement>(null);
  const isNarrow = useNarrow(containerRef);
  /**
   * On phones it is easy to miss a check box. So when a row is selected, a tap anywhere on another
   * row selects that one, too.
   */
  const openOrSelect = (row: DocumentRecord) =>
    isNarrow && list.selected.length > 0 ? list.tick([row], !list.isTicked(row)) : open(row);
  const autoId = `docmanagement.${view.toLowerCase()}`;
  const headIdOf = (column: string) => `${autoId}.col.${Object.keys(list.columns).indexOf(column)}`;
  return (
    <ListContext value={{ list, actions, mayChange, mayDelete, mayRead, menuOptionsOf }}>
      <div ref={containerRef} className="documents-shelf">
        <UnfinishedTask actions={actions} />
        <QelReusableError id={messageArea} onRetry={() => list.reload()} />
        <QelList
          list={list}
          label={label}
          className="documents-list"
          autoId={autoId}
          ids={{
            head: headIdOf,
            headPart: (column, part) =>
              `${headIdOf(column)}.${part === 'Title' ? 'sortClick' : 'sortArrow'}`,
          }}
          onOpen={openOrSelect}
          empty={empty}
          narrowRow={(row) => <NarrowDocumentRow row={row} />}
          actions={
            <BatchActions
              actions={actions}
              selectedDocuments={list.selected}
              mayMove={mayMove}
              mayDelete={mayDeleteMany}
            />
          }
          tools={
            <>
              <QelFilterDialog
                filters={list.filters}
                names={Object.keys(list.filters.table)}
                onUse={reportFilterEvent}
                ids={{
                  button: `${autoId}.flyout.options`,
                  filter: (name) => `${autoId}.flyout.options.${name.toLowerCase()}`,
                }}
              />
              <ListDescription list={list} autoId={`${autoId}.tableHeader`} />
            </>
          }
        />
      </div>
    </ListContext>
  );
});

/** Shows what is listed, and the number of documents on all pages. */
const ListDescription = observer(function ListDescription({
  list,
  autoId,
}: {
  list: List<any, any>;
  autoId: string;
}) {
  const text = useText();
  const { isNew, isOutdated, total } = list;
  return (
    !isNew && (
      <span
        className="documents-listed"
        data-vndlautoid={autoId}
        data-analytics-list-of-counts={total}
      >
        {text(listDescriptionOf(list))} {!isOutdated && `(${countText(total)})`}
      </span>
    )
  );
});

/**
 * Returns a function that opens a document. Links open in a new window, all others in the document
 * viewer.
 */
export function useOpen(view: DocumentActions['shelf']['view'], list: List<any, any>) {
  const stage = useDocumentsStage();
  return (document: DocumentRecord) => {
    if (isLink(document)) {
      void openLinkedDocument(view, document);
      return;
    }
    stage.open({ document, view, category: list.columns['category']?.texts?.[document.category] });
    documentsAnalytics.view(view, document, figuresOf(list));
  };
}

/**
 * Sends searches and other changes by the user to analytics. The list's initial or restored state
 * isn't sent.
 */
function reportUse(list: List<any, any>, view: DocumentActions['shelf']['view']) {
  const ends = [
    reaction(
      () => (list.isNew ? undefined : list.search !== ''),
      (isSearching, before) => {
        if (isSearching && before === false) documentsAnalytics.search(view, figuresOf(list));
        if (isSearching === false && before) documentsAnalytics.clearSearch(view);
      },
    ),
    reaction(
      () => (list.isNew ? undefined : list.sort),
      (sort, before) => {
        if (sort && before) documentsAnalytics.sort(view, sort, before, figuresOf(list));
      },
    ),
  ];
  return () => {
    for (const end of ends) end();
  };
}

/**
 * Returns a function that sends the changed filters to analytics, or that the user has kept them.
 */
function filterReporter(list: List<any, any>, view: DocumentActions['shelf']['view']) {
  const { filters } = list;
  let filtersBefore = filters.applied;
  return (event: FilterEvent) => {
    if (event === 'open') filtersBefore = filters.applied;
    if (event === 'cancel') documentsAnalytics.keepFilters(view, figuresOf(list));
    if (event !== 'apply') return;
    const changed = filters.pills.filter(
      (name) => !isEqual(filters.applied[name], filtersBefore[name]),
    );
    for (const name of changed) documentsAnalytics.filter(view, name, filters.applied[name].length);
  };
}
