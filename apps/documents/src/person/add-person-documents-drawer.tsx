import { useController } from '@vandrel/framework/controller';
import { observer } from 'mobx-react-lite';
import { AddingFrame } from '../adding/adding-frame';
import { CategoryField } from '../categories/category-field';
import { ExpiryFields, VisibilityFields } from '../sharing/person-document-fields';
import { AddPersonDocumentsController } from './add-person-documents-controller';

const autoId = 'vandrel.app.docmanagement.addPeopleDocumentsDrawer';

export const AddPersonDocumentsDrawer = observer(function AddPersonDocumentsDrawer() {
  const documents = useController(() => new AddPersonDocumentsController());
  const { adding, pickedFiles, settings, canSend, change } = documents;
  const isClosed = adding.hasBegun;
  return (
    <AddingFrame
      title="documents.adding.title"
      subtitle={adding.personContext?.name}
      hint="documents.person.disclaimer"
      pickedFiles={pickedFiles}
      canSend={canSend}
      onSend={documents.send}
      autoId={autoId}
    >
      <CategoryField
        categories={(adding.categories.value ?? []).filter(
          ({ isCategoryRestrictedByAccess }) => !isCategoryRestrictedByAccess,
        )}
        value={adding.category}
        isReadOnly={isClosed && adding.waitingItems.length === 0}
        autoId={`${autoId}.categoryselector`}
        onChange={adding.chooseCategory}
      />
      <ExpiryFields
        value={settings.expiry}
        isReadOnly={isClosed}
        autoId={`${autoId}.expirationDate`}
        onChange={(expiry) => change({ expiry })}
      />
      {!adding.personContext?.isCompany && (
        <VisibilityFields
          value={settings.visibility}
          isReadOnly={isClosed}
          autoId={`${autoId}.visibilitySettings`}
          onChange={(visibility) => change({ visibility })}
        />
      )}
    </AddingFrame>
  );
});
