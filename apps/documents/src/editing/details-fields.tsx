import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelLoad } from '@vandrel/framework/kit/load';
import type { Load } from '@vandrel/framework/load';
import { canonicalizeUrl, isLink } from '../actions/links';
import { LinkAddressField } from '../adding/link-address-field';
import { CategoryField } from '../categories/category-field';
import { type Category, isLeavingRestrictedCategory } from '../data/category-service';
import { baseNameFault } from '../data/name';
import type { DocumentRecord } from '../data/records';
import { NameField } from '../parts/name-field';
import { PeriodFields } from '../sharing/period-fields';
import { type EditableDetails, editableDetailsOf } from './document-changes';

interface DetailsFieldsProps {
  document: DocumentRecord;
  value: EditableDetails;
  categories: Load<readonly Category[], any>;
  isReadOnly?: boolean;
  autoId: string;
  onChange(details: Partial<EditableDetails>): void;
}

/** The fields for a document's name, category and dates, and for a link's address. */
export function DetailsFields({
  document,
  value,
  categories,
  isReadOnly,
  autoId,
  onChange,
}: DetailsFieldsProps) {
  const { name, address, category, start, end } = value;
  const storedDetails = editableDetailsOf(document);
  const isForLink = isLink(document);
  // An old name or address that isn't valid doesn't prevent the user from changing the other fields.
  const isAddressValid =
    address === storedDetails.address || canonicalizeUrl(address.trim()) !== undefined;
  const isNameOptional = isForLink && !name.trim();
  const nameFault = name === storedDetails.name || isNameOptional ? undefined : baseNameFault(name);
  return (
    <>
      {isForLink && (
        <LinkAddressField
          name="address"
          value={address}
          fault={isAddressValid ? undefined : 'documents.link.wrong'}
          disabled={isReadOnly}
          autoId={`${autoId}.url`}
          onChange={(changed) => onChange({ address: changed })}
        />
      )}
      <NameField
        name="name"
        required={!isForLink}
        value={name}
        fault={nameFault}
        disabled={isReadOnly}
        autoId={`${autoId}.name`}
        onChange={(changed) => onChange({ name: changed })}
      />
      <QelLoad load={categories} header="documents.categoriesFailed">
        {(all) => (
          <>
            <CategoryField
              categories={all.filter(
                ({ id, isCategoryRestrictedByAccess }) =>
                  !isCategoryRestrictedByAccess || id === category,
              )}
              value={category}
              isReadOnly={isReadOnly}
              autoId={`${autoId}.${isReadOnly ? 'categorySelector' : 'categoryselector'}`}
              onChange={(id) => onChange({ category: id })}
            />
            {isLeavingRestrictedCategory(all, storedDetails.category, category) && (
              <QelAlert status="WARNING" text="documents.category.opens" />
            )}
          </>
        )}
      </QelLoad>
      <PeriodFields
        start={start}
        end={end}
        isReadOnly={isReadOnly}
        autoId={`${autoId}.datesettings`}
        onChange={onChange}
      />
    </>
  );
}
