import { useController } from '@vandrel/framework/controller';
import { observer } from 'mobx-react-lite';
import { AddingFrame } from '../adding/adding-frame';
import { CategoryField } from '../categories/category-field';
import { ExpiryFields, VisibilityFields } from '../sharing/paper-fields';
import { AddPapersController } from './add-papers-controller';

const autoId = 'vandrel.app.docmanagement.addPeopleDocumentsDrawer';

export const AddPapersDrawer = observer(function AddPapersDrawer() {
  const papers = useController(() => new AddPapersController());
  const { adding, picked, settings, canSend, change } = papers;
  const isClosed = adding.hasBegun;
  return (
    <AddingFrame
      title="documents.adding.title"
      subtitle={adding.personContext?.name}
      hint="documents.person.disclaimer"
      picked={picked}
      canSend={canSend}
      onSend={papers.send}
      autoId={autoId}
    >
      <CategoryField
        categories={(adding.categories.value ?? []).filter(
          ({ isCategoryRestrictedByAccess }) => !isCategoryRestrictedByAccess,
        )}
        value={adding.category}
        isReadOnly={isClosed && adding.waiting.length === 0}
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
