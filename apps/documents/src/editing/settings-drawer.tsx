import { dayOf } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { observer } from 'mobx-react-lite';
import type { DocumentContext } from '../data/documents-service';
import { nameOf } from '../data/name';
import type { DocumentRecord } from '../data/records';
import { DetailsFields } from './details-fields';
import { type Details, detailsIn } from './document-changes';
import { DocumentEdit } from './document-edit';
import { DocumentFrame } from './document-frame';
import { type Shared, sharedNow } from './sharing-changes';
import { SharingFields } from './sharing-fields';

const nothing = () => undefined;

/** Without a first day, people have found it since it was added. */
const shownOf = (document: DocumentRecord): Details => {
  const details = detailsIn(document);
  return { ...details, start: details.start ?? dayOf(document.createdOn) };
};

const settings = () =>
  new DocumentEdit<{ details: Details; shared: Shared }>({
    open: async (context: DocumentContext) => ({ details: shownOf(context.document), shared: await sharedNow(context) }),
    update: () => ({}),
    save: async (_, { document }) => document,
    isFiled: true,
    // There is nothing to change, and nothing to leave unsaved.
    reports: { asked: nothing, answered: nothing, leave: nothing },
  });

const autoId = 'vandrel.app.docmanagement.drawers.settingsDrawer';

/** All that is set for a document, for whoever may not change it. */
export const SettingsDrawer = observer(function SettingsDrawer() {
  const changing = useController(settings);
  const { edit, categories } = changing;
  const { document } = edit.context ?? {};
  return (
    <DocumentFrame
      changing={changing}
      title="documents.settings.title"
      subtitle={document && nameOf(document)}
      canSave={() => false}
      autoId={autoId}
      ids={{ save: `${autoId}.button.save`, cancel: `${autoId}.button.cancel` }}
    >
      {({ details, shared }) => (
        <>
          <DetailsFields
            isClosed
            document={document!}
            value={details}
            categories={categories}
            autoId={`${autoId}.details`}
            onChange={nothing}
          />
          <SharingFields isClosed document={document!} value={shared} before={shared} autoId={autoId} onChange={nothing} />
        </>
      )}
    </DocumentFrame>
  );
});
