import { useController } from '@vandrel/framework/controller';
import { QelField } from '@vandrel/framework/kit/field';
import { QelProgressiveSelector } from '@vandrel/framework/kit/progressive-selector';
import type { Option } from '@vandrel/framework/kit/selector';
import { Pages } from '@vandrel/framework/pages';
import { uniqBy } from 'es-toolkit';
import type { FocusEvent } from 'react';
import { companyProfile, type IndustryType } from '../profile/profile';

interface IndustryOption extends Option {
  /** Missing for an industry that was chosen earlier. */
  industry?: IndustryType;
}
const idOf = ({ classificationCode }: Pick<IndustryType, 'classificationCode'>) =>
  classificationCode;
const optionOf = (industry: IndustryType): IndustryOption => ({
  id: idOf(industry),
  displayName: industry.name,
  // If the service doesn't tell, the user can open the industry to find out.
  hasChildren: industry.hasChildren ?? true,
  industry,
});
const industryPages = (load: (search: string) => ReturnType<typeof companyProfile.topIndustries>) =>
  new Pages<Option>(async ({ search }) => {
    const industries = await load(search);
    // The service may return the same industry several times.
    const options = uniqBy(industries, ({ name }) => name).map(optionOf);
    return { rows: options, hasMore: false };
  });

export interface IndustryPickerProps {
  company: { caid: string };
  /** A translation key or a text. */
  label: string;
  required?: boolean;
  /** The message if the user submits the form without an industry. */
  error?: string;
  value: Pick<IndustryType, 'classificationCode' | 'name'> | undefined;
  onChange(industry: IndustryType): void;
}

/** Lets the user choose an industry from a tree, or search for it by name. */
export function IndustryPicker({
  company: { caid },
  label,
  required,
  error,
  value,
  onChange,
}: IndustryPickerProps) {
  const industries = useController(() =>
    industryPages((name) =>
      name
        ? companyProfile.narrowerIndustries({ caid, name })
        : companyProfile.topIndustries({ caid }),
    ),
  );
  return (
    <div style={{ position: 'relative' }}>
      {/* Tells the form that an industry is missing. Inside the field below, it would get a frame. */}
      <input
        name="industry"
        required={required}
        value={value ? idOf(value) : ''}
        className="sr-only"
        aria-hidden
        tabIndex={-1}
        onChange={() => undefined}
        onFocus={focusNext}
      />
      <QelField name="industry" label={label} required={required} error={error}>
        {() => (
          <QelProgressiveSelector
            header={label}
            pages={industries}
            childPagesOf={({ industry }) =>
              industryPages(() =>
                companyProfile.narrowerIndustries({ caid, parent: industry.industryTypeId }),
              )
            }
            value={value ? [{ id: idOf(value), displayName: value.name }] : []}
            onApply={([option]) => {
              const { industry } = (option ?? {}) as Partial<IndustryOption>;
              if (industry) onChange(industry);
            }}
          />
        )}
      </QelField>
    </div>
  );
}

const focusNext = ({ target }: FocusEvent) =>
  target.parentElement!.querySelector<HTMLElement>('.qel-selector-field')?.focus();
