import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelOptionSelector } from '@vandrel/framework/kit/selector';
import { useText } from '@vandrel/framework/locale';
import type { Category } from '../data/category-service';
import { Setting } from '../sharing/setting';
import type { Key } from '../texts/en';

interface CategoryFieldProps {
  /** The categories that the user may file documents in. */
  categories: readonly Category[];
  /** The id of the chosen category, or an empty string. */
  value: string;
  isReadOnly?: boolean;
  autoId: string;
  onChange(id: string): void;
}

/**
 * Lets the user choose a category. It shows a message if only some users can see the documents in
 * the chosen one.
 */
export function CategoryField({
  categories,
  value,
  isReadOnly,
  autoId,
  onChange,
}: CategoryFieldProps) {
  const text = useText<Key>();
  const chosenCategory = categories.find(({ id }) => id === value);
  const options = categories.map(
    ({ id, displayName, customCategory, shouldDisplayRestrictedMessage }) => ({
      id,
      displayName,
      secondaryText: customCategory ? text('documents.categories.own') : undefined,
      icon: shouldDisplayRestrictedMessage ? 'lock-locked' : undefined,
    }),
  );
  return (
    <Setting title="documents.category" required isReadOnly={isReadOnly}>
      <QelOptionSelector
        header="documents.category"
        options={options}
        value={options.filter(({ id }) => id === value)}
        disabled={isReadOnly}
        autoId={autoId}
        onApply={([choice]) => choice && onChange(`${choice.id}`)}
      />
      {chosenCategory?.shouldDisplayRestrictedMessage && <CategoryRestricted autoId={autoId} />}
    </Setting>
  );
}

/** Says that only some of the users who manage documents can see this one. */
export const CategoryRestricted = ({ autoId }: { autoId: string }) => (
  <QelAlert
    status="INFORMATION"
    header="documents.category.restricted.title"
    text="documents.category.restricted.text"
    autoId={`${autoId}.restrictedDocument.message`}
  />
);

export const CategoryGone = ({ autoId }: { autoId: string }) => (
  <QelAlert
    status="WARNING"
    header="documents.category.gone.title"
    text="documents.category.gone.text"
    autoId={autoId}
  />
);
