import { type Day, today } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { inject } from '@vandrel/framework/injector';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelLoad } from '@vandrel/framework/kit/load';
import { translator } from '@vandrel/framework/locale';
import { without } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { CategoryService } from '../data/category-service';
import { endInstantOf } from '../data/days';
import type { PersonShelf } from '../data/documents-service';
import { askPeople, hasAccount } from '../data/person-service';
import type { DocumentRecord, PersonRecord } from '../data/records';
import { Owner } from '../parts/owner';
import { PeopleSelector } from '../sharing/recipients-setting';
import { Setting } from '../sharing/setting';
import type { Key } from '../texts/en';
import { NewRequestController } from './new-request-controller';
import { NewRequestDrawerFrame } from './new-request-drawer-frame';
import { requestAnalytics } from './request-analytics';
import { DueField, isRequestComplete, type RequestDetails, RequestFields } from './request-fields';

const textOf = translator<Key>();

export interface NewRequestDrawerContext {
  /** The person from whose documents the drawer was opened. They are asked first. */
  shelf: PersonShelf;
  owner?: PersonRecord;
}

interface Request extends RequestDetails {
  due?: Day;
  /** The `weid`s of further people who are asked for the same document. */
  others: readonly string[];
}

const createRequest = () =>
  new NewRequestController<Request, NewRequestDrawerContext>({
    start: { title: '', message: '', category: '', others: [] },
    async ask({ title, message, category, due, others }, { shelf }, uploadId) {
      const request = {
        uploadId,
        category,
        reqTitle: title.trim(),
        reqMessage: message.trim() || null,
        reqDueDate: due ? endInstantOf(due) : null,
      };
      const asked = await askPeople(shelf, request, others);
      const categoryName = inject(CategoryService).nameOf(category) ?? 'Unknown category';
      requestAnalytics.ask(asked.documents.length, categoryName, {
        hasDue: due !== undefined,
        hasMessage: request.reqMessage !== null,
      });
      return asked;
    },
    toast: ({ length }: readonly DocumentRecord[]) =>
      textOf(length < 2 ? 'documents.request.done' : 'documents.request.doneMany', length),
  });

const autoId = 'vandrel.app.docmanagement.requestDocumentsDrawer';

export const RequestDrawer = observer(function RequestDrawer() {
  const controller = useController(createRequest);
  const { edit, categories, recipients } = controller;
  const { shelf, owner } = edit.context ?? {};
  return (
    <NewRequestDrawerFrame
      asking={controller}
      title="documents.person.ask"
      subtitle={owner && <Owner owner={owner} weid={shelf?.weid} autoId={autoId} />}
      canAsk={isRequestComplete}
      autoId={autoId}
    >
      {(value) => (
        <>
          {!hasAccount(owner) && (
            <QelAlert
              status="WARNING"
              header="documents.request.noAccount.header"
              text="documents.request.noAccount.text"
              autoId={`${autoId}.alert.noaccount`}
            />
          )}
          <RequestFields
            value={value}
            categories={categories}
            autoId={autoId}
            onChange={edit.change}
          >
            <DueField {...edit.field('due')} min={today()} autoId={autoId} />
          </RequestFields>
          <Setting title="documents.request.others">
            <QelLoad
              load={recipients}
              header="documents.sharing.notLoaded"
              autoId="request-multiple-selector-error"
            >
              {({ individuals }) => (
                <PeopleSelector
                  offered={individuals.filter(({ weid }) => weid !== shelf?.weid)}
                  chosenIds={value.others}
                  autoId={autoId}
                  onChange={(others) => edit.change({ others })}
                  removerOf={(weid) => () => edit.change({ others: without(value.others, weid) })}
                />
              )}
            </QelLoad>
          </Setting>
        </>
      )}
    </NewRequestDrawerFrame>
  );
});
