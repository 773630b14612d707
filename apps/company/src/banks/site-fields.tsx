import { StateGeoAreaType } from '@vandrel/company/geo-areas';
import { autoIdProps } from '@vandrel/framework/auto-id';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelField } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import { type BankRowSite, keyOf } from './bank-row';
import type { BankKey } from './texts/en';

const states = StateGeoAreaType.map(({ abbreviation, name }) => [abbreviation, name] as const);
/**
 * Returns the states to choose from. A bank may be in a territory that isn't in the list, such as
 * Puerto Rico.
 */
const statesWith = (state: string) =>
  !state || states.some(([code]) => code === state) ? states : [...states, [state, state] as const];

interface SiteFieldsProps {
  site: BankRowSite;
  index: number;
  onChange(fields: Partial<BankRowSite>): void;
  /** Missing if this is the last site. */
  onRemove?(): void;
}

export function SiteFields({ site, index, onChange, onRemove }: SiteFieldsProps) {
  const text = useText<BankKey>();
  const key = keyOf(site);
  // If the service refuses a site, it names the key of the site. One field has to have this name to
  // show the error.
  const field = (name: 'streetAddress' | 'city' | 'state' | 'zipCode') => ({
    name: name === 'streetAddress' ? key : `${name}-${key}`,
    value: site[name],
    onChange: (value: string) => onChange({ [name]: value }),
    required: true,
  });
  return (
    <fieldset
      className="system-bank-site"
      {...autoIdProps(`systemBanks.addressContainer.${index}`)}
    >
      <legend>{text('systemBanks.site', index + 1)}</legend>
      <QelField
        {...field('streetAddress')}
        label="systemBanks.street"
        error="systemBanks.streetMissing"
      />
      <QelField {...field('city')} label="systemBanks.city" error="systemBanks.cityMissing" />
      <div className="system-bank-pair">
        <QelField
          {...field('state')}
          label="systemBanks.state"
          error="systemBanks.stateMissing"
          empty=""
          options={statesWith(site.state)}
        />
        <QelField
          {...field('zipCode')}
          label="systemBanks.zipCode"
          error="systemBanks.zipCodeWrong"
        >
          {(control) => <input {...control} pattern="\s*\d{5}([\s\-]*\d{4})?\s*" />}
        </QelField>
      </div>
      {onRemove && (
        <QelButton kind="tertiary" size="small" destructive onClick={onRemove}>
          {text('systemBanks.remove')}
          <span className="sr-only"> {text('systemBanks.site', index + 1)}</span>
        </QelButton>
      )}
    </fieldset>
  );
}
