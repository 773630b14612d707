import { useController } from '@vandrel/framework/controller';
import { observer } from 'mobx-react-lite';
import { AddingFrame } from '../adding/adding-frame';
import { CategoryField } from '../categories/category-field';
import { ExpiryFields, VisibilityFields } from '../sharing/paper-fields';
import { AddPapers } from './add-papers';

const autoId = 'vandrel.app.docmanagement.addPeopleDocumentsDrawer';

/** Files that become documents of one person. */
export const AddPapersDrawer = observer(function AddPapersDrawer() {
  const papers = useController(() => new AddPapers());
  const { adding, picked, settings, canSend, change } = papers;
  const isClosed = adding.hasBegun;
  return (
    <AddingFrame
      title="documents.adding.title"
      subtitle={adding.person?.name}
      hint="documents.person.disclaimer"
      picked={picked}
      canSend={canSend}
      onSend={papers.send}
      autoId={autoId}
    >
      <CategoryField
        categories={(adding.categories.value ?? []).filter(({ isCategoryRestrictedByAccess }) => !isCategoryRestrictedByAccess)}
        value={adding.category}
        isClosed={isClosed && adding.waiting.length === 0}
        autoId={`${autoId}.categoryselector`}
        onChange={adding.choose}
      />
      <ExpiryFields
        value={settings.expiry}
        isClosed={isClosed}
        autoId={`${autoId}.expirationDate`}
        onChange={(expiry) => change({ expiry })}
      />
      {!adding.person?.isCompany && (
        <VisibilityFields
          value={settings.visibility}
          isClosed={isClosed}
          autoId={`${autoId}.visibilitySettings`}
          onChange={(visibility) => change({ visibility })}
        />
      )}
    </AddingFrame>
  );
});
