import { asSearchText } from '@vandrel/core/search-text';
import { inject } from '@vandrel/framework/injector';
import { QelField, type QelFieldProps } from '@vandrel/framework/kit/field';
import { LocaleService } from '@vandrel/framework/locale';
import { memoize, partition, sortBy } from 'es-toolkit';
import { postalAddressTypes } from '../codes/codes';
import { CountryGeoAreaType, regionsOf } from '../geo-areas/geo-areas';
import type { NewAddress } from '../records/records';
import { zipCodeIn } from './address';
import type { Key } from './texts/en';

const countriesIn = memoize((localeId: string) => {
  const names = new Intl.DisplayNames(localeId, { type: 'region' });
  const countries = CountryGeoAreaType.map(({ value }) => ({ value, name: names.of(value)! }));
  // The United States and Canada come first, because nearly all addresses are there.
  const [first, others] = partition(countries, ({ value }) => value === 'US' || value === 'CA');
  const sorted = [
    ...sortBy(first, ['value']).toReversed(),
    ...sortBy(others, [({ name }) => asSearchText(name)]),
  ];
  return sorted.map(({ value, name }) => [value, name] as const);
});

/** The characters that the carriers can print. */
const linePattern = "[a-zA-Z0-9\\s#%&.',\\-\\/]+";
const cityPattern = "[a-zA-Z0-9 .',\\-]+";
/** Recognises a PO box that was entered as a street. */
const poBoxPattern = '\\s*[Pp]\\.?\\s*[Oo]\\.?\\s*[Bb][Oo][Xx]\\b';
const isPoBox = new RegExp(`^${poBoxPattern}`);
/** The formats of postal codes. Those of other countries aren't checked. */
const postalCodePatterns: Record<string, string> = {
  US: '\\d{5}(-\\d{4})?',
  CA: '[A-Za-z]\\d[A-Za-z] ?\\d[A-Za-z]\\d',
};

/**
 * Replaces the apostrophes, dashes and spaces of phones and word processors with those that the
 * carriers can print.
 */
const asPrintable = (typed: string) =>
  typed.replace(/[‘’]/g, "'").replace(/[‐–—]/g, '-').replaceAll('\u00a0', ' ');

function lineFault(line: string, isStreet: boolean): Key {
  if (!line.trim()) return 'company.address.lineMissing';
  return isStreet && isPoBox.test(line) ? 'company.address.noBox' : 'company.address.lineWrong';
}

export interface AddressFieldsProps {
  value: NewAddress;
  onFieldsChange(fields: Partial<NewAddress>): void;
  /** A prefix for the names of the fields, if the form contains several addresses. */
  namePrefix?: string;
  /**
   * The stored address. The fields are only checked for printable characters if they were changed.
   */
  storedAddress?: NewAddress;
  /** The user can't choose another country. */
  isCountryFixed?: boolean;
  /** A PO box isn't allowed, because people go to this address. */
  isStreetOnly?: boolean;
}

/**
 * The fields for an address, for any form. The application has to include `addressTexts` in its
 * texts.
 */
export function AddressFields({
  value,
  onFieldsChange,
  namePrefix = '',
  storedAddress,
  isCountryFixed = false,
  isStreetOnly = false,
}: AddressFieldsProps) {
  const { postalAddressType, country } = value;
  const regions = regionsOf(country).map(({ value, name }) => [value, name] as const);
  const isAlwaysZipCode = isCountryFixed && country === 'US';
  const fieldProps = <N extends keyof NewAddress>(name: N) => {
    const correct = name === 'postalCode' && country === 'US' ? zipCodeIn : asPrintable;
    return {
      name: `${namePrefix}${name}`,
      value: value[name],
      onChange: (typed: string) => onFieldsChange({ [name]: correct(typed) }),
    };
  };
  const lineProps = <N extends keyof NewAddress>(name: N, pattern = linePattern) => {
    const isUnchanged = storedAddress?.country === country && storedAddress[name] === value[name];
    return { ...fieldProps(name), pattern: isUnchanged ? undefined : pattern };
  };
  return (
    <>
      {!isStreetOnly && (
        <QelField
          {...fieldProps('postalAddressType')}
          label="company.address.kind"
          options={[
            [postalAddressTypes.street, 'company.address.street'],
            [postalAddressTypes.box, 'company.address.box'],
          ]}
        />
      )}
      {postalAddressType === postalAddressTypes.box ? (
        <Line
          {...lineProps('poBoxNumber')}
          label="company.address.boxNumber"
          required
          error="company.address.boxMissing"
        />
      ) : (
        <>
          <Line
            {...lineProps(
              'address1',
              isStreetOnly ? `(?!${poBoxPattern})${linePattern}` : linePattern,
            )}
            label="company.address.line1"
            required
            error={lineFault(value.address1 ?? '', isStreetOnly)}
          />
          <Line
            {...lineProps('address2')}
            label="company.address.line2"
            error="company.address.lineWrong"
          />
        </>
      )}
      <Line
        {...lineProps('city', cityPattern)}
        label="company.address.city"
        required
        error="company.address.cityWrong"
      />
      {!isCountryFixed && (
        <QelField
          {...fieldProps('country')}
          onChange={(next) => onFieldsChange({ country: next, state: '' })}
          label="company.address.country"
          options={countriesIn(inject(LocaleService).getLocaleId())}
        />
      )}
      {regions.length > 0 && (
        <QelField
          {...fieldProps('state')}
          label={country === 'CA' ? 'company.address.province' : 'company.address.state'}
          required
          empty=""
          error="company.address.stateMissing"
          options={regions}
        />
      )}
      <Line
        {...lineProps('postalCode', postalCodePatterns[country])}
        label={isAlwaysZipCode ? 'company.address.zip' : 'company.address.postalCode'}
        required={regions.length > 0}
        error={isAlwaysZipCode ? 'company.address.zipWrong' : 'company.address.postalCodeWrong'}
      />
    </>
  );
}

interface LineProps extends QelFieldProps {
  pattern?: string;
  label: Key;
  error: Key;
}

const Line = ({ pattern, ...field }: LineProps) => (
  <QelField {...field}>{(control) => <input {...control} pattern={pattern} />}</QelField>
);
